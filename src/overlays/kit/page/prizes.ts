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
