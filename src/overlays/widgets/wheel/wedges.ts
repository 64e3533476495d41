import { type PrizeEntry, prizeColors, prizes, t } from '../../kit/kit.ts';

/** The names that Studio's prize editor fills a new wheel with: an unnamed wedge reads alike there and on stream. */
const STOCK = [
  'prize.x2gift',
  'prize.shoutout',
  'prize.nothing',
  'prize.freeSkip',
  'prize.doubleDamage',
  'prize.pickSong',
] as const;

/** The prizes in the order of their wedges, clockwise, each with a color of its own. */
export const readWedges = (): PrizeEntry[] => {
  const entries = prizes({ n: STOCK.length, demo: STOCK.map((key) => t(key)) });
  const colors = prizeColors(entries.map((entry) => entry.color));
  return entries.map((entry, i) => ({ ...entry, color: colors[i] ?? entry.color }));
};
