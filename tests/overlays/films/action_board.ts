import type { Scene } from '../filmWidget.ts';
import { gift } from '../gifts.ts';
import type { Thumb } from '../photographWidget.ts';

const cards = [
  ['hammer', 'Hammer', 'rose'],
  ['tnt', 'TNT', 'lion'],
  ['heal', 'Heal', 'doughnut'],
  ['rocket', 'Rocket', 'rose'],
] as const;

const query = {
  n: cards.length,
  ...Object.fromEntries(
    cards.flatMap(([sticker, caption, picture], i) => [
      [`s${i + 1}`, `stickers/ollies-stack/${sticker}.png`],
      [`g${i + 1}`, `art/gifts/${picture}.png`],
      [`t${i + 1}`, caption],
      [`gi${i + 1}`, i + 1],
    ]),
  ),
};
const pop: Scene['play'] = async ({ say, pass }) => {
  await pass(500);
  await say('onTiktokGift', gift({ giftId: 2 }));
};

export const scenes: readonly Scene[] = [
  { name: 'a gift pops its card', query, play: pop, moments: [80, 200, 400, 900] },
  {
    name: 'as chips on a ticker',
    query: { ...query, look: 'chip', layout: 'ticker' },
    width: 620,
    height: 70,
    play: pop,
    moments: [80, 900],
  },
];

export const thumb: Thumb = { query, moment: 1000 };
