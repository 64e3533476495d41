import { SLOT_SYMBOLS } from '../../../shared/widgets/prizeColors.ts';
import { type PrizeEntry, getRarityLevels } from '../../kit/kit.ts';

/** From 0 for the most common prizes to 5 for the rarest. */
export type RarityLevel = number;

export interface SlotPrize extends PrizeEntry {
  /** The name of the symbol that the reels show if the prize has no picture of its own. */
  symbol: string;
  step: RarityLevel;
}

export interface SlotPrizeTable {
  prizes: readonly SlotPrize[];
  weights: readonly number[];
  /** The index of the jackpot, which is the rarest prize; -1 if no single prize is the rarest. */
  jackpotIndex: number;
  /**
   * The index of the prize that the reels show before the first spin, and the sign if it has no title. This
   * prize can always be won.
   */
  featuredPrizeIndex: number;
  /** The prizes that can be won, in the order of `prizes`. */
  winnablePrizes: readonly SlotPrize[];
}

export const getSymbolUrl = (symbol: string): string => `art/slots/${symbol}.png`;

/** Adds what the machine needs to the prizes. `symbols`: those that the streamer has chosen; "" for none. */
export const createSlotPrizeTable = (
  entries: readonly PrizeEntry[],
  symbols: readonly string[],
): SlotPrizeTable => {
  const weights = entries.map((entry) => entry.weight);
  const rarityLevels = getRarityLevels(weights);
  const prizes = entries.map((entry, i) => ({
    ...entry,
    symbol:
      SLOT_SYMBOLS.find((symbol) => symbol === symbols[i]) ??
      SLOT_SYMBOLS[i % SLOT_SYMBOLS.length] ??
      SLOT_SYMBOLS[0],
    step: rarityLevels[i] ?? 0,
  }));
  const prizesWithWeight = prizes.filter((prize) => prize.weight > 0);
  const winnablePrizes = prizesWithWeight.length > 0 ? prizesWithWeight : prizes;

  const lowestWeight = Math.min(...prizesWithWeight.map((prize) => prize.weight));
  const rarestPrizes = prizesWithWeight.filter((prize) => prize.weight === lowestWeight);
  const jackpotIndex =
    rarestPrizes.length === 1 && rarestPrizes[0] && rarestPrizes[0].step > 0 ? rarestPrizes[0].index : -1;
  const luckyPrize =
    winnablePrizes.find((prize) => prize.symbol === 'seven' && !prize.img) ?? winnablePrizes[0];
  return {
    prizes,
    weights,
    jackpotIndex,
    featuredPrizeIndex: jackpotIndex < 0 ? (luckyPrize?.index ?? 0) : jackpotIndex,
    winnablePrizes,
  };
};
