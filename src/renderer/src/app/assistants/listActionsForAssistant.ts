/*
 * Builds the list of a game's actions that an AI assistant sees, each with its label, its kind and
 * the event that fires it. `listActionsForAssistant` first refuses games without actions, then
 * reads the stored settings through `window.api` and takes one of two paths. A Playground game
 * gets the actions of the running game, while another game gets its built-in actions followed by
 * the streamer's own. Both paths hand the stored setting and the action's defaults to
 * `describeTrigger`, which reduces them to one small object.
 */
import {
  actionDescription,
  actionLabel,
  isTeamGame,
  teamOfActionId,
  teamSuffix,
} from '../../../../shared/actions/actionTexts.ts';
import { isBindingOff, resolveBinding } from '../../../../shared/actions/actionTrigger.ts';
import {
  actionAnims,
  builtInActions,
  hasCustomAnimations,
} from '../../../../shared/actions/builtInActions.ts';
import { effectGroupOf } from '../../../../shared/actions/effects.ts';
import {
  dynamicDefaultBinding,
  dynamicDefaultGiftId,
  isDynamicActionsGame,
} from '../../../../shared/actions/playgroundActions.ts';
import { type CountedTrigger, hasThreshold } from '../../../../shared/actions/triggerTypes.ts';
import { asRecord, isRecord, asList, asText } from '../../../../shared/fields.ts';
import type { CustomAction, DynamicAction, DynamicActionSet } from '../../../../shared/records/actions.ts';
import type { BindingValue, GiftBindings, GiftCatalogEntry } from '../../../../shared/records/bindings.ts';
import { describeDynamicAction, dynamicActionLabel } from '../../data/gifts/dynamicActionTexts.ts';
import type { Translator } from '../../i18n/index.ts';
import { McpUserError } from './mcpErrors.ts';

/**
 * Told apart by `type`. In the gift variant, unknown values are null rather than missing.
 */
export type McpTrigger =
  | { type: 'off' }
  | { type: 'gift'; giftId: number | null; giftName: string | null; coins: number | null }
  | { type: CountedTrigger['type']; /** Missing if the trigger has no threshold. */ count?: number };

/** "builtin": part of the game. "custom": added by the streamer. "rule": defined by a Playground game. */
type ActionSource = 'builtin' | 'custom' | 'rule';

/** An action as AI assistants see it. */
export interface McpAction {
  id: string;
  label: string;
  kind: 'help' | 'hurt' | 'special';
  source: ActionSource;
  trigger: McpTrigger;
  /** The streamer has changed the gift or other event that fires the action. */
  edited: boolean;
  /**
   * Missing for custom actions.
   */
  description?: string;
  /**
   * Set only in team games, and only if the action belongs to one of the two sides.
   */
  team?: 1 | 2;
}

type GiftLookup = (id: number) => Pick<GiftCatalogEntry, 'name' | 'coins'> | undefined;

/**
 * Describes for an AI assistant what fires an action. `storedTrigger` is the streamer's setting, if there is
 * one. Otherwise, the action's defaults apply: `defaultTrigger`, such as "every 100 likes", or, if it is
 * missing, `defaultGiftId`. `fallbackGiftName` is used if the gift catalog doesn't contain the gift.
 */
export function describeTrigger(
  storedTrigger: unknown,
  defaultGiftId: number | null,
  defaultTrigger: BindingValue | null | undefined,
  findGift: GiftLookup,
  fallbackGiftName: string | null = null,
): McpTrigger {
  // Must come before the defaults are resolved: an action that was switched off has to be reported
  // as off, not with its default gift.
  if (isBindingOff(storedTrigger)) return { type: 'off' };
  const { type, giftId, threshold } = resolveBinding(storedTrigger, defaultGiftId, defaultTrigger);
  // `count` is left out, not set to undefined, for types without a threshold. Stored likes with
  // threshold 50 give `{ type: 'likes', count: 50 }`, a follow gives just `{ type: 'follow' }`.
  if (type !== 'gift') return hasThreshold(type) ? { type, count: threshold } : { type };
  // An id of 0 counts as "no gift", like null, and is reported as null below.
  const gift = giftId ? findGift(giftId) : undefined;
  // For gift 44 with the fallback name "Star" and no catalog entry, this returns id 44, name
  // "Star" and null coins. The price has no fallback.
  return {
    type,
    giftId: giftId || null,
    giftName: gift?.name ?? fallbackGiftName,
    coins: gift?.coins ?? null,
  };
}

/**
 * Returns the actions of the running Playground game if they are valid and belong to the game with this id.
 * Otherwise returns null.
 */
export function dynamicSetFor(runningGameActions: unknown, gameId: string): DynamicActionSet | null {
  const { gameId: runningGameId, docId, actions } = asRecord(runningGameActions);
  // The cast rests on these three checks. The entries of `actions` are not looked at here.
  return runningGameId === gameId && typeof docId === 'string' && Array.isArray(actions)
    ? (runningGameActions as DynamicActionSet)
    : null;
}

/**
 * Sides count from 0, the teams shown to assistants from 1. Both team numbers are truthy, so
 * callers can use `team && …` to leave out the field when there is no team.
 */
export const teamNumber = (side: unknown): 1 | 2 | undefined => (side === 0 ? 1 : side === 1 ? 2 : undefined);

/**
 * An action that is switched off doesn't count as edited, as its trigger already says `off`. The
 * stored value isn't compared with the default, so storing the default gift again still counts.
 */
