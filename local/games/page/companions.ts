import type { GameApi } from '../../../src/shared/pageBridge.ts';
import type { GameAction, GameFacts } from './gameFacts.ts';
import { EFFECTS } from './stage/effects.ts';

/** What a game tells the widgets that go with it, and does for them. */
export interface Companion {
  /** The tower on the screen has grown or shrunk. */
  height?(blocks: number): void;
  played?(action: GameAction, times: number): void;
}

export interface CompanionPlaces {
  api: GameApi;
  facts: GameFacts;
  /** The gift that fires an action now; 0 for none. */
  giftOf(actionId: string): number;
  /** Plays something that no viewer has sent. */
  play(effect: GameAction['effect'], amount?: number): void;
  noted<T>(channel: string, handle: (payload: T) => void): (payload: T) => void;
}

/** In blocks. */
const TOWER_GOAL = 30;
const BRIDGE_LENGTH = 30;
const START_HEIGHT = 12;
const TEAMS = [
  { name: 'RED', color: '#ff5d7a' },
  { name: 'BLUE', color: '#4aa8ff' },
];

/** The counters of wins and rounds wait for a tower that reaches its goal. */
function towerGame({ api, play, noted }: CompanionPlaces): Companion {
  let isReached = false;
  api.onTowerWin(noted('tower:win', () => play('winplus')));
  api.onTowerReset(noted('tower:reset', () => play('reset')));
  return {
    height(blocks) {
      if (blocks >= TOWER_GOAL === isReached) return;
      isReached = !isReached;
      if (isReached) api.towerGoal();
      else api.towerGoalLost();
    },
  };
}

const sideOf = ({ id }: GameAction): 0 | 1 | null => (id.endsWith('_a') ? 0 : id.endsWith('_b') ? 1 : null);

/** Blocks that an action adds or takes; null for all of them. */
const changeOf = ({ effect, amount }: GameAction, times: number): number | null => {
  const { blocks, defaultAmount } = EFFECTS[effect];
  return blocks === null ? null : blocks * (amount ?? defaultAmount) * times;
};

/** Two towers: one that was nuked comes back once, when its rescue arrives in time. */
function duelGame({ api, giftOf, play, noted }: CompanionPlaces): Companion {
  const heights = [START_HEIGHT, START_HEIGHT];
  const lost = [0, 0];
  const save = (side: 0 | 1) => {
    const restored = lost[side] ?? 0;
    lost[side] = 0;
    heights[side] = (heights[side] ?? 0) + restored;
    if (restored > 0) play('heal', restored);
    api.duelSaved({ side, restored });
  };
  api.onDuelSave(noted('duel:save', ({ side }) => save(side)));
  return {
    played(action, times) {
      const side = sideOf(action);
      if (side === null) return;
      if (action.id.startsWith('save_')) return save(side);
      const height = heights[side] ?? 0;
      const change = changeOf(action, times);
      heights[side] = change === null ? 0 : Math.max(0, height + change);
      if (change !== null || height === 0) return;
      lost[side] = height;
      const gift = giftOf(side === 0 ? 'save_a' : 'save_b');
      api.duelNuked({ side, height, teams: TEAMS.map(({ name }) => name), gift });
    },
  };
}

/** Two teams build towards each other's bank; whoever arrives wins the round. */
function bridgeGame({ api }: CompanionPlaces): Companion {
  let planks = [0, 0];
  return {
    played(action, times) {
      const side = sideOf(action);
      if (side === null) return;
      planks[side] = Math.max(0, (planks[side] ?? 0) + (changeOf(action, times) ?? 0));
      if ((planks[side] ?? 0) < BRIDGE_LENGTH) return;
      planks = [0, 0];
      api.bridgeWin({ side, teams: TEAMS });
    },
  };
}

/** Whatever is thrown angers the teacher, until the principal comes. */
function classGame({ api }: CompanionPlaces): Companion {
  let anger = 0;
  return {
    played(action, times) {
      if (anger >= 100) anger = 0;
      anger = Math.min(100, Math.max(0, anger - (changeOf(action, times) ?? anger)));
      api.setMeter(anger);
      api.setPrincipal(anger >= 100 ? 'angry' : 'away');
    },
  };
}

const COMPANIONS = new Map<string, (places: CompanionPlaces) => Companion>([
  ['ollies-stack', towerGame],
  ['halo-stairs', towerGame],
  ['ollies-stack-versus', duelGame],
  ['kite-loop-versus', duelGame],
  ['span-scramble', bridgeGame],
  ['chalk-chaos', classGame],
]);

export const createCompanion = (places: CompanionPlaces): Companion =>
  COMPANIONS.get(places.facts.id)?.(places) ?? {};
