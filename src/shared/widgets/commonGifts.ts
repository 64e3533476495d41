export interface CommonGift {
  /** TikTok's */
  id: number;
  /** As TikTok writes it in every language */
  name: string;
}

/** Gifts that most viewers can afford, the best known first: what a widget asks for until the streamer has chosen. */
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

/** Drawn, beside the widget pages: for previews, and for legends that nobody has filled yet. */
export const giftPictures = {
  rose: 'art/gifts/rose.png',
  lion: 'art/gifts/lion.png',
  doughnut: 'art/gifts/doughnut.png',
} as const;
