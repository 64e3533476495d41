import { compact, find, popText, createAmountBatches, t } from '../../kit/kit.ts';
import type { Side } from './teams.ts';

const GAP_MS = 200;

/** What each side has just got: over its figure, or below its name when that waits for the next round. */
export const scorePops = (
  colors: readonly [string, string],
  /** In window px: above a side's figure, and its name's plate */
  over: (side: Side) => readonly [x: number, y: number],
  plateOf: (side: Side) => HTMLElement,
) => {
  const root = find('.tug');
  const sizeIn = (height: number): number => Math.max(12, 0.085 * height);

  return {
    gains: createAmountBatches<Side>(GAP_MS, (side, points) => {
      const height = root.clientHeight;
      const [x, y] = over(side);
      popText(root, `+${compact(points)}`, {
        x,
        y: y - root.offsetTop,
        size: sizeIn(height),
        rise: 0.16 * height,
        drift: (side === 0 ? -0.04 : 0.04) * height,
        dur: 1050,
        color: colors[side],
        cls: 'gain',
      });
    }),
    waiting: createAmountBatches<Side>(GAP_MS, (side, points) => {
      const { clientHeight: height, clientWidth: width, offsetTop } = root;
      const words = t('tug_war.nextRound', { n: compact(points) });
      const size = 0.6 * sizeIn(height);
      const half = 0.32 * size * words.length + 10;
      const plate = plateOf(side).getBoundingClientRect();
      popText(root, words, {
        x: Math.min(width - half, Math.max(half, plate.left + plate.width / 2)),
        y: plate.bottom - offsetTop + 0.14 * height,
        size,
        rise: 0.06 * height,
        dur: 1400,
        cls: 'gain',
      });
    }),
  };
};
