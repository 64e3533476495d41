import { PRIZE_COLORS } from '../../../shared/widgets/prizeColors.ts';
import { int, num, params } from './address.ts';
import { stock, t } from '../texts/words.ts';

export interface PrizeEntry {
  text: string;
  weight: number;
  /** The action it fires, or "" */
  action: string;
  /** "" when the streamer chose none: see `prizeColors` */
  color: string;
  /** A picture's address, or "" */
  img: string;
  /** From 0; the settings count from 1 */
  index: number;
}

/** The entries of a prize widget, as Studio's prize editor wrote them into the address. */
export const prizes = ({
  min = 2,
  max = 16,
  n = 6,
  demo = [],
}: { min?: number; max?: number; n?: number; demo?: readonly string[] } = {}): PrizeEntry[] =>
  Array.from({ length: int('n', n, min, max) }, (_, index) => {
    const i = index + 1;
    const typed = params.get(`t${i}`);
    return {
      text: typed === null ? demo[index] || t('prize.n', { n: i }) : stock(typed),
      weight: num(`w${i}`, 1, 0, 1000),
      action: params.get(`a${i}`) ?? '',
      color: params.get(`c${i}`) ?? '',
      img: params.get(`i${i}`) ?? '',
      index,
    };
  });

/** Gives each entry its own colour or one from the deck, so that no two neighbours on the ring share one. */
export const prizeColors = (chosen: readonly string[]): string[] => {
  const settled: string[] = [];
  for (const [i, own] of chosen.entries()) {
    const taken = [settled[i - 1], i > 0 && i === chosen.length - 1 ? settled[0] : undefined];
    const free = PRIZE_COLORS.map((_, k) => PRIZE_COLORS[(i + k) % PRIZE_COLORS.length]).find(
      (color) => !taken.includes(color),
    );
    settled.push(own || free || PRIZE_COLORS[0]);
  }
  return settled;
};

/**
 * How rare each prize is, from 0 for the commonest to 5: half the commonest weight is one step, a quarter two. What the
 * streamer calls rare decides nothing, so that a celebration never promises more than the odds.
 */
export const raritySteps = (weights: readonly number[]): number[] => {
  const most = Math.max(0, ...weights);
  return weights.map((weight) =>
    most > 0 ? Math.min(5, Math.max(0, Math.round(-Math.log2(Math.max(weight, 0.0001) / most)))) : 0,
  );
};
