/*
 * Turns what viewers do into fired rules, and describes those rules as actions that can be
 * rebound. Both sides build an action's id with the same function, which is how a binding finds
 * its rule again. Gifts are matched directly, while likes and follows are added up until a rule's
 * count is full. `follow` has to name the game first, as until then there are no rules to fire.
 */
import { BINDING_OFF } from '../../../src/shared/bindingValue.ts';
import type { DynamicAction, DynamicActionSet } from '../../../src/shared/records/actions.ts';
import type { GameBindings } from '../../../src/shared/records/bindings.ts';
import type { GiftEvent } from '../../../src/shared/records/live.ts';
import { isViewersRule } from '../model/edits.ts';
import type { GameFile, Rule } from '../model/gameFile.ts';
import { sentenceOf } from '../model/sentences.ts';

export const actionIdOf = (docId: string, { id }: Pick<Rule, 'id'>) => `pg.${docId}.${id}`;

const HELP = new Set(['win', 'rescue', 'speed']);
const HURT = new Set(['reset', 'respawn', 'freeze']);

/**
 * For scores and moves the sign decides: -3 hurts, while 0 or no amount at all helps. Types in
 * neither set are special.
 */
function kindOf({ do: { type, amount = 1 } }: Rule): DynamicAction['kind'] {
  if (type === 'score' || type === 'move') return amount < 0 ? 'hurt' : 'help';
  if (HELP.has(type)) return 'help';
  return HURT.has(type) ? 'hurt' : 'special';
}

function triggerOf({ when: { type, giftId, giftName, count } }: Rule): DynamicAction['trigger'] {
  if (type === 'gift') return { type, giftId: giftId ?? 0, ...(giftName && { giftName }) };
  if (type === 'follow') return { type };
  // The cast only satisfies the compiler: `likesUser` comes through here too and keeps its own
  // type.
  return { type: type as 'likes', count: count ?? 1 };
}

/** What the streamer can rebind in Studio: no table of the launcher's knows these actions. */
export const declaredActions = (docId: string, { title, rules }: GameFile): DynamicActionSet => ({
  gameId: 'playground',
  docId,
  title,
  actions: rules.filter(isViewersRule).map((rule) => ({
    id: actionIdOf(docId, rule),
    label: rule.name ?? sentenceOf(rule).does,
    kind: kindOf(rule),
    does: rule.do.type,
    trigger: triggerOf(rule),
    ...(rule.then?.length && {
      more: rule.then.length,
      ...(rule.pick === 'one' && { mystery: true as const }),
    }),
  })),
});

/**
 * Counts what viewers do towards the rules of a game. A rule that the streamer has rebound to likes or follows reads as
 * switched off here: the launcher counts for it, and fires it.
 */
export function createViewers(fire: (ruleId: string, viewer: string) => void) {
  let docId = '';
  let rules: readonly Rule[] = [];
  let bindings: GameBindings = {};
  /** Likes and follows that haven't made a whole yet, by rule, or by rule and viewer. */
  const counts = new Map<string, number>();

  const boundTo = (rule: Rule) => bindings[actionIdOf(docId, rule)];
  const count = (type: Rule['when']['type'], by: number, viewer: string) => {
    for (const rule of rules) {
      // Any binding takes the rule out of the counting, whether it is switched off or bound to a
      // gift.
      if (rule.when.type !== type || boundTo(rule) !== undefined) continue;
      const { count: each = 1 } = rule.when;
      const key = type === 'likesUser' ? `${rule.id} ${viewer}` : rule.id;
      const now = (counts.get(key) ?? 0) + by;
      // The remainder is stored before anything fires. With a count of 10, 6 likes and then 90
      // make 96: nine fires, and 6 stay for next time.
      counts.set(key, now % each);
      for (let time = 0; time < Math.floor(now / each); time++) fire(rule.id, viewer);
    }
  };
  return {
    follow(game: GameFile, id: string) {
      // An edited version of the same game keeps its half-full counts; another game starts from
      // nothing.
      if (id !== docId) counts.clear();
      docId = id;
      rules = game.rules.filter(isViewersRule);
    },
    bind: (next: GameBindings) => void (bindings = next),
    gift({ giftId, giftFamily = [], sender, nickname }: GiftEvent, times: number) {
      // A rule also fires if the gift it asks for is in the family of the one that was sent.
      const sent = new Set([giftId, ...giftFamily]);
      const fired = rules.filter((rule) => {
        // A binding goes before the rule's own gift, so a rule about likes that is bound to a gift
        // fires here.
        const gift = boundTo(rule) ?? (rule.when.type === 'gift' ? rule.when.giftId : undefined);
        return gift !== undefined && gift !== BINDING_OFF && sent.has(gift);
      });
      for (const rule of fired) for (let time = 0; time < times; time++) fire(rule.id, nickname || sender);
    },
    like(likes: number, viewer: string) {
      count('likes', likes, viewer);
      count('likesUser', likes, viewer);
    },
    followed(viewer: string) {
      count('follow', 1, viewer);
      count('followGoal', 1, viewer);
    },
  };
}
