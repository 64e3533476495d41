import { compact, find, popText, createThrottledSums, t } from '../../kit/kit.ts';
import type { Side } from './teams.ts';

const GAP_MS = 200;

/**
 * Shows the points that a team has just got: above its figure, or below its name if they count in the next
 * round.
 */
export const createGainTexts = (
  colors: readonly [string, string],
  /** Returns the point above a team's figure, in px of the window. */
  getFigureTop: (side: Side) => readonly [x: number, y: number],
  getPlate: (side: Side) => HTMLElement,
) => {
  const root = find('.tug');
  const getFontSize = (height: number): number => Math.max(12, 0.085 * height);

  return {
    gains: createThrottledSums<Side>(GAP_MS, (side, points) => {
      const height = root.clientHeight;
      const [x, y] = getFigureTop(side);
      popText(root, `+${compact(points)}`, {
        x,
        y: y - root.offsetTop,
        size: getFontSize(height),
        rise: 0.16 * height,
        drift: (side === 0 ? -0.04 : 0.04) * height,
        dur: 1050,
        color: colors[side],
        cls: 'gain',
      });
    }),
    nextRoundGains: createThrottledSums<Side>(GAP_MS, (side, points) => {
      const { clientHeight: height, clientWidth: width, offsetTop } = root;
      const text = t('tug_war.nextRound', { n: compact(points) });
      const fontSize = 0.6 * getFontSize(height);
      const halfWidth = 0.32 * fontSize * text.length + 10;
      const plate = getPlate(side).getBoundingClientRect();
      popText(root, text, {
        x: Math.min(width - halfWidth, Math.max(halfWidth, plate.left + plate.width / 2)),
        y: plate.bottom - offsetTop + 0.14 * height,
        size: fontSize,
        rise: 0.06 * height,
        dur: 1400,
        cls: 'gain',
      });
    }),
  };
};
