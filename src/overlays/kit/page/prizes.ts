import { int, num, params } from './query.ts';
import { stock as translateDefaultName, t } from '../texts/translator.ts';

export interface PrizeEntry {
  text: string;
  /** The higher, the more likely: a prize with the weight 2 comes twice as often as one with the weight 1. */
  weight: number;
  /** The id of the game's action that this prize runs; "" for none. */
  action: string;
  /** "" if the streamer has chosen no color. Use `assignPrizeColors` to fill the gaps. */
  color: string;
  /** The URL of a picture; "" for none. */
  img: string;
  /**
   * The position in the list, from 0. The settings are numbered from 1: `t1` is the text of the first prize.
   */
  index: number;
}

/**
 * Reads the prizes of a wheel or a case from the page's URL, where Studio's prize editor has written them.
 * `n` is the default number of prizes, between `min` and `max`. `demo` has the default texts.
 */
export const prizes = ({
  min: minCount = 2,
  max: maxCount = 16,
  n: defaultCount = 6,
  demo: defaultTexts = [],
}: { min?: number; max?: number; n?: number; demo?: readonly string[] } = {}): PrizeEntry[] =>
  Array.from({ length: int('n', defaultCount, minCount, maxCount) }, (_, index) => {
    const prizeNumber = index + 1;
    const typedText = params.get(`t${prizeNumber}`);
    return {
      text:
        typedText === null
          ? defaultTexts[index] || t('prize.n', { n: prizeNumber })
          : translateDefaultName(typedText),
      weight: num(`w${prizeNumber}`, 1, 0, 1000),
      action: params.get(`a${prizeNumber}`) ?? '',
      color: params.get(`c${prizeNumber}`) ?? '',
      img: params.get(`i${prizeNumber}`) ?? '',
      index,
    };
  });
