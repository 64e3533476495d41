import type { WidgetPage } from './openWidgetBrowser.ts';

const GIFTS = [
  [5655, 'Rose', 'gifts/rose'],
  [5269, 'TikTok', 'gifts/lion'],
  [5487, 'Finger Heart', 'hearts/red'],
  [5879, 'Doughnut', 'gifts/doughnut'],
] as const;

/** Sends the names and pictures of gifts that are bound to actions, as the launcher does. */
export const sendGiftImages = ({ sendEvent }: WidgetPage): Promise<void> =>
  sendEvent('onGiftImages', {
    gameId: 'ollies-stack',
    images: Object.fromEntries(
      GIFTS.map(([giftId, name, picture]) => [name, { giftId, name, imageUrl: `art/${picture}.png` }]),
    ),
  });
