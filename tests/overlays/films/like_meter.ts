import type { Scene } from '../filmWidget.ts';
import type { Thumb } from '../photographWidget.ts';

const like = (count: number, totalLikeCount: number) => ({ sender: 'mia', count, totalLikeCount });

export const scenes: readonly Scene[] = [
  {
    name: 'likes meet the goal of a page that opened late',
    query: { wg: 'ollies-stack', act: 'tnt' },
    async play({ say, pass }) {
      await say('onTiktokLike', like(15, 25_340));
      await pass(1000);
      await say('onTiktokLike', like(30, 25_700));
      await pass(700);
      await say('onTiktokLike', like(35, 26_040));
    },
    moments: [60, 200, 400, 700, 1200, 1700, 2600],
  },
  {
    name: 'a static goal that was met before',
    query: { mode: 'static' },
    play: ({ say }) => say('onTiktokLike', like(15, 1500)),
    moments: [60, 400, 3000],
    backdrop: '#fff',
  },
];

export const thumb: Thumb = {
  play: async ({ say, pass }) => {
    await say('onTiktokLike', like(640, 640));
    await pass(3000);
  },
  moment: 1500,
};
