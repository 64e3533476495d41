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
import { fieldsOf, isRecord, listOf, textOf } from '../../../../shared/fields.ts';
import type { CustomAction, DynamicAction, DynamicActionSet } from '../../../../shared/records/actions.ts';
import type { BindingValue, GiftBindings, GiftCatalogEntry } from '../../../../shared/records/bindings.ts';
import { describeDynamicAction, dynamicActionLabel } from '../../data/gifts/dynamicActionTexts.ts';
import type { Translator } from '../../i18n/index.ts';
import { McpUserError } from './mcpErrors.ts';

export type McpTrigger =
  | { type: 'off' | 'follow' }
  | { type: 'gift'; giftId: number | null; giftName: string | null; coins: number | null }
  | { type: 'likes' | 'likesUser' | 'followGoal'; count: number };

export interface McpAction {
  id: string;
  label: string;
  kind: 'help' | 'hurt' | 'special';
  /** "rule": of a Playground game */
  source: 'builtin' | 'custom' | 'rule';
  trigger: McpTrigger;
  /** The streamer has changed what fires it. */
  edited: boolean;
  description?: string;
  team?: 1 | 2;
}

type GiftLookup = (id: number) => Pick<GiftCatalogEntry, 'name' | 'coins'> | undefined;

export function describeTrigger(
  stored: unknown,
  defaultGiftId: number | null,
  defaultTrigger: BindingValue | null | undefined,
  giftById: GiftLookup,
  fallbackName: string | null = null,
): McpTrigger {
  if (isBindingOff(stored)) return { type: 'off' };
  const { type, giftId, threshold } = resolveBinding(stored, defaultGiftId, defaultTrigger);
  if (type === 'follow') return { type };
  if (type !== 'gift') return { type, count: threshold };
  const gift = giftId ? giftById(giftId) : undefined;
  return { type, giftId: giftId || null, giftName: gift?.name ?? fallbackName, coins: gift?.coins ?? null };
}

/** The set that a game has declared, if it is this one's. */
export function dynamicSetFor(set: unknown, gameId: string): DynamicActionSet | null {
  const { gameId: owner, docId, actions } = fieldsOf(set);
  return owner === gameId && typeof docId === 'string' && Array.isArray(actions)
    ? (set as DynamicActionSet)
    : null;
}

export const teamNumber = (side: unknown): 1 | 2 | undefined => (side === 0 ? 1 : side === 1 ? 2 : undefined);

const isEdited = (stored: unknown) => stored !== undefined && !isBindingOff(stored);

interface ActionFacts {
  t: Translator;
  giftById: GiftLookup;
  /** The store's title of a game, if the store has it. */
  titleOf(gameId: string): string | undefined;
}

/** What viewers can set off in this game now, and by what. */
export async function listActions(
  gameId: string,
  { t, giftById, titleOf }: ActionFacts,
): Promise<McpAction[]> {
  const isDynamic = isDynamicActionsGame(gameId);
  if (!isDynamic && !builtInActions.has(gameId)) {
    const title = titleOf(gameId);
    throw new McpUserError(
      title === undefined
        ? `There is no game "${gameId}" with Studio actions.`
        : `${title} has no Studio actions.`,
    );
  }
  const [bindings, record, declared] = await Promise.all([
    readOr(window.api?.getGiftBindings(gameId)),
    hasCustomAnimations(gameId) ? readOr(window.api?.getGameActions(gameId)) : null,
    isDynamic ? readOr(window.api?.getDynamicActions()) : null,
  ]);
  const stored = fieldsOf(bindings) as GiftBindings;
  if (isDynamic) {
    const set = dynamicSetFor(declared, gameId);
    if (set) return set.actions.map((action) => declaredAction(t, action, stored[action.id], giftById));
    throw new McpUserError(
      'No Playground game is open, so there are no actions yet. Open a game in the Playground editor first ' +
        '(playground_open).',
    );
  }
  const { customs } = fieldsOf(record);
  const own = listOf(customs).filter(
    (action): action is CustomAction => isRecord(action) && typeof action.id === 'string',
  );
  return [
    ...builtIn(t, gameId, stored, giftById),
    ...own.map((action) => ownAction(t, gameId, action, giftById)),
  ];
}

const readOr = async <T>(asked: Promise<T> | undefined): Promise<T | null> =>
  (await asked?.catch(() => null)) ?? null;

function declaredAction(
  t: Translator,
  action: DynamicAction,
  stored: BindingValue | undefined,
  giftById: GiftLookup,
): McpAction {
  const { type, giftName } = action.trigger;
  const ownName = stored === undefined && type === 'gift' ? (giftName ?? null) : null;
  return {
    id: action.id,
    label: dynamicActionLabel(t, action),
    kind: action.kind,
    source: 'rule',
    trigger: describeTrigger(
      stored,
      dynamicDefaultGiftId(action),
      dynamicDefaultBinding(action),
      giftById,
      ownName,
    ),
    edited: isEdited(stored),
    description: describeDynamicAction(t, action),
  };
}

const builtIn = (t: Translator, gameId: string, stored: GiftBindings, giftById: GiftLookup): McpAction[] =>
  (builtInActions.get(gameId) ?? []).map(({ id, defaultGiftId, defaultTrigger }) => {
    const team = isTeamGame(gameId) ? teamNumber(teamOfActionId(id)) : undefined;
    return {
      id,
      label: actionLabel(t, gameId, { id }) + teamSuffix(t, gameId, id),
      kind: effectGroupOf(actionAnims.get(gameId)?.get(id)?.effect),
      source: 'builtin',
      trigger: describeTrigger(stored[id], defaultGiftId, defaultTrigger, giftById),
      edited: isEdited(stored[id]),
      description: actionDescription(t, gameId, { id }),
      ...(team && { team }),
    };
  });

function ownAction(
  t: Translator,
  gameId: string,
  { id, label, effect, trigger, giftId, side }: CustomAction,
  giftById: GiftLookup,
): McpAction {
  const team = isTeamGame(gameId) ? teamNumber(side) : undefined;
  const name = textOf(String(label ?? '').trim()) ?? id;
  return {
    id,
    label: team ? `${name} · ${t(team === 1 ? 'actions.panel.team.a' : 'actions.panel.team.b')}` : name,
    kind: effectGroupOf(effect),
    source: 'custom',
    trigger: describeTrigger(trigger, giftId, null, giftById),
    edited: false,
    ...(team && { team }),
  };
}
