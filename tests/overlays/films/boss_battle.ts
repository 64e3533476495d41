import type { Scene } from '../filmWidget.ts';
import { confirmFires } from '../confirmFires.ts';
import { crowd } from '../crowd.ts';
import { gift } from '../gifts.ts';
import type { WidgetPage } from '../openOverlays.ts';
import type { Thumb } from '../photographWidget.ts';

const GAME = { wg: 'ollies-stack', ka: 'tnt' };

const strike = async ({ say }: WidgetPage, hits: readonly (readonly [who: string, coins: number])[]) => {
  for (const [sender, coins] of hits) await say('onTiktokGift', gift({ sender, coins }));
};

export const scenes: readonly Scene[] = [
  {
    name: 'arrives, is hit, and is dazed',
    async play(widget) {
      await widget.pass(1200);
      await strike(widget, [
        ['mia', 5],
        ['lou', 30],
      ]);
      await widget.pass(600);
      await strike(widget, [['kim', 700]]);
    },
    moments: [20, 150, 220, 320, 500, 900, 1500],
  },
  {
    name: 'knocked out, and the next one comes',
    query: { ...GAME, hp: 300 },
    async play(widget) {
      await widget.pass(1200);
      await strike(widget, [
        ['mia', 60],
        ['a_handle_of_twenty_four_', 120],
        ['لیلی', 50],
        ['Lou 🦖', 200],
      ]);
      await confirmFires(widget);
    },
    moments: [60, 250, 500, 700, 1000, 1400, 1800, 2500, 3250, 3700, 3950, 4200, 5600],
  },
  {
    name: 'likes fight too, in German',
    query: { likes: 50, hp: 300, lang: 'de', boss: 'robot', color: '#ffd21f' },
    async play({ say, pass }) {
      await pass(1200);
      for (const sender of ['mia', 'lou', ''])
        await say('onTiktokLike', { sender, count: 200, totalLikeCount: 0 });
    },
    moments: [200, 500, 1900, 2600],
    backdrop: '#fff',
  },
  {
    name: 'a narrow frame',
    query: { name: 'Der unbesiegbare Endgegner des Abends', hp: 123_456_789, grow: 300 },
    width: 200,
    height: 900,
    async play(widget) {
      await widget.pass(1200);
      await strike(widget, [['mia', 99_456_789]]);
    },
    moments: [300, 1500],
  },
];

export const thumb: Thumb = {
  async play({ say }) {
    for (const [i, event] of crowd(3).entries())
      await say('onTiktokGift', { ...event, coins: [8, 150, 25][i] ?? 1 });
  },
  moment: 480,
};
