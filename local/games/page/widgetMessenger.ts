import type { GameApi } from '../../../src/shared/pageBridge.ts';
import type { GameAction, GameConfig } from './gameConfig.ts';
import { EFFECTS } from './stage/effects.ts';

/**
 * Exchanges messages with the widgets that belong to a certain game, for instance with the round timer of a
 * tower game.
 */
export interface WidgetMessenger {
  /** Call this when the tower's height has changed. */
  onHeightChange?(blocks: number): void;
  /** Call this when the game has run an action. */
  onActionPlayed?(action: GameAction, times: number): void;
}

export interface WidgetMessengerDeps {
  api: GameApi;
  config: GameConfig;
  /** Returns the id of the gift that fires the action. 0 if there is none. */
  getGiftId(actionId: string): number;
  /** Runs an effect that no viewer has caused. */
  playEffect(effect: GameAction['effect'], amount?: number): void;
  /** Wraps a message handler, so that tests can see the messages. */
  recordReceived<T>(channel: string, handle: (payload: T) => void): (payload: T) => void;
}

/** The height at which the tower's goal is reached, in blocks. */
const TOWER_GOAL = 30;
const BRIDGE_LENGTH = 30;
const START_HEIGHT = 12;
const TEAMS = [
  { name: 'RED', color: '#ff5d7a' },
  { name: 'BLUE', color: '#4aa8ff' },
];

/** Reports when the tower reaches its goal, for the win counter and the round timer. */
function createTowerMessenger({ api, playEffect, recordReceived }: WidgetMessengerDeps): WidgetMessenger {
  let isGoalReached = false;
  api.onTowerWin(recordReceived('tower:win', () => playEffect('winplus')));
  api.onTowerReset(recordReceived('tower:reset', () => playEffect('reset')));
  return {
    onHeightChange(blocks) {
      if (blocks >= TOWER_GOAL === isGoalReached) return;
      isGoalReached = !isGoalReached;
      if (isGoalReached) api.towerGoal();
      else api.towerGoalLost();
    },
  };
}

/** Returns the team of an action, by the end of its id. Null if the action belongs to no team. */
const getSide = ({ id }: GameAction): 0 | 1 | null => (id.endsWith('_a') ? 0 : id.endsWith('_b') ? 1 : null);

/** Returns how many blocks an action adds. Negative if it removes blocks, null if it removes all. */
const getBlockChange = ({ effect, amount }: GameAction, times: number): number | null => {
  const { blocks, defaultAmount } = EFFECTS[effect];
  return blocks === null ? null : blocks * (amount ?? defaultAmount) * times;
};

/** Two towers. If one is destroyed, viewers can restore it once. */
function createDuelMessenger({
  api,
  getGiftId,
  playEffect,
  recordReceived,
}: WidgetMessengerDeps): WidgetMessenger {
  const heights = [START_HEIGHT, START_HEIGHT];
  const lostHeights = [0, 0];
  const restoreTower = (side: 0 | 1) => {
    const restored = lostHeights[side] ?? 0;
    lostHeights[side] = 0;
    heights[side] = (heights[side] ?? 0) + restored;
    if (restored > 0) playEffect('heal', restored);
    api.duelSaved({ side, restored });
  };
  api.onDuelSave(recordReceived('duel:save', ({ side }) => restoreTower(side)));
  return {
    onActionPlayed(action, times) {
      const side = getSide(action);
      if (side === null) return;
      if (action.id.startsWith('save_')) return restoreTower(side);
      const height = heights[side] ?? 0;
      const change = getBlockChange(action, times);
      heights[side] = change === null ? 0 : Math.max(0, height + change);
      if (change !== null || height === 0) return;
      lostHeights[side] = height;
      const gift = getGiftId(side === 0 ? 'save_a' : 'save_b');
      api.duelNuked({ side, height, teams: TEAMS.map(({ name }) => name), gift });
    },
  };
}

/** Two teams each build a bridge. The team that finishes first wins the round. */
function createBridgeMessenger({ api }: WidgetMessengerDeps): WidgetMessenger {
  let planks = [0, 0];
  return {
    onActionPlayed(action, times) {
      const side = getSide(action);
      if (side === null) return;
      planks[side] = Math.max(0, (planks[side] ?? 0) + (getBlockChange(action, times) ?? 0));
      if ((planks[side] ?? 0) < BRIDGE_LENGTH) return;
      planks = [0, 0];
      api.bridgeWin({ side, teams: TEAMS });
    },
  };
}

/** Everything that viewers throw makes the teacher angrier. At 100 %, the principal comes. */
function createClassroomMessenger({ api }: WidgetMessengerDeps): WidgetMessenger {
  let anger = 0;
  return {
    onActionPlayed(action, times) {
      if (anger >= 100) anger = 0;
      anger = Math.min(100, Math.max(0, anger - (getBlockChange(action, times) ?? anger)));
      api.setMeter(anger);
      api.setPrincipal(anger >= 100 ? 'angry' : 'away');
    },
  };
}

const MESSENGERS = new Map<string, (deps: WidgetMessengerDeps) => WidgetMessenger>([
  ['ollies-stack', createTowerMessenger],
  ['halo-stairs', createTowerMessenger],
  ['ollies-stack-versus', createDuelMessenger],
  ['kite-loop-versus', createDuelMessenger],
  ['span-scramble', createBridgeMessenger],
  ['chalk-chaos', createClassroomMessenger],
]);

/** Returns {} if no widgets belong to the game. */
export const createWidgetMessenger = (deps: WidgetMessengerDeps): WidgetMessenger =>
  MESSENGERS.get(deps.config.id)?.(deps) ?? {};
