import { isBindingOff, resolveBinding } from '../../shared/actions/actionTrigger.ts';
import { builtInActions } from '../../shared/actions/builtInActions.ts';
import {
  dynamicDefaultBinding,
  dynamicDefaultGiftId,
  isDynamicActionsGame,
} from '../../shared/actions/playgroundActions.ts';
import { fieldsOf, textOf } from '../../shared/fields.ts';
import type { DynamicActionSet } from '../../shared/records/actions.ts';
import type { BindingValue, GiftCatalogEntry } from '../../shared/records/bindings.ts';
import { setUrlParams, widgetKindOf } from '../../shared/scenes/widgetAddress.ts';
import { giftCardParams, MAX_BOARD_CARDS, readCardAction } from '../../shared/widgets/boardCards.ts';
import { widgets } from '../../shared/widgets/widgets.ts';
import type { Handlers } from '../hub/handlers.ts';
import type { GameSettings } from '../stores/gameSettings.ts';
import type { Watched } from '../watched.ts';

export interface BoardGiftsNeeds {
  gameSettings: Pick<GameSettings, 'bindingsOf' | 'actionsOf' | 'onTriggers' | 'onApplied'>;
  dynamicActions: Pick<Watched<DynamicActionSet | null>, 'value' | 'watch'>;
}

export interface BoardGifts {
  /** The address of a widget as viewers should see it now: each card of a board with the gift that fires its action. */
  refresh(address: string): string;
  /** Hears whenever cards may have got another gift. */
  watch(listener: () => void): void;
  handlers: Pick<Handlers, 'gifts:known'>;
}

/** The page's own list, which it has checked. Some gifts have no picture. */
const readGift = (raw: unknown): [number, GiftCatalogEntry][] => {
  const { id, name, coins, imageUrl } = fieldsOf(raw);
  if (typeof id !== 'number' || typeof name !== 'string' || typeof coins !== 'number') return [];
  return [[id, { id, name, coins, imageUrl: textOf(imageUrl) ?? '' }]];
};

/**
 * Boards tell viewers what each gift does, also long after they were arranged: a card that was filled from an action
 * follows that action's gift.
 */
export function createBoardGifts({ gameSettings, dynamicActions }: BoardGiftsNeeds): BoardGifts {
  const listeners: (() => void)[] = [];
  const tell = () => {
    for (const listener of listeners) listener();
  };
  gameSettings.onTriggers(tell);
  gameSettings.onApplied(tell);
  dynamicActions.watch(tell);

  let gifts = new Map<number, GiftCatalogEntry>();

  /** Null when no gift fires the action; undefined when nobody can say, because its game has to run for that. */
  const giftOf = (gameId: string, actionId: string): number | null | undefined => {
    const stored = gameSettings.bindingsOf(gameId)[actionId];
    const firing = (usualGift: number, usual?: BindingValue) => {
      const { type, giftId } = resolveBinding(stored, usualGift, usual);
      return (type === 'gift' && !isBindingOff(stored) && giftId) || null;
    };
    const builtIn = builtInActions.get(gameId)?.find(({ id }) => id === actionId);
    if (builtIn) return firing(builtIn.defaultGiftId, builtIn.defaultTrigger);
    const own = gameSettings.actionsOf(gameId).customs.find(({ id }) => id === actionId);
    if (own) return own.trigger ? null : own.giftId;
    if (!isDynamicActionsGame(gameId)) return null;
    const declared = dynamicActions.value?.actions.find(({ id }) => id === actionId);
    return declared && firing(dynamicDefaultGiftId(declared), dynamicDefaultBinding(declared));
  };

  return {
    refresh(address) {
      if (widgetKindOf(address, widgets) !== 'action_board') return address;
      const params = new URL(address).searchParams;
      const changes: Record<string, string | null> = {};
      for (let card = 1; card <= MAX_BOARD_CARDS; card++) {
        const action = readCardAction(params.get(`a${card}`));
        const giftId = action && giftOf(action.gameId, action.actionId);
        if (giftId === undefined || !action) continue;
        // The same gift keeps its picture and its price: another address would load the board anew.
        if ((params.get(`gi${card}`) ?? '') === String(giftId ?? '')) continue;
        const { name = '', coins = 0, imageUrl = '' } = gifts.get(giftId ?? 0) ?? {};
        changes[`g${card}`] = imageUrl || null;
        Object.assign(changes, giftCardParams(card, { giftId, giftName: name, coins }));
      }
      return Object.keys(changes).length > 0 ? setUrlParams(address, changes) : address;
    },
    watch: (listener) => void listeners.push(listener),
    handlers: {
      'gifts:known'(_sender, raw) {
        gifts = new Map(Array.isArray(raw) ? raw.flatMap(readGift) : []);
        tell();
      },
    },
  };
}
