import type { Scene } from '../filmWidget.ts';
import { gift, streak } from '../gifts.ts';
import type { WidgetPage } from '../openOverlays.ts';
import type { Thumb } from '../photographWidget.ts';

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

const pictures = Object.fromEntries(
  GIFTS.flatMap(([name, file], i) => [
    [`t${i + 1}`, name],
    [`i${i + 1}`, `art/${file}.png`],
  ]),
);
const stickers = Object.fromEntries(
  ['hammer', 'rocket', 'meteor', 'nuke', 'heal'].map((name, i) => [
    `s${2 * i + 1}`,
    `stickers/ollies-stack/${name}.png`,
  ]),
);

const claimAll =
  (tiles: readonly number[]) =>
  ({ page }: WidgetPage) =>
    page.evaluate((claimed) => {
      (window as unknown as { __zlBoardDemo: (tiles: readonly number[]) => void }).__zlBoardDemo(claimed);
    }, tiles);

export const scenes: readonly Scene[] = [
  {
    name: 'a streak claims tile after tile, until the board is full',
    query: {
      ...pictures,
      cols: 2,
      rows: 2,
      g1: 5655,
      g2: 5655,
      g3: 5655,
      g4: 5269,
      wg: 'ollies-stack',
      ba: 'tnt',
    },
    async play({ say, pass }) {
      for (const event of streak(3, { sender: 'mia' })) await say('onTiktokGift', event);
      await pass(600);
      await say('onTiktokGift', gift({ giftId: 5269, sender: 'the_best_viewer_of_them_all_30' }));
    },
    moments: [60, 160, 300, 700, 1500, 4400, 4700, 5600],
  },
  { name: 'a few claims', query: pictures, play: claimAll([0, 4, 5]), moments: [100, 400, 900] },
  {
    name: 'five by five, without pictures, in any script',
    query: {
      cols: 5,
      rows: 5,
      t1: '<b>فريق الأزرق</b>',
      t2: '🌸🌸🌸🌸🌸',
      t3: 'Donaudampfschifffahrtsgesellschaft',
      title: 'Wer macht die Karte voll? Alle zusammen!',
    },
    play: claimAll([0, 7, 24]),
    moments: [900],
  },
  { name: 'tall', width: 200, height: 900, query: pictures, play: claimAll([3]), moments: [900] },
];

export const thumb: Thumb = { query: { ...pictures, ...stickers }, play: claimAll([0, 4, 6]), moment: 2500 };
