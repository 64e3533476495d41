export interface CommonGift {
  /** TikTok's id of the gift. */
  id: number;
  /** The English name, which TikTok uses in every language. */
  name: string;
}

/**
 * Cheap gifts that most viewers know, the best known first. New widgets use them until the streamer chooses
 * others.
 */
export const commonGifts: readonly CommonGift[] = [
  { id: 5655, name: 'Rose' },
  { id: 5269, name: 'TikTok' },
  { id: 5827, name: 'Ice Cream Cone' },
  { id: 7934, name: 'Heart Me' },
  { id: 6064, name: 'GG' },
  { id: 5487, name: 'Finger Heart' },
  { id: 8243, name: 'Cheer You Up' },
  { id: 8913, name: 'Rosa' },
  { id: 9947, name: 'Friendship Necklace' },
  { id: 5658, name: 'Perfume' },
  { id: 5879, name: 'Doughnut' },
  { id: 5660, name: 'Hand Hearts' },
];

/**
 * Pictures of gifts for previews, and for widgets that haven't received a gift yet. Relative to the widget
 * pages.
 */
export const giftPictures = {
  rose: 'art/gifts/rose.png',
  lion: 'art/gifts/lion.png',
  doughnut: 'art/gifts/doughnut.png',
} as const;
