import type { CountedTrigger } from '../actions/triggerTypes.ts';

/** The id of a TikTok gift, for instance 5655 for the Rose. */
export type GiftId = number;
/** The id of a game's action, such as "lightning". */
export type ActionId = string;
type GameId = string;

/**
 * What fires an action: a gift, by its id, or a trigger that the launcher counts. The id 999,999,999 stands
 * for no gift: the action is switched off.
 */
export type BindingValue = GiftId | CountedTrigger;

/** What fires the actions of one game. */
export type GiftBindings = Record<ActionId, BindingValue>;

/**
 * The bindings in the form that games get: gift ids by action id. Actions with a counted trigger have the id
 * 999,999,999, which no gift has: the launcher fires them, not the game.
 */
export type GameBindings = Record<ActionId, GiftId>;

/** The result of `giftFamilyKey`, for instance "rose|1|eba3a9bb85c33e017f3648eaf88d7189". */
type GiftFamilyKey = string;

type IdsOfSameGift = GiftId[];
type FamilyKeysInSameOrder = GiftFamilyKey[];

/** A gift family is the gift ids under which TikTok may send one and the same gift. */
export interface GiftFamilies {
  /** Each family has 2 to 256 ids. No id belongs to two families. */
  families: IdsOfSameGift[];
  /** The families' keys (`giftFamilyKey`), in the same order. */
  keys: FamilyKeysInSameOrder;
}

/**
 * The gifts that fire actions before the streamer has changed anything: gift ids by action id, by game id. At
 * most 200 games, and 400 actions in each game. Action ids have at most 80 characters.
 */
export type GiftDefaults = Record<GameId, Record<ActionId, GiftId>>;

/** How the lightning meter of a game is filled. */
export interface LightningMeterSettings {
  /** How many likes cause one lightning strike. 0 if likes don't cause any. */
  likes: LikesPerStrike;
  /** Always true: the launcher counts the likes, not the game. */
  managed: LauncherCountsLikes;
}

type LauncherCountsLikes = true;
type LikesPerStrike = number;

export interface GiftCatalogEntry {
  id: GiftId;
  name: string;
  /** The price. */
  coins: number;
  imageUrl: string;
}

/** The gifts that this computer knows from the gift lists of TikTok LIVE rooms and from streams. */
export interface TikTokGiftCatalog {
  /** Sorted by price, then by name. */
  gifts: GiftCatalogEntry[];
  /** When the list was last changed, as ISO 8601 text. Null if it never was. */
  capturedAt: string | null;
  /** Ids of the gifts that a viewer has sent, but that weren't in any room's gift list yet. */
  learnedIds: GiftIdsSeenOnlyInEvents;
}

type GiftIdsSeenOnlyInEvents = GiftId[];

export interface ActionGiftImage {
  giftId: GiftId;
  imageUrl: string;
  name: string;
}

/** The pictures of the gifts that fire a game's actions. */
export interface GiftImagesMessage {
  gameId: string;
  /** By action id. */
  images: Record<ActionId, ActionGiftImage>;
}