const isEdited = (storedTrigger: unknown) => storedTrigger !== undefined && !isBindingOff(storedTrigger);

interface ListActionsDeps {
  t: Translator;
  giftById: GiftLookup;
  /** The game's title. Undefined if the store doesn't have the game. */
  getTitle(gameId: string): string | undefined;
}

/** Lists a game's actions and what fires each of them. */
export async function listActionsForAssistant(
  gameId: string,
  { t, giftById: findGift, getTitle }: ListActionsDeps,
): Promise<McpAction[]> {
  const isPlayground = isDynamicActionsGame(gameId);
  // Playground games skip this check because their actions come from the running game, not from
  // `builtInActions`.
  if (!isPlayground && !builtInActions.has(gameId)) {
    const title = getTitle(gameId);
    throw new McpUserError(
      title === undefined
        ? `There is no game "${gameId}" with Studio actions.`
        : `${title} has no Studio actions.`,
    );
  }
  // The reads run in parallel, and those that this kind of game doesn't need are replaced by null.
  // Each goes through `readOrNull`, so one that rejects doesn't make the whole list fail.
  const [rawStoredTriggers, streamerActions, runningGameActions] = await Promise.all([
    readOrNull(window.api?.getGiftBindings(gameId)),
    hasCustomAnimations(gameId) ? readOrNull(window.api?.getGameActions(gameId)) : null,
    isPlayground ? readOrNull(window.api?.getDynamicActions()) : null,
  ]);
  const storedTriggers = asRecord(rawStoredTriggers) as GiftBindings;
  if (isPlayground) {
    // Null if another game is running or if the read gave nothing usable. Both cases end in the
    // error below.
    const playgroundActions = dynamicSetFor(runningGameActions, gameId);
    if (playgroundActions)
      return playgroundActions.actions.map((action) =>
        describePlaygroundAction(t, action, storedTriggers[action.id], findGift),
      );
    throw new McpUserError(
      'No Playground game is open, so there are no actions yet. Open a game in the Playground editor first ' +
        '(playground_open).',
    );
  }
  const { customs } = asRecord(streamerActions);
  // Entries without a text id are dropped, because the id is what names an action to the assistant
  // and stands in for a missing label.
  const customActions = asList(customs).filter(
    (action): action is CustomAction => isRecord(action) && typeof action.id === 'string',
  );
  // Custom actions carry their own trigger, so they don't get `storedTriggers`.
  return [
    ...listBuiltInActions(t, gameId, storedTriggers, findGift),
    ...customActions.map((action) => describeCustomAction(t, gameId, action, findGift)),
  ];
}

/**
 * Without `window.api`, `request` is undefined and the result is null, just as for a rejected
 * request.
 */
const readOrNull = async <T>(request: Promise<T> | undefined): Promise<T | null> =>
  (await request?.catch(() => null)) ?? null;

function describePlaygroundAction(
  t: Translator,
  action: DynamicAction,
  storedTrigger: BindingValue | undefined,
  findGift: GiftLookup,
): McpAction {
  const { type, giftName } = action.trigger;
  // The rule's gift name belongs to its default gift only. Once the streamer has stored another
  // gift, passing the name on would label that gift wrongly if the catalog doesn't have it.
  const defaultGiftName = storedTrigger === undefined && type === 'gift' ? (giftName ?? null) : null;
  return {
    id: action.id,
    label: dynamicActionLabel(t, action),
    kind: action.kind,
    source: 'rule',
    trigger: describeTrigger(
      storedTrigger,
      dynamicDefaultGiftId(action),
      dynamicDefaultBinding(action),
      findGift,
      defaultGiftName,
    ),
    edited: isEdited(storedTrigger),
    description: describeDynamicAction(t, action),
  };
}

const listBuiltInActions = (
  t: Translator,
  gameId: string,
  storedTriggers: GiftBindings,
  findGift: GiftLookup,
): McpAction[] =>
  (builtInActions.get(gameId) ?? []).map(({ id, defaultGiftId, defaultTrigger }) => {
    // Built-in actions have no side field, so the team is derived from the id.
    const team = isTeamGame(gameId) ? teamNumber(teamOfActionId(id)) : undefined;
    return {
      id,
      label: actionLabel(t, gameId, { id }) + teamSuffix(t, gameId, id),
      kind: effectGroupOf(actionAnims.get(gameId)?.get(id)?.effect),
      source: 'builtin',
      trigger: describeTrigger(storedTriggers[id], defaultGiftId, defaultTrigger, findGift),
      edited: isEdited(storedTriggers[id]),
      description: actionDescription(t, gameId, { id }),
      ...(team && { team }),
    };
  });

function describeCustomAction(
  t: Translator,
  gameId: string,
  { id, label, effect, trigger, giftId, side }: CustomAction,
  findGift: GiftLookup,
): McpAction {
  const team = isTeamGame(gameId) ? teamNumber(side) : undefined;
  // The label is stored data that may be missing or blank. If no text is left after trimming, the
  // id is shown.
  const name = asText(String(label ?? '').trim()) ?? id;
  // With no default trigger, the action's own `giftId` is the only default. `edited` is false
  // because there is no original setting that a custom action could differ from.
  return {
    id,
    label: team ? `${name} · ${t(team === 1 ? 'actions.panel.team.a' : 'actions.panel.team.b')}` : name,
    kind: effectGroupOf(effect),
    source: 'custom',
    trigger: describeTrigger(trigger, giftId, null, findGift),
    edited: false,
    ...(team && { team }),
  };
}
