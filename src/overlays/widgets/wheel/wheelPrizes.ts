import { WHEEL_PRIZES } from '../../../shared/widgets/wheel.ts';
import { type PrizeEntry, assignPrizeColors, prizes, t } from '../../kit/kit.ts';

/** Reads the prizes from the settings, in the order of their wedges. Prizes without a color get one. */
export const readWheelPrizes = (): PrizeEntry[] => {
  const entries = prizes({ n: WHEEL_PRIZES.length, demo: WHEEL_PRIZES.map((key) => t(key)) });
  const colors = assignPrizeColors(entries.map((entry) => entry.color));
  return entries.map((entry, i) => ({ ...entry, color: colors[i] ?? entry.color }));
};
