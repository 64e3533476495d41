import {
  actionLabel,
  isTeamGame,
  stripParenSuffix,
  teamOfActionId,
} from '../../../../shared/actions/actionTexts.ts';
import { isBindingOff, resolveBinding } from '../../../../shared/actions/actionTrigger.ts';
import {
  actionAnims,
  builtInActions,
  isStudioHiddenAction,
} from '../../../../shared/actions/builtInActions.ts';
import type { EffectKind } from '../../../../shared/actions/gameActions.ts';
import { actionStickerFor, hasStickers, stickerFor } from '../../../../shared/actions/stickers.ts';
import type { CustomAction, DynamicAction } from '../../../../shared/records/actions.ts';
import type { GiftBindings, GiftCatalogEntry } from '../../../../shared/records/bindings.ts';
import type { WidgetAction } from '../../../../shared/widgets/boardCards.ts';
import type { Translator } from '../../i18n/index.ts';
import { dynamicActionLabel, dynamicBoundGiftId } from '../../data/gifts/dynamicActionTexts.ts';

/** The data of one game from which `listGameActionsForWidgets` builds its list. */
interface GameActionData {
  gameId: string;
  bindings: GiftBindings;
  /** The actions that the streamer has created. */
  customActions: readonly CustomAction[];
  /** The actions that a Playground game has declared. */
  playgroundActions: readonly DynamicAction[];
  /** The gift catalogue, by gift id. */
  giftsById: ReadonlyMap<number, GiftCatalogEntry>;
}

const PLAYGROUND_EFFECTS = { help: 'heal', hurt: 'damage', special: 'trigger' } as const satisfies Record<
  DynamicAction['kind'],
  EffectKind
>;

/**
 * Lists the actions of a game that widgets can show and fire, in this order: the built-in actions, the
 * actions that the streamer has created, and the actions that a Playground game has declared. Actions that
 * the streamer has switched off are left out.
 */
export function listGameActionsForWidgets(
  t: Translator,
  { gameId, bindings, customActions, playgroundActions, giftsById }: GameActionData,
): readonly WidgetAction[] {
  const getGiftFields = (id: number | null | undefined) => {
    const gift = giftsById.get(id ?? 0);
    return {
      giftId: id || null,
      giftName: gift?.name ?? '',
      coins: gift?.coins ?? 0,
      imageUrl: gift?.imageUrl ?? '',
    };
  };
  /** The action's team, in games of two teams. Other games' actions have no field `side`. */
  const getTeamField = (actionId: string, chosenSide?: 0 | 1) => {
    const side = isTeamGame(gameId) ? (chosenSide ?? teamOfActionId(actionId)) : null;
    return side === null ? {} : { side };
  };
  const builtInWidgetActions = (builtInActions.get(gameId) ?? [])
    .filter(({ id }) => !isBindingOff(bindings[id]) && !isStudioHiddenAction(gameId, id))
    .map(({ id, defaultGiftId, defaultTrigger }): WidgetAction => {
      const { type, giftId } = resolveBinding(bindings[id], defaultGiftId, defaultTrigger);
      const effect = actionAnims.get(gameId)?.get(id)?.effect;
      return {
        id,
        gameId,
        label: stripParenSuffix(actionLabel(t, gameId, { id })),
        ...getGiftFields(type === 'gift' ? giftId : null),
        sticker: hasStickers(gameId) ? actionStickerFor(gameId, id) : null,
        ...(effect && { effect }),
        ...getTeamField(id),
      };
    });
  const customWidgetActions = customActions.map(
    ({ id, label, giftId, trigger, anim, effect, side }): WidgetAction => ({
      id,
      gameId,
      label: stripParenSuffix(label),
      ...getGiftFields(trigger ? null : giftId),
      sticker: anim && hasStickers(gameId) ? stickerFor(gameId, anim) : null,
      effect,
      ...getTeamField(id, side),
    }),
  );
  const playgroundWidgetActions = playgroundActions
    .filter(({ id }) => !isBindingOff(bindings[id]))
    .map((action): WidgetAction => ({
      id: action.id,
      gameId,
      label: dynamicActionLabel(t, action),
      ...getGiftFields(dynamicBoundGiftId(action, bindings[action.id])),
      sticker: null,
      effect: PLAYGROUND_EFFECTS[action.kind],
    }));
  return [...builtInWidgetActions, ...customWidgetActions, ...playgroundWidgetActions];
}
