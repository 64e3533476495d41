import { normaliseBindingValue } from '../../shared/bindingValues.ts';
import { giftFamilyKey } from '../../shared/giftFamilyKey.ts';
import type { DynamicActionSet } from '../../shared/records/actions.ts';
import type { GiftEvent } from '../../shared/records/live.ts';
import type { Clock } from '../clock.ts';
import type { GameSettings } from '../stores/gameSettings.ts';
import type { GiftIdLookup, IdsOfSameGift } from './giftFamilies.ts';

type BoundGiftIds = ReadonlySet<number>;
type ActionGiftIds = ReadonlySet<number>;

/** The gift ids that fire actions of a game. */
export interface GiftIdsThatFireActions {
  /** Gifts that the streamer has bound to an action. */
  explicit: BoundGiftIds;
  /** The gifts in `explicit`, and the default gifts of all actions that the streamer hasn't bound. */
  routed: ActionGiftIds;
}

const NO_GIFT_IDS: GiftIdsThatFireActions = { explicit: new Set(), routed: new Set() };
/** How long the gift ids of the running game are cached. Reading them for every gift would be slow. */
const CACHE_MS = 1_000;

/**
 * TikTok may send the same gift under several ids (`idsOfSameGift`). Returns the one that fires an action of
 * the game. If several do, an id that the streamer has bound comes first.
 */
export function pickFamilyMember(
  idsOfSameGift: IdsOfSameGift,
  receivedGiftId: number,
  { explicit: boundGiftIds, routed: actionGiftIds }: GiftIdsThatFireActions,
): number {
  if (idsOfSameGift.length < 2 || actionGiftIds.has(receivedGiftId) || boundGiftIds.has(receivedGiftId))
    return receivedGiftId;
  return (
    idsOfSameGift.find((id) => boundGiftIds.has(id)) ??
    idsOfSameGift.find((id) => actionGiftIds.has(id)) ??
    idsOfSameGift[0] ??
    receivedGiftId
  );
}

export interface GiftConverterForGameDeps {
  giftIdLookup: Pick<GiftIdLookup, 'familyById' | 'familyByKey' | 'getDefaultGifts'>;
  gameSettings: Pick<GameSettings, 'getBindings' | 'getActions'>;
  playgroundActions: { readonly value: DynamicActionSet | null };
  game: { readonly id: string | null };
}

/**
 * TikTok uses several ids for the same gift (its family), but only one of them is bound to an action of the
 * game. This module replaces the id of each incoming gift by the bound one. Example: the streamer has bound
 * the rose 12 to an action. When a viewer sends a rose that TikTok calls 11, the game gets a 12.
 */
export function createGiftConverterForGame(
  { giftIdLookup, gameSettings, playgroundActions, game }: GiftConverterForGameDeps,
  clock: Pick<Clock, 'now'>,
) {
  let giftIdsCache = { gameId: '', readAt: -Infinity, giftIds: NO_GIFT_IDS };

  const readGiftIdsThatFireActions = (gameId: string): GiftIdsThatFireActions => {
    const bindings = gameSettings.getBindings(gameId);
    const boundGiftIds = new Set<number>();
    const addBoundGift = (value: unknown) => {
      const binding = normaliseBindingValue(value);
      if (binding?.type === 'gift') boundGiftIds.add(binding.giftId);
    };
    for (const value of Object.values(bindings)) addBoundGift(value);
    for (const { trigger, giftId } of gameSettings.getActions(gameId).customs)
      addBoundGift(trigger ?? giftId);

    const defaultGiftIds = new Map(Object.entries(giftIdLookup.getDefaultGifts(gameId)));
    const playgroundActionSet = playgroundActions.value;
    for (const { id, trigger } of playgroundActionSet?.gameId === gameId ? playgroundActionSet.actions : []) {
      if (trigger.type === 'gift' && trigger.giftId) defaultGiftIds.set(id, trigger.giftId);
    }
    const unboundDefaultGifts = [...defaultGiftIds].filter(
      ([actionId]) => !Object.hasOwn(bindings, actionId),
    );
    return {
      explicit: boundGiftIds,
      routed: new Set([...boundGiftIds, ...unboundDefaultGifts.map(([, giftId]) => giftId)]),
    };
  };

  /** Returns which gifts fire actions of this game. The result is cached for a second. */
  const familyRouting = (gameId: string): GiftIdsThatFireActions => {
    const time = clock.now();
    if (giftIdsCache.gameId !== gameId || time - giftIdsCache.readAt >= CACHE_MS) {
      giftIdsCache = { gameId, readAt: time, giftIds: readGiftIdsThatFireActions(gameId) };
    }
    return giftIdsCache.giftIds;
  };

  const findIdsOfSameGift = ({
    giftId,
    rawName,
    name,
    coins,
    image,
  }: GiftEvent): IdsOfSameGift | undefined => {
    const idsOfSameGift = giftIdLookup.familyById(giftId);
    if (idsOfSameGift) return idsOfSameGift;
    const key = giftFamilyKey(String(rawName || name || ''), coins, String(image ?? ''));
    const similarFamily = key === null ? undefined : giftIdLookup.familyByKey(key);
    return similarFamily && [...similarFamily, giftId];
  };

  return {
    familyRouting,
    /** Returns the gift with the id that the running game expects. `rawGiftId` contains TikTok's own id. */
    convertGiftForGame(gift: GiftEvent): GiftEvent {
      // Gifts from the realtime server may have no valid id. Return them unchanged.
      if (!Number.isSafeInteger(gift.giftId) || gift.giftId <= 0) return gift;
      const idsOfSameGift = findIdsOfSameGift(gift);
      if (!idsOfSameGift) return gift;
      const giftIdsThatFireActions = game.id === null ? NO_GIFT_IDS : familyRouting(game.id);
      const giftId = pickFamilyMember(idsOfSameGift, gift.giftId, giftIdsThatFireActions);
      return { ...gift, giftId, rawGiftId: gift.giftId, giftFamily: [...idsOfSameGift] };
    },
  };
}
