import type { GameApi } from '../../../src/shared/pageBridge.ts';
import type { GameAction, GameConfig } from './gameConfig.ts';
import { EFFECTS } from './stage/effects.ts';

/**
 * With this, a game sends messages to its own widgets, and runs what they send back. Example: a tower game
 * reports that the tower has reached its goal, and the win counter shows this.
 */
export interface GameWidgetsConnection {
  /** Call this when the tower's height has changed. */
  reportTowerHeight?(blocks: number): void;
  /** Call this when the game has run an action. */
  reportPlayedAction?(action: GameAction, playCount: number): void;
}

export interface GameWidgetsConnectionDeps {
  api: GameApi;
  config: GameConfig;
  /** Returns the id of the gift that fires the action. 0 if there is none. */
  getGiftIdOfAction(actionId: string): number;
  /** Runs an effect that no viewer has caused, for example after the tower's goal was reached. */
  playAutomaticEffect(effect: GameAction['effect'], amount?: number): void;
  /** Wraps a message handler, so that tests can see the messages. */
  withMessageLog<T>(channel: string, handler: (payload: T) => void): (payload: T) => void;
}

/** The height at which the tower's goal is reached, in blocks. */
const TOWER_GOAL_BLOCKS = 30;
const BRIDGE_GOAL_PLANKS = 30;
const START_HEIGHT_BLOCKS = 12;
const TEAMS = [
  { name: 'RED', color: '#ff5d7a' },
  { name: 'BLUE', color: '#4aa8ff' },
];

/** Reports when the tower reaches its goal, for the win counter and the round timer. */
function connectTowerToWidgets({
  api,
  playAutomaticEffect,
  withMessageLog,
}: GameWidgetsConnectionDeps): GameWidgetsConnection {
  let isGoalReached = false;
  api.onTowerWin(withMessageLog('tower:win', () => playAutomaticEffect('winplus')));
  api.onTowerReset(withMessageLog('tower:reset', () => playAutomaticEffect('reset')));
  return {
    reportTowerHeight(blocks) {
      if (blocks >= TOWER_GOAL_BLOCKS === isGoalReached) return;
      isGoalReached = !isGoalReached;
      if (isGoalReached) api.towerGoal();
      else api.towerGoalLost();
    },
  };
}

/** Returns the team whose action this is. It stands at the end of the action's id. Null if there is none. */
const getTeamIndex = ({ id }: GameAction): 0 | 1 | null =>
  id.endsWith('_a') ? 0 : id.endsWith('_b') ? 1 : null;

/** Returns how many blocks an action adds. Negative if it removes blocks, null if it removes all. */
const getBlockChange = ({ effect, amount }: GameAction, playCount: number): number | null => {
  const { blockDirection, defaultBlockCount } = EFFECTS[effect];
  return blockDirection === null ? null : blockDirection * (amount ?? defaultBlockCount) * playCount;
};

/** Two towers. If one is destroyed, viewers can restore it once. */
function connectDuelToWidgets({
  api,
  getGiftIdOfAction,
  playAutomaticEffect,
  withMessageLog,
}: GameWidgetsConnectionDeps): GameWidgetsConnection {
  const heights = [START_HEIGHT_BLOCKS, START_HEIGHT_BLOCKS];
  const lostHeights = [0, 0];
  const restoreTower = (teamIndex: 0 | 1) => {
    const restored = lostHeights[teamIndex] ?? 0;
    lostHeights[teamIndex] = 0;
    heights[teamIndex] = (heights[teamIndex] ?? 0) + restored;
    if (restored > 0) playAutomaticEffect('heal', restored);
    api.duelSaved({ side: teamIndex, restored });
  };
  api.onDuelSave(withMessageLog('duel:save', ({ side: teamIndex }) => restoreTower(teamIndex)));
  return {
    reportPlayedAction(action, playCount) {
      const teamIndex = getTeamIndex(action);
      if (teamIndex === null) return;
      if (action.id.startsWith('save_')) return restoreTower(teamIndex);
      const height = heights[teamIndex] ?? 0;
      const change = getBlockChange(action, playCount);
      heights[teamIndex] = change === null ? 0 : Math.max(0, height + change);
      if (change !== null || height === 0) return;
      lostHeights[teamIndex] = height;
      const gift = getGiftIdOfAction(teamIndex === 0 ? 'save_a' : 'save_b');
      api.duelNuked({ side: teamIndex, height, teams: TEAMS.map(({ name }) => name), gift });
    },
  };
}

/** Two teams each build a bridge. The team that finishes first wins the round. */
function connectBridgeToWidgets({ api }: GameWidgetsConnectionDeps): GameWidgetsConnection {
  let planks = [0, 0];
  return {
    reportPlayedAction(action, playCount) {
      const teamIndex = getTeamIndex(action);
      if (teamIndex === null) return;
      planks[teamIndex] = Math.max(0, (planks[teamIndex] ?? 0) + (getBlockChange(action, playCount) ?? 0));
      if ((planks[teamIndex] ?? 0) < BRIDGE_GOAL_PLANKS) return;
      planks = [0, 0];
      api.bridgeWin({ side: teamIndex, teams: TEAMS });
    },
  };
}

/** Everything that viewers throw makes the teacher angrier. At 100 %, the principal comes. */
function connectClassroomToWidgets({ api }: GameWidgetsConnectionDeps): GameWidgetsConnection {
  let anger = 0;
  return {
    reportPlayedAction(action, playCount) {
      if (anger >= 100) anger = 0;
      anger = Math.min(100, Math.max(0, anger - (getBlockChange(action, playCount) ?? anger)));
      api.setMeter(anger);
      api.setPrincipal(anger >= 100 ? 'angry' : 'away');
    },
  };
}

const CONNECT_FUNCTIONS = new Map<string, (deps: GameWidgetsConnectionDeps) => GameWidgetsConnection>([
  ['ollies-stack', connectTowerToWidgets],
  ['halo-stairs', connectTowerToWidgets],
  ['ollies-stack-versus', connectDuelToWidgets],
  ['kite-loop-versus', connectDuelToWidgets],
  ['span-scramble', connectBridgeToWidgets],
  ['chalk-chaos', connectClassroomToWidgets],
]);

/** Returns {} if no widgets belong to the game. */
export const connectGameToWidgets = (deps: GameWidgetsConnectionDeps): GameWidgetsConnection =>
  CONNECT_FUNCTIONS.get(deps.config.id)?.(deps) ?? {};
