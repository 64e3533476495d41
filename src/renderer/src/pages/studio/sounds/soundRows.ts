import { actionLabel, stripParenSuffix, teamSuffix } from '../../../../../shared/actions/actionTexts.ts';
import { builtInActions } from '../../../../../shared/actions/builtInActions.ts';
import { isBindingOff } from '../../../../../shared/actions/actionTrigger.ts';
import { getCurrentTrigger } from '../../../../../shared/actions/currentTrigger.ts';
import { isDynamicActionId } from '../../../../../shared/actions/playgroundActions.ts';
import { actionStickerFor, hasStickers, stickerFor } from '../../../../../shared/actions/stickers.ts';
import { hasThreshold } from '../../../../../shared/actions/triggerTypes.ts';
import type { CustomAction, DynamicAction } from '../../../../../shared/records/actions.ts';
import type { GiftBindings, GiftCatalogEntry } from '../../../../../shared/records/bindings.ts';
import type { SoundRule, SoundTrigger } from '../../../../../shared/records/sounds.ts';
import type { Translator } from '../../../i18n/index.ts';
import { dynamicActionLabel } from '../../../data/gifts/dynamicActionTexts.ts';

/** An action for which a sound can be selected. */
export interface ActionSoundRow {
  actionId: string;
  label: string;
  /** The path of the action's picture, in the folder of the widgets' pages. Null if there is none. */
  sticker: string | null;
  /** What fires the action now. Null if nothing does. */
  trigger: SoundTrigger | null;
  /**
   * The gift's name in the file of a Playground game. It is used if the gift catalogue doesn't contain the
   * gift.
   */
  giftName?: string;
}

export interface ActionSoundRowOptions {
  gameId: string;
  bindings: GiftBindings;
  customActions: readonly CustomAction[];
  /** The actions that a running Playground game declares. */
  playgroundActions: readonly DynamicAction[];
}

/**
 * Lists all actions of a game: first those that a Playground game declares, then the built-in ones, then
 * those that the streamer has created.
 */
export function getActionSoundRows(
  t: Translator,
  englishTranslator: Translator,
  { gameId, bindings, customActions, playgroundActions }: ActionSoundRowOptions,
): ActionSoundRow[] {
  const createRow = (
    actionId: string,
    actionName: string,
    source: { customAction?: CustomAction; playgroundAction?: DynamicAction },
  ) => ({
    actionId,
    label: actionName,
    sticker: !hasStickers(gameId)
      ? null
      : source.customAction
        ? stickerFor(gameId, source.customAction.anim)
        : actionStickerFor(gameId, actionId),
    trigger: getCurrentTrigger(gameId, actionId, { bindings, ...source }),
    giftName: bindings[actionId] === undefined ? source.playgroundAction?.trigger.giftName : undefined,
  });
  return [
    ...playgroundActions.map((action) =>
      createRow(action.id, dynamicActionLabel(t, action), { playgroundAction: action }),
    ),
    ...(builtInActions.get(gameId) ?? []).map((action) => {
      const actionName = stripParenSuffix(actionLabel(englishTranslator, gameId, action));
      return createRow(action.id, actionName + teamSuffix(t, gameId, action.id), {});
    }),
    ...customActions.map((action) =>
      createRow(action.id, stripParenSuffix(action.label), { customAction: action }),
    ),
  ];
}

type GiftsById = ReadonlyMap<number, GiftCatalogEntry>;

/** Describes a trigger: the name of a gift, or a text such as "every 100 likes". */
export function triggerText(
  t: Translator,
  giftsById: GiftsById,
  trigger: SoundTrigger | null,
  giftName?: string,
): string {
  if (!trigger || trigger.type === 'gift')
    return giftsById.get(trigger?.giftId ?? 0)?.name ?? giftName ?? t('sounds.actions.unbound');
  const { type, threshold = 1 } = trigger;
  const unit = getTriggerUnit(t, type);
  return unit
    ? t('sounds.actions.everyUnit', { n: (threshold || 1).toLocaleString(t.locale), unit })
    : t(`sounds.triggers.${type}.label`);
}

/** The unit that a trigger counts, such as "likes". Undefined if it counts nothing. */
export function getTriggerUnit(t: Translator, type: SoundTrigger['type']): string | undefined {
  return type === 'anygift' || hasThreshold(type) ? t(`sounds.triggers.${type}.unit`) : undefined;
}

export interface UnusedSoundRule {
  rule: SoundRule;
  /** The name of the rule's action. Null if the action is unknown: the rule's trigger is shown instead. */
  actionLabel: string | null;
  isActionOff: boolean;
}

/**
 * Finds the sound rules that can't play at the moment. There are these reasons:
 * - The rule's action is switched off or no longer exists.
 * - The action belongs to another Playground game than the running one.
 * - An earlier rule already has the same action.
 */
export function findUnusedSoundRules(
  t: Translator,
  rules: readonly SoundRule[],
  { rows, bindings }: { rows: readonly ActionSoundRow[]; bindings: GiftBindings },
): UnusedSoundRule[] {
  const actionIdsWithRule = new Set<string>();
  return rules.flatMap((rule): UnusedSoundRule[] => {
    const { actionId } = rule;
    if (!actionId) return [];
    const actionRow = rows.find((soundRow) => soundRow.actionId === actionId);
    // Read the binding, not the row: the action of another Playground game has a binding, but no row.
    const isActionOff = isBindingOff(bindings[actionId]);
    if (actionRow && !isActionOff && !actionIdsWithRule.has(actionId)) {
      actionIdsWithRule.add(actionId);
      return [];
    }
    const playgroundActionLabel = isDynamicActionId(actionId) ? t('actions.playground.fileLabel') : null;
    return [
      {
        rule,
        actionLabel: actionRow?.label ?? playgroundActionLabel ?? rule.label ?? null,
        isActionOff,
      },
    ];
  });
}
