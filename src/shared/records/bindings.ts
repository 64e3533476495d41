export interface CountBinding {
  type: 'likes' | 'likesUser' | 'followGoal';
  /** Rounded and clamped; missing, zero or not a number gives 1; 1 to 1,000,000 */
  threshold: number;
}

export interface FollowBinding {
  type: 'follow';
}

/** A gift id as a bare positive whole number, or a counted or follow trigger; 999999999 switches the action off */
export type BindingValue = number | CountBinding | FollowBinding;

/** Action id to stored binding */
export type GiftBindings = Record<string, BindingValue>;

/** Action id to gift id; every valid binding that is no gift is 999999999 */
export type GameBindings = Record<string, number>;

export interface GiftFamilies {
  /** Each family is a list of 2 to 256 gift ids, positive whole numbers; no id stands in two families; at most 20000 entries */
  families: number[][];
  /** One key per family, non-empty, at most 600 characters; same length as families */
  keys: string[];
}

/** Game id to {action id: gift id}; at most 200 games, at most 400 actions per game, action ids at most 80 characters */
export type GiftDefaults = Record<string, Record<string, number>>;

export interface LightningMode {
  managed: true;
  /** The threshold of the "lightning" action when it is bound to likes, else 0 */
  likes: number;
}

export interface GiftCatalogEntry {
  /** At least 1 */
  id: number;
  /** At most 64 characters */
  name: string;
  /** 0 to 10,000,000 */
  coins: number;
  /** An HTTPS URL on TikTok's image CDN */
  imageUrl: string;
}

export interface CapturedGifts {
  /** List of GiftCatalogEntry, one per id, sorted by coins ascending, then by name (English collation), then by id */
  gifts: GiftCatalogEntry[];
  /** ISO time of the last change, or null */
  capturedAt: string | null;
  /** Ids learned from live gifts and not (yet) seen in a room list */
  learnedIds: number[];
}

export interface ActionGiftImage {
  giftId: number;
  imageUrl: string;
  name: string;
}

export interface GiftImagesMessage {
  gameId: string;
  /** By built-in action id */
  images: Record<string, ActionGiftImage>;
}
