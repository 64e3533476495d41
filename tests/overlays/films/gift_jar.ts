import { crowd } from '../crowd.ts';
import type { Scene } from '../filmWidget.ts';
import { gift } from '../gifts.ts';
import type { WidgetPage } from '../openOverlays.ts';
import type { Thumb } from '../photographWidget.ts';

const fill =
  (gifts: number) =>
  async ({ say, pass }: WidgetPage): Promise<void> => {
    for (const one of crowd(gifts)) {
      await say('onTiktokGift', one);
      await pass(60);
    }
  };

export const scenes: readonly Scene[] = [
  {
    name: 'the last token of sixty, and after',
    async play(widget) {
      await fill(59)(widget);
      await widget.pass(1500);
      await widget.say('onTiktokGift', gift({ sender: 'لیلی' }));
    },
    moments: [60, 300, 700, 1000, 1250, 1600, 2600, 4000],
  },
  {
    name: 'large tokens, and a combo',
    query: { cap: 14, label: 'FILL IT FOR A BOSS', color: '#ff5a8a' },
    width: 300,
    height: 420,
    async play(widget) {
      await fill(5)(widget);
      await widget.say('onTiktokGift', gift({ sender: '🦄🦄', count: 4 }));
    },
    moments: [60, 300, 600, 2500],
  },
];

export const thumb: Thumb = { play: fill(38), moment: 2500 };
