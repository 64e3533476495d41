import { BINDING_OFF } from '../../../src/shared/bindingValues.ts';
import type {
  DynamicAction,
  DynamicActionSet,
  PlaygroundGameId,
} from '../../../src/shared/records/actions.ts';
import type { GameBindings } from '../../../src/shared/records/bindings.ts';
import type { GiftEvent } from '../../../src/shared/records/live.ts';
import { isFiredByViewers } from '../model/edits.ts';
import type { GameFile, Rule } from '../model/gameFile.ts';
import { describeRule } from '../model/ruleTexts.ts';

export const createPlaygroundActionId = (playgroundGameId: PlaygroundGameId, { id }: Pick<Rule, 'id'>) =>
  `pg.${playgroundGameId}.${id}`;

const HELPING_ACTIONS = new Set(['win', 'rescue', 'speed']);
const HURTING_ACTIONS = new Set(['reset', 'respawn', 'freeze']);

function getActionKind({ do: { type, amount = 1 } }: Rule): DynamicAction['kind'] {
  if (type === 'score' || type === 'move') return amount < 0 ? 'hurt' : 'help';
  if (HELPING_ACTIONS.has(type)) return 'help';
  return HURTING_ACTIONS.has(type) ? 'hurt' : 'special';
}

function getTrigger({ when: { type, giftId, giftName, count } }: Rule): DynamicAction['trigger'] {
  if (type === 'gift') return { type, giftId: giftId ?? 0, ...(giftName && { giftName }) };
  if (type === 'follow') return { type };
  return { type: type as 'likes', count: count ?? 1 };
}

/**
 * Returns the actions that viewers can fire. The game reports them to the launcher, so that the streamer can
 * choose other gifts for them in Studio.
 */
export const getActionsFiredByViewers = (
  playgroundGameId: PlaygroundGameId,
  { title, rules }: GameFile,
): DynamicActionSet => ({
  gameId: 'playground',
  docId: playgroundGameId,
  title,
  actions: rules.filter(isFiredByViewers).map((rule) => ({
    id: createPlaygroundActionId(playgroundGameId, rule),
    label: rule.name ?? describeRule(rule).does,
    kind: getActionKind(rule),
    does: rule.do.type,
    trigger: getTrigger(rule),
    ...(rule.then?.length && {
      more: rule.then.length,
      ...(rule.pick === 'one' && { mystery: true as const }),
    }),
  })),
});

/**
 * Fires a game's rules when viewers send gifts, likes and follows. If the streamer has chosen a counted
 * trigger for a rule in Studio, such as likes, the launcher fires the rule. The rule's binding is then
 * `BINDING_OFF`, and it is ignored here.
 */
export function createViewerEventHandler(fireRule: (ruleId: string, viewer: string) => void) {
  let docId = '';
  let rules: readonly Rule[] = [];
  let bindings: GameBindings = {};
  /**
   * How many likes or follows each rule has collected since it last fired. The key is the rule's id. Rules of
   * the type "likesUser" count each viewer separately: their keys also contain the viewer.
   */
  const progressByRule = new Map<string, number>();

  const getBoundGiftId = (rule: Rule) => bindings[createPlaygroundActionId(docId, rule)];
  const countTowardsRules = (type: Rule['when']['type'], addedCount: number, viewer: string) => {
    for (const rule of rules) {
      if (rule.when.type !== type || getBoundGiftId(rule) !== undefined) continue;
      const { count: threshold = 1 } = rule.when;
      const key = type === 'likesUser' ? `${rule.id} ${viewer}` : rule.id;
      const total = (progressByRule.get(key) ?? 0) + addedCount;
      progressByRule.set(key, total % threshold);
      for (let i = 0; i < Math.floor(total / threshold); i++) fireRule(rule.id, viewer);
    }
  };
  return {
    setGame(game: GameFile, newDocId: string) {
      if (newDocId !== docId) progressByRule.clear();
      docId = newDocId;
      rules = game.rules.filter(isFiredByViewers);
    },
    setBindings: (newBindings: GameBindings) => void (bindings = newBindings),
    handleGift({ giftId, giftFamily = [], sender, nickname }: GiftEvent, count: number) {
      const sentGiftIds = new Set([giftId, ...giftFamily]);
      const firedRules = rules.filter((rule) => {
        const gift = getBoundGiftId(rule) ?? (rule.when.type === 'gift' ? rule.when.giftId : undefined);
        return gift !== undefined && gift !== BINDING_OFF && sentGiftIds.has(gift);
      });
      for (const rule of firedRules) for (let i = 0; i < count; i++) fireRule(rule.id, nickname || sender);
    },
    handleLikes(likes: number, viewer: string) {
      countTowardsRules('likes', likes, viewer);
      countTowardsRules('likesUser', likes, viewer);
    },
    handleFollow(viewer: string) {
      countTowardsRules('follow', 1, viewer);
      countTowardsRules('followGoal', 1, viewer);
    },
  };
}
