import { useMemo } from 'react';
import { isDynamicActionsGame } from '../../../../shared/actions/playgroundActions.ts';
import type { WidgetAction } from '../../../../shared/widgets/boardCards.ts';
import { useDynamicActions } from '../../data/gifts/dynamicActions.ts';
import { useGameActions, useGameBindings } from '../../data/gifts/gameActions.ts';
import { getGiftCatalog, useGiftCatalog } from '../../data/gifts/giftCatalog.ts';
import {
  createTranslator,
  getLocale,
  areAllTextsLoaded,
  loadAllTextsWithFallback,
  useTranslator,
} from '../../i18n/index.ts';
import { listGameActionsForWidgets } from './listGameActionsForWidgets.ts';

const NO_ACTIONS: readonly WidgetAction[] = [];

/**
 * Returns the actions of a game that widgets can show and fire. The list is empty if `gameId` is "", and
 * until the game's texts, bindings and actions have loaded.
 */
export function useWidgetActions(gameId: string): readonly WidgetAction[] {
  const t = useTranslator();
  const bindings = useGameBindings(gameId);
  const gameActions = useGameActions(gameId);
  const { list: playgroundActionList, isReady } = useDynamicActions(gameId);
  const { byId: giftsById } = useGiftCatalog();
  return useMemo(() => {
    if (
      gameId === '' ||
      bindings.isLoading ||
      gameActions.isLoading ||
      !isReady ||
      !areAllTextsLoaded(t.locale)
    )
      return NO_ACTIONS;
    return listGameActionsForWidgets(t, {
      gameId,
      bindings: bindings.data,
      customActions: gameActions.data.customs,
      playgroundActions: playgroundActionList?.actions ?? [],
      giftsById,
    });
  }, [t, gameId, bindings, gameActions, playgroundActionList, isReady, giftsById]);
}

/** Loads the same list as `useWidgetActions`, for code outside of components. */
export async function loadWidgetActions(gameId: string): Promise<readonly WidgetAction[]> {
  if (gameId === '' || !window.api) return NO_ACTIONS;
  try {
    const [bindings, { customs: customActions }, playgroundActionList] = await Promise.all([
      window.api.getGiftBindings(gameId),
      window.api.getGameActions(gameId),
      isDynamicActionsGame(gameId) ? window.api.getDynamicActions() : null,
      loadAllTextsWithFallback(getLocale()),
    ]);
    const t = createTranslator(getLocale());
    const playgroundActions = playgroundActionList?.actions ?? [];
    return listGameActionsForWidgets(t, {
      gameId,
      bindings,
      customActions,
      playgroundActions,
      giftsById: getGiftCatalog().byId,
    });
  } catch (error) {
    console.error(`The actions of ${gameId} could not be read`, error);
    return NO_ACTIONS;
  }
}
