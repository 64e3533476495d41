import type { GiftCatalogEntry } from './records/bindings.ts';

type Row = [id: number, name: string, coins: number];

/** The pictures come later, with the gift lists of the web service and of TikTok LIVE rooms. */
const ROWS: Row[] = [
  [59289, '100packs Box', 1],
  [9097, 'Birthday Cake', 1],
  [7832, 'Blow a kiss', 1],
  [39490, 'Blue BowBabes', 1],
  [6064, 'GG', 1],
  [7934, 'Heart Me', 1],
  [5827, 'Ice Cream Cone', 1],
  [5655, 'Rose', 1],
  [5269, 'TikTok', 1],
  [5487, 'Finger Heart', 5],
  [8243, 'Cheer You Up', 9],
  [9947, 'Friendship Necklace', 10],
  [9101, 'Hot Pepper', 10],
  [8913, 'Rosa', 10],
  [5658, 'Perfume', 20],
  [5853, 'Boxing Gloves', 30],
  [5879, 'Doughnut', 30],
  [5659, 'Paper Swan', 99],
  [5585, 'Confetti', 100],
  [5660, 'Hand Hearts', 100],
  [6007, 'Sunglasses', 199],
  [6267, 'Corgi', 299],
  [7264, 'Guitar', 350],
  [6968, 'Golden Mic', 399],
  [7122, 'Gem', 500],
  [7168, 'Money Rain', 500],
  [5978, 'Train', 899],
  [6842, 'Crown', 999],
  [11046, 'Galaxy', 1000],
  [5587, 'Gold Pile', 1000],
  [6090, 'Fireworks', 1088],
  [6646, 'Flamingo', 1500],
  [6369, 'Lion', 29999],
];

/**
 * The gifts that fire the games' actions, and that widgets react to, before the streamer has chosen others.
 * Sorted by price, then by name.
 */
export const builtInGifts: readonly GiftCatalogEntry[] = ROWS.map(([id, name, coins]) => ({
  id,
  name,
  coins,
  imageUrl: '',
}));

/** If TikTok sends a gift under several ids, the launcher uses the one in this list. */
export const builtInGiftIds: ReadonlySet<number> = new Set(ROWS.map(([id]) => id));
