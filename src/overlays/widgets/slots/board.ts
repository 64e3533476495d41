import { SLOT_SYMBOLS } from '../../../shared/widgets/prizeColors.ts';
import { type PrizeEntry, raritySteps } from '../../kit/kit.ts';

export interface SlotPrize extends PrizeEntry {
  /** Its picture on the reels, unless it has one of its own */
  symbol: string;
  /** How rare it is, 0 to 5 */
  step: number;
}

export interface Board {
  prizes: readonly SlotPrize[];
  weights: readonly number[];
  /** The one rarest prize; -1 on a board without */
  jackpot: number;
  /** What the machine advertises: never a prize that nobody can win */
  emblem: number;
  /** In the order of the board */
  winnable: readonly SlotPrize[];
}

export const symbolArt = (symbol: string): string => `art/slots/${symbol}.png`;

/** `symbols` are the streamer's, "" where none is chosen. */
export const boardOf = (entries: readonly PrizeEntry[], symbols: readonly string[]): Board => {
  const weights = entries.map((entry) => entry.weight);
  const steps = raritySteps(weights);
  const prizes = entries.map((entry, i) => ({
    ...entry,
    symbol:
      SLOT_SYMBOLS.find((symbol) => symbol === symbols[i]) ??
      SLOT_SYMBOLS[i % SLOT_SYMBOLS.length] ??
      SLOT_SYMBOLS[0],
    step: steps[i] ?? 0,
  }));
  const weighted = prizes.filter((prize) => prize.weight > 0);
  const winnable = weighted.length > 0 ? weighted : prizes;

  const least = Math.min(...weighted.map((prize) => prize.weight));
  const rarest = weighted.filter((prize) => prize.weight === least);
  const jackpot = rarest.length === 1 && rarest[0] && rarest[0].step > 0 ? rarest[0].index : -1;
  const lucky = winnable.find((prize) => prize.symbol === 'seven' && !prize.img) ?? winnable[0];
  return { prizes, weights, jackpot, emblem: jackpot < 0 ? (lucky?.index ?? 0) : jackpot, winnable };
};
