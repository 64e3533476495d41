import { useMemo } from 'react';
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
import { isDynamicActionsGame } from '../../../../shared/actions/playgroundActions.ts';
import { actionStickerFor, hasStickers, stickerFor } from '../../../../shared/actions/stickers.ts';
import type { CustomAction, DynamicAction } from '../../../../shared/records/actions.ts';
import type { GiftBindings, GiftCatalogEntry } from '../../../../shared/records/bindings.ts';
import type { WidgetAction } from '../../../../shared/widgets/boardCards.ts';
import { useDynamicActions } from '../../data/dynamicActions.ts';
import { useGameActions, useGameBindings } from '../../data/gameActions.ts';
import { getGiftCatalog, useGiftCatalog } from '../../data/giftCatalog.ts';
import { createTranslator, getLocale, type Translator, useTranslator } from '../../i18n/index.ts';
import { dynamicActionLabel, dynamicBoundGiftId } from './actions/dynamicActionTexts.ts';

interface GameRecords {
  gameId: string;
  bindings: GiftBindings;
  customs: readonly CustomAction[];
  dynamic: readonly DynamicAction[];
  gifts: ReadonlyMap<number, GiftCatalogEntry>;
}

const NONE: readonly WidgetAction[] = [];

const DYNAMIC_EFFECTS = { help: 'heal', hurt: 'damage', special: 'trigger' } as const satisfies Record<
  DynamicAction['kind'],
  EffectKind
>;

/** A game's actions as widgets show and fire them, in the order of its panel. */
export function listWidgetActions(
  t: Translator,
  { gameId, bindings, customs, dynamic, gifts }: GameRecords,
): readonly WidgetAction[] {
  const giftOf = (id: number | null | undefined) => {
    const gift = gifts.get(id ?? 0);
    return {
      giftId: id || null,
      giftName: gift?.name ?? '',
      coins: gift?.coins ?? 0,
      imageUrl: gift?.imageUrl ?? '',
    };
  };
  const sideOf = (actionId: string, chosen?: 0 | 1) => {
    const side = isTeamGame(gameId) ? (chosen ?? teamOfActionId(actionId)) : null;
    return side === null ? {} : { side };
  };
  const builtIn = (builtInActions.get(gameId) ?? [])
    .filter(({ id }) => !isBindingOff(bindings[id]) && !isStudioHiddenAction(gameId, id))
    .map(({ id, defaultGiftId, defaultTrigger }): WidgetAction => {
      const { type, giftId } = resolveBinding(bindings[id], defaultGiftId, defaultTrigger);
      const effect = actionAnims.get(gameId)?.get(id)?.effect;
      return {
        id,
        label: stripParenSuffix(actionLabel(t, gameId, { id })),
        ...giftOf(type === 'gift' ? giftId : null),
        sticker: hasStickers(gameId) ? actionStickerFor(gameId, id) : null,
        ...(effect && { effect }),
        ...sideOf(id),
      };
    });
  const own = customs.map(({ id, label, giftId, trigger, anim, effect, side }): WidgetAction => ({
    id,
    label: stripParenSuffix(label),
    ...giftOf(trigger ? null : giftId),
    sticker: anim && hasStickers(gameId) ? stickerFor(gameId, anim) : null,
    effect,
    ...sideOf(id, side),
  }));
  const declared = dynamic
    .filter(({ id }) => !isBindingOff(bindings[id]))
    .map((action): WidgetAction => ({
      id: action.id,
      label: dynamicActionLabel(t, action),
      ...giftOf(dynamicBoundGiftId(action, bindings[action.id])),
      sticker: null,
      effect: DYNAMIC_EFFECTS[action.kind],
    }));
  return [...builtIn, ...own, ...declared];
}

/** None without a game, and until all that the streamer has set for it is here. */
export function useWidgetActions(gameId: string): readonly WidgetAction[] {
  const t = useTranslator();
  const bindings = useGameBindings(gameId);
  const own = useGameActions(gameId);
  const { list, isReady } = useDynamicActions(gameId);
  const { byId } = useGiftCatalog();
  return useMemo(() => {
    if (gameId === '' || bindings.isLoading || own.isLoading || !isReady) return NONE;
    return listWidgetActions(t, {
      gameId,
      bindings: bindings.data,
      customs: own.data.customs,
      dynamic: list?.actions ?? [],
      gifts: byId,
    });
  }, [t, gameId, bindings, own, list, isReady, byId]);
}

/** The same for what is put into a scene, which needs them once. */
export async function readWidgetActions(gameId: string): Promise<readonly WidgetAction[]> {
  if (gameId === '' || !window.api) return NONE;
  try {
    const [bindings, { customs }, list] = await Promise.all([
      window.api.getGiftBindings(gameId),
      window.api.getGameActions(gameId),
      isDynamicActionsGame(gameId) ? window.api.getDynamicActions() : null,
    ]);
    const t = createTranslator(getLocale());
    const dynamic = list?.actions ?? [];
    return listWidgetActions(t, { gameId, bindings, customs, dynamic, gifts: getGiftCatalog().byId });
  } catch (error) {
    console.error(`The actions of ${gameId} could not be read`, error);
    return NONE;
  }
}
