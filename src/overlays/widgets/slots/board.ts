import { SLOT_SYMBOLS } from '../../../shared/widgets/prizeColors.ts';
import { type PrizeEntry, getRarityLevels } from '../../kit/kit.ts';

export interface SlotPrize extends PrizeEntry {
  /** The name of the symbol that the reels show if the prize has no picture of its own. */
  symbol: string;
  /** How rare the prize is, from 0 to 5. */
  step: number;
}

export interface SlotBoard {
  prizes: readonly SlotPrize[];
  weights: readonly number[];
  /** The index of the jackpot, which is the rarest prize; -1 if no single prize is the rarest. */
  jackpotIndex: number;
  /** The index of the prize that the machine shows before the first spin. It can always be won. */
  emblemIndex: number;
  /** The prizes that can be won, in the order of the board. */
  winnablePrizes: readonly SlotPrize[];
}

export const getSymbolUrl = (symbol: string): string => `art/slots/${symbol}.png`;

/** Adds what the machine needs to the prizes. `symbols`: those that the streamer has chosen; "" for none. */
export const createSlotBoard = (entries: readonly PrizeEntry[], symbols: readonly string[]): SlotBoard => {
  const weights = entries.map((entry) => entry.weight);
  const rarities = getRarityLevels(weights);
  const prizes = entries.map((entry, i) => ({
    ...entry,
    symbol:
      SLOT_SYMBOLS.find((symbol) => symbol === symbols[i]) ??
      SLOT_SYMBOLS[i % SLOT_SYMBOLS.length] ??
      SLOT_SYMBOLS[0],
    step: rarities[i] ?? 0,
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
    emblemIndex: jackpotIndex < 0 ? (luckyPrize?.index ?? 0) : jackpotIndex,
    winnablePrizes,
  };
};
