/*
 * Prepares boards of gift tiles for pictures, in two ways. The first situation claims tiles
 * through gift events, as in a live stream; the others, and the thumbnail, call a demo function in
 * the page with the tiles to claim. The two settings objects are built from short lists and spread
 * into or passed as the queries.
 */
import type { WidgetSituation } from '../takeWidgetScreenshots.ts';
import { gift, streak } from '../gifts.ts';
import type { WidgetPage } from '../openWidgetBrowser.ts';
import type { ThumbnailOptions } from '../createThumbnail.ts';

const GIFTS = [
  ['Rose', 'gifts/rose'],
  ['Lion', 'gifts/lion'],
  ['Doughnut', 'gifts/doughnut'],
  ['Heart', 'hearts/red'],
  ['Gem', 'slots/gem'],
  ['Crown', 'slots/crown'],
  ['Heart Me', 'hearts/winged'],
  ['Star', 'slots/star'],
  ['Hot Hot Hot', 'hype/lvl3'],
] as const;

/**
 * The position in GIFTS decides the tile number, so reordering moves pictures. The entry at index
 * 0 becomes t1: 'Rose' and i1: 'art/gifts/rose.png'.
 */
const pictureSettings = Object.fromEntries(
  GIFTS.flatMap(([name, file], i) => [
    [`t${i + 1}`, name],
    [`i${i + 1}`, `art/${file}.png`],
  ]),
);
/**
 * 2 * i + 1 yields odd numbers only: hammer is s1, rocket s3, and heal, at index 4, s9.
 */
const stickerSettings = Object.fromEntries(
  ['hammer', 'rocket', 'meteor', 'nuke', 'heal'].map((name, i) => [
    `s${2 * i + 1}`,
    `stickers/ollies-stack/${name}.png`,
  ]),
);

/**
 * The inner callback runs in the browser and can't see variables of this module, so the tiles
 * travel as an argument of evaluate. They count from 0: on the board of 25, tile 24 is the last.
 */
const claimTiles =
  (tiles: readonly number[]) =>
  ({ page }: WidgetPage) =>
    page.evaluate((claimedTiles) => {
      (window as unknown as { __zlBoardDemo: (tiles: readonly number[]) => void }).__zlBoardDemo(
        claimedTiles,
      );
    }, tiles);

export const situations: readonly WidgetSituation[] = [
  {
    name: 'a streak claims tile after tile, until the board is full',
    query: {
      ...pictureSettings,
      cols: 2,
      rows: 2,
      g1: 5655,
      g2: 5655,
      g3: 5655,
      g4: 5269,
      wg: 'ollies-stack',
      ba: 'tnt',
    },
    async playEvents({ sendEvent, advanceTime }) {
      for (const event of streak(3, { sender: 'mia' })) await sendEvent('onTiktokGift', event);
      await advanceTime(600);
      // This id matches g4 alone, as g1 to g3 share another one.
      await sendEvent('onTiktokGift', gift({ giftId: 5269, sender: 'the_best_viewer_of_them_all_30' }));
    },
    screenshotTimesMs: [60, 160, 300, 700, 1500, 4400, 4700, 5600],
  },
  {
    name: 'three claimed tiles',
    query: pictureSettings,
    playEvents: claimTiles([0, 4, 5]),
    screenshotTimesMs: [100, 400, 900],
  },
  {
    name: '25 tiles without pictures, with texts in several scripts',
    query: {
      cols: 5,
      rows: 5,
      t1: '<b>فريق الأزرق</b>',
      t2: '🌸🌸🌸🌸🌸',
      t3: 'Donaudampfschifffahrtsgesellschaft',
      title: 'Wer macht die Karte voll? Alle zusammen!',
    },
    playEvents: claimTiles([0, 7, 24]),
    screenshotTimesMs: [900],
  },
  {
    name: 'in a tall frame',
    width: 200,
    height: 900,
    query: pictureSettings,
    playEvents: claimTiles([3]),
    screenshotTimesMs: [900],
  },
];

export const thumbnail: ThumbnailOptions = {
  query: { ...pictureSettings, ...stickerSettings },
  playEvents: claimTiles([0, 4, 6]),
  screenshotTimeMs: 2500,
};
