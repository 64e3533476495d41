import { WHEEL_PRIZES } from '../../../shared/widgets/wheel.ts';
import { type PrizeEntry, prizeColors, prizes, t } from '../../kit/kit.ts';

/** The prizes in the order of their wedges, clockwise, each with a color of its own. */
export const readWedges = (): PrizeEntry[] => {
  const entries = prizes({ n: WHEEL_PRIZES.length, demo: WHEEL_PRIZES.map((key) => t(key)) });
  const colors = prizeColors(entries.map((entry) => entry.color));
  return entries.map((entry, i) => ({ ...entry, color: colors[i] ?? entry.color }));
};
