import type { Scene } from '../filmWidget.ts';
import { gift } from '../gifts.ts';
import type { WidgetPage } from '../openOverlays.ts';
import type { Thumb } from '../photographWidget.ts';

const evening = async ({ say, pass }: WidgetPage): Promise<void> => {
  await say('onTiktokViewers', { viewers: 1284 });
  await say('onTiktokLike', { sender: 'mia', count: 48_200, totalLikeCount: 0 });
  await say('onTiktokGift', gift({ coins: 11, count: 326 }));
  await pass(3000);
};

const rush = async (widget: WidgetPage): Promise<void> => {
  await evening(widget);
  await widget.say('onTiktokViewers', { viewers: 1279 });
  await widget.say('onTiktokLike', { sender: 'lou', count: 15, totalLikeCount: 0 });
  await widget.say('onTiktokGift', gift({ coins: 500, count: 2 }));
};
const moments = [40, 140, 260, 500, 900, 2000];

export const scenes: readonly Scene[] = [
  { name: 'everything at once', query: { show: 'viewers,likes,gifts,diamonds' }, play: rush, moments },
  {
    name: 'in a column',
    query: { layout: 'column', size: 34 },
    width: 340,
    height: 240,
    play: rush,
    moments,
  },
];

export const thumb: Thumb = { query: { size: 38 }, play: evening, moment: 500 };
