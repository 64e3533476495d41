/** What viewers can send in the practice room. Ids above 900,000 are gifts that TikTok does not have. */
export interface RoomGift {
  id: number;
  name: string;
  /** The price of one, in coins. */
  coins: number;
  /** Sent again and again with a growing count, and closed by a last copy. */
  streak: boolean;
  /** Key in pictures.json. */
  picture: string;
}

const ROWS: [id: number, name: string, coins: number, streak: boolean, picture: string][] = [
  [5655, 'Rose', 1, true, 'rose'],
  [5269, 'TikTok', 1, true, 'musical-note'],
  [6064, 'GG', 1, true, 'video-game'],
  [5827, 'Ice Cream Cone', 1, true, 'soft-ice-cream'],
  [7934, 'Heart Me', 1, true, 'red-heart'],
  [7832, 'Blow a kiss', 1, true, 'face-blowing-a-kiss'],
  [9097, 'Birthday Cake', 1, true, 'birthday-cake'],
  [39490, 'Blue BowBabes', 1, true, 'ribbon'],
  [59289, '100packs Box', 1, true, 'package'],
  [900101, 'Lightning', 1, true, 'high-voltage'],
  [900102, 'Coffee', 1, true, 'hot-beverage'],
  [900103, 'Thumbs High', 1, true, 'raised-fist'],
  [900104, 'Wave', 1, true, 'waving-hand'],
  [5487, 'Finger Heart', 5, true, 'hand-with-index-finger-and-thumb-crossed'],
  [900105, 'Lollipop', 5, true, 'lollipop'],
  [900106, 'Popcorn', 5, true, 'popcorn'],
  [8243, 'Cheer You Up', 9, true, 'megaphone'],
  [8913, 'Rosa', 10, true, 'tulip'],
  [9947, 'Friendship Necklace', 10, true, 'prayer-beads'],
  [9101, 'Hot Pepper', 10, true, 'fire'],
  [900107, 'Tiny Butterfly', 10, true, 'butterfly'],
  [900108, 'Lucky Clover', 10, true, 'four-leaf-clover'],
  [5658, 'Perfume', 20, true, 'lotion-bottle'],
  [900109, 'Bubble Tea', 20, true, 'bubble-tea'],
  [5879, 'Doughnut', 30, true, 'doughnut'],
  [5853, 'Boxing Gloves', 30, true, 'boxing-glove'],
  [900110, 'Sunflower', 49, true, 'sunflower'],
  [900111, 'Balloon', 50, true, 'balloon'],
  [5659, 'Paper Swan', 99, true, 'swan'],
  [900112, 'Cap', 99, true, 'billed-cap'],
  [900113, 'Magic Wand', 99, true, 'magic-wand'],
  [5585, 'Confetti', 100, true, 'confetti-ball'],
  [5660, 'Hand Hearts', 100, true, 'heart-hands'],
  [900114, 'Bouquet', 100, true, 'bouquet'],
  [900115, 'Bear Hug', 149, true, 'teddy-bear'],
  [6007, 'Sunglasses', 199, true, 'sunglasses'],
  [900116, 'Drum Roll', 199, true, 'drum'],
  [6267, 'Corgi', 299, true, 'dog-face'],
  [7264, 'Guitar', 350, true, 'guitar'],
  [6968, 'Golden Mic', 399, true, 'microphone'],
  [7168, 'Money Rain', 500, true, 'money-with-wings'],
  [7122, 'Gem', 500, true, 'gem-stone'],
  [5978, 'Train', 899, false, 'locomotive'],
  [6842, 'Crown', 999, false, 'crown'],
  [5587, 'Gold Pile', 1000, false, 'money-bag'],
  [11046, 'Galaxy', 1000, false, 'milky-way'],
  [6090, 'Fireworks', 1088, false, 'fireworks'],
  [6646, 'Flamingo', 1500, false, 'flamingo'],
  [900120, 'Whale', 2150, false, 'spouting-whale'],
  [900121, 'Motorcycle', 2988, false, 'motorcycle'],
  [900122, 'Peacock', 4088, false, 'peacock'],
  [900119, 'Airplane', 6000, false, 'airplane'],
  [900117, 'Sports Car', 7000, false, 'racing-car'],
  [900123, 'Roller Coaster', 12000, false, 'roller-coaster'],
  [900118, 'Rocket', 20000, false, 'rocket'],
  [900124, 'Castle', 20000, false, 'castle'],
  [900125, 'Unicorn', 25999, false, 'unicorn'],
  [6369, 'Lion', 29999, false, 'lion'],
  [900126, 'Dragon', 34000, false, 'dragon'],
];

export const ROOM_GIFTS: readonly RoomGift[] = ROWS.map(([id, name, coins, streak, picture]) => ({
  id,
  name,
  coins,
  streak,
  picture,
}));

const byId = new Map(ROOM_GIFTS.map((gift) => [gift.id, gift]));

export const roomGift = (id: number): RoomGift | undefined => byId.get(id);
