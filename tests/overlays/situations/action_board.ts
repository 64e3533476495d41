/*
 * Builds the settings of a four-card board from one table, and shows the board as cards and as a
 * ticker. Both situations play the same gift, which has to match a card by its id.
 */
import type { WidgetSituation } from '../takeWidgetScreenshots.ts';
import { gift } from '../gifts.ts';
import type { ThumbnailOptions } from '../createThumbnail.ts';

const CARDS = [
  ['hammer', 'Hammer', 'rose'],
  ['tnt', 'TNT', 'lion'],
  ['heal', 'Heal', 'doughnut'],
  ['rocket', 'Rocket', 'rose'],
] as const;

/**
 * Each card gets numbered keys, counted from 1. The first one yields `s1` (hammer sticker), `g1`
 * (rose picture), `t1: 'Hammer'` and `gi1: 1`.
 */
const query = {
  n: CARDS.length,
  ...Object.fromEntries(
    CARDS.flatMap(([sticker, caption, picture], i) => [
      [`s${i + 1}`, `stickers/ollies-stack/${sticker}.png`],
      [`g${i + 1}`, `art/gifts/${picture}.png`],
      [`t${i + 1}`, caption],
      [`gi${i + 1}`, i + 1],
    ]),
  ),
};
const sendBoundGift: WidgetSituation['playEvents'] = async ({ sendEvent, advanceTime }) => {
  await advanceTime(500);
  // Id 2 equals `gi2`, so the gift belongs to the TNT card. Reordering `CARDS` changes which card
  // that is.
  await sendEvent('onTiktokGift', gift({ giftId: 2 }));
};

export const situations: readonly WidgetSituation[] = [
  { name: 'a gift pops its card', query, playEvents: sendBoundGift, screenshotTimesMs: [80, 200, 400, 900] },
  {
    name: 'as chips on a ticker',
    query: { ...query, look: 'chip', layout: 'ticker' },
    width: 620,
    height: 70,
    playEvents: sendBoundGift,
    screenshotTimesMs: [80, 900],
  },
];

export const thumbnail: ThumbnailOptions = { query, screenshotTimeMs: 1000 };
