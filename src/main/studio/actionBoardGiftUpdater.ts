import { isBindingOff, resolveBinding } from '../../shared/actions/actionTrigger.ts';
import { builtInActions } from '../../shared/actions/builtInActions.ts';
import {
  dynamicDefaultBinding,
  dynamicDefaultGiftId,
  isDynamicActionsGame,
} from '../../shared/actions/playgroundActions.ts';
import { asRecord, asText } from '../../shared/fields.ts';
import type { DynamicActionSet } from '../../shared/records/actions.ts';
import type { BindingValue, GiftCatalogEntry } from '../../shared/records/bindings.ts';
import { setUrlParams, widgetKindOf } from '../../shared/scenes/widgetUrl.ts';
import { giftCardParams, MAX_BOARD_CARDS, parseCardAction } from '../../shared/widgets/boardCards.ts';
import { widgets } from '../../shared/widgets/widgets.ts';
import type { Handlers } from '../ipc/handlers.ts';
import type { GameSettings } from '../stores/gameSettings.ts';
import type { Observable } from '../observable.ts';

export interface ActionBoardGiftUpdaterDeps {
  gameSettings: Pick<
    GameSettings,
    'getBindings' | 'getActions' | 'onTriggersChanged' | 'onSyncedFromAccount'
  >;
  playgroundActions: Pick<Observable<DynamicActionSet | null>, 'value' | 'subscribe'>;
}

export interface ActionBoardGiftUpdater {
  /**
   * Takes the URL of a widget. If this is an action board, returns its URL with the gifts that fire the
   * actions now. Any other URL is returned unchanged.
   */
  getUrlWithCurrentGifts(widgetUrl: string): string;
  /** Calls the listener whenever a gift on a card may have changed. */
  onGiftsChanged(listener: () => void): void;
  handlers: Pick<Handlers, 'gifts:known'>;
}

/** Reads a gift that the launcher page has sent. Some gifts have no picture. */
const readGift = (raw: unknown): [number, GiftCatalogEntry][] => {
  const { id, name, coins, imageUrl } = asRecord(raw);
  if (typeof id !== 'number' || typeof name !== 'string' || typeof coins !== 'number') return [];
  return [[id, { id, name, coins, imageUrl: asText(imageUrl) ?? '' }]];
};

/**
 * Keeps the gifts on action boards up to date. An action board is a widget that shows viewers which gift
 * fires which action, one on each card. Its cards are part of its URL. When the streamer assigns another gift
 * to an action, the card of this action must change, too.
 */
export function createActionBoardGiftUpdater({
  gameSettings,
  playgroundActions,
}: ActionBoardGiftUpdaterDeps): ActionBoardGiftUpdater {
  const listeners: (() => void)[] = [];
  const notifyGiftsChanged = () => {
    for (const listener of listeners) listener();
  };
  gameSettings.onTriggersChanged(notifyGiftsChanged);
  gameSettings.onSyncedFromAccount(notifyGiftsChanged);
  playgroundActions.subscribe(notifyGiftsChanged);

  let giftsById = new Map<number, GiftCatalogEntry>();

  /**
   * The gift that fires an action. Null if no gift does. Undefined if it is unknown, because the action
   * belongs to a Playground game that doesn't run.
   */
  const findGiftThatFires = (gameId: string, actionId: string): number | null | undefined => {
    const storedBinding = gameSettings.getBindings(gameId)[actionId];
    const resolveGiftId = (defaultGiftId: number, defaultTrigger?: BindingValue) => {
      const { type, giftId } = resolveBinding(storedBinding, defaultGiftId, defaultTrigger);
      return (type === 'gift' && !isBindingOff(storedBinding) && giftId) || null;
    };
    const builtIn = builtInActions.get(gameId)?.find(({ id }) => id === actionId);
    if (builtIn) return resolveGiftId(builtIn.defaultGiftId, builtIn.defaultTrigger);
    const customAction = gameSettings.getActions(gameId).customs.find(({ id }) => id === actionId);
    if (customAction) return customAction.trigger ? null : customAction.giftId;
    if (!isDynamicActionsGame(gameId)) return null;
    const playgroundAction = playgroundActions.value?.actions.find(({ id }) => id === actionId);
    return (
      playgroundAction &&
      resolveGiftId(dynamicDefaultGiftId(playgroundAction), dynamicDefaultBinding(playgroundAction))
    );
  };

  return {
    getUrlWithCurrentGifts(url) {
      if (widgetKindOf(url, widgets) !== 'action_board') return url;
      const params = new URL(url).searchParams;
      const changes: Record<string, string | null> = {};
      for (let card = 1; card <= MAX_BOARD_CARDS; card++) {
        const action = parseCardAction(params.get(`a${card}`));
        const giftId = action && findGiftThatFires(action.gameId, action.actionId);
        if (giftId === undefined || !action) continue;
        // If the gift is the same, leave its picture and price as they are. Another URL would reload the
        // board.
        if ((params.get(`gi${card}`) ?? '') === String(giftId ?? '')) continue;
        const { name = '', coins = 0, imageUrl = '' } = giftsById.get(giftId ?? 0) ?? {};
        changes[`g${card}`] = imageUrl || null;
        Object.assign(changes, giftCardParams(card, { giftId, giftName: name, coins }));
      }
      return Object.keys(changes).length > 0 ? setUrlParams(url, changes) : url;
    },
    onGiftsChanged: (listener) => void listeners.push(listener),
    handlers: {
      'gifts:known'(_sender, raw) {
        giftsById = new Map(Array.isArray(raw) ? raw.flatMap(readGift) : []);
        notifyGiftsChanged();
      },
    },
  };
}
