/*
 * Describes the actions of a Playground document as a `DynamicActionSet`. `declare` copies the
 * action ids as they are, so the set has the document's prefix only if it is given the result of
 * `documentActions`.
 */
import type { DynamicAction, DynamicActionSet } from '../../../src/shared/records/actions.ts';
import type { GameAction, GameFacts } from './gameFacts.ts';
import { EFFECTS } from './stage/effects.ts';

/**
 * Both win effects share one verb, so it doesn't tell adding from removing. `declare` uses 'score'
 * for effects that are not listed here.
 */
const VERBS: Partial<Record<GameAction['effect'], DynamicAction['does']>> = {
  trigger: 'emote',
  reset: 'reset',
  winplus: 'win',
  winminus: 'win',
};

function kindOf({ effect }: GameAction): DynamicAction['kind'] {
  const { blocks, wins } = EFFECTS[effect];
  if (blocks === null || blocks + wins < 0) return 'hurt';
  return blocks + wins > 0 ? 'help' : 'special';
}

/**
 * A trigger goes before a gift. For example, likes with threshold 20 give type 'likes' and count
 * 20. A gift that is not in the list gets an empty name.
 */
const triggerOf = ({ trigger, gift = 0 }: GameAction, gifts: GameFacts['gifts']): DynamicAction['trigger'] =>
  trigger
    ? { type: trigger.type, ...('threshold' in trigger && { count: trigger.threshold }) }
    : { type: 'gift', giftId: gift, giftName: gifts.find(({ id }) => id === gift)?.name ?? '' };

/** A document's actions carry its name, so that no other document answers to them. */
export const documentActions = (docId: string, actions: readonly GameAction[]): GameAction[] =>
  actions.map((action) => ({ ...action, id: `pg.${docId}.${action.id}` }));

/** The launcher knows no table of a document's actions: the game tells them. */
export const declare = (docId: string, actions: readonly GameAction[], gifts: GameFacts['gifts']) =>
  ({
    gameId: 'playground',
    docId,
    title: docId,
    actions: actions.map((action) => ({
      id: action.id,
      label: action.label,
      kind: kindOf(action),
      does: VERBS[action.effect] ?? 'score',
      trigger: triggerOf(action, gifts),
    })),
  }) satisfies DynamicActionSet;
