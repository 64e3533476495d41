/** Triggers that count up to a number. */
export const COUNTED_TRIGGERS = ['likes', 'likesUser', 'followGoal'] as const;

export interface CountBinding {
  type: (typeof COUNTED_TRIGGERS)[number];
  /** 1 to 1,000,000 */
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
  /** 2 to 256 gift ids each; no id stands in two */
  families: number[][];
  /** One for each family */
  keys: string[];
}

/** Game id to {action id: gift id}; at most 200 games, at most 400 actions per game, action ids at most 80 characters */
export type GiftDefaults = Record<string, Record<string, number>>;

export interface LightningMode {
  managed: true;
  /** Likes for one strike; 0 when likes don't cause any */
  likes: number;
}

export interface GiftCatalogEntry {
  id: number;
  name: string;
  coins: number;
  imageUrl: string;
}

export interface CapturedGifts {
  /** By price, then by name */
  gifts: GiftCatalogEntry[];
  /** ISO 8601 time of the last change */
  capturedAt: string | null;
  /** Seen in a stream, but in no room's list yet */
  learnedIds: number[];
}

export interface ActionGiftImage {
  giftId: number;
  imageUrl: string;
  name: string;
}

export interface GiftImagesMessage {
  gameId: string;
  /** By action id */
  images: Record<string, ActionGiftImage>;
}
