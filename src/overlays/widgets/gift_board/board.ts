import type { GiftEvent } from '../../../shared/records/live.ts';
import { type RandomGenerator, giftIs } from '../../kit/kit.ts';

export interface BingoBoard {
  /** Whether all tiles have been claimed. */
  isFull(): boolean;
  /**
   * Returns the handle of the viewer who has claimed the tile: "" if the viewer has no handle, and undefined
   * if the tile is free.
   */
  getClaimer(tileIndex: number): string | undefined;
  /** Returns the first free tile for this gift, or -1. */
  findFreeTile(gift: GiftEvent): number;
  claim(tileIndex: number, who: string): void;
  clear(): void;
  save(): readonly Claim[];
  /**
   * Restores the claims of the page that this one replaced, except those of tiles that now need another gift.
   */
  restore(claims: readonly Claim[]): void;
}

/** A claimed tile, for the page that replaces this one. */
export interface Claim {
  tile: number;
  gift: number;
  who: string;
}

/**
 * Keeps which tiles have been claimed. A tile has the same number wherever it is on the board, so all copies
 * of the widget claim the same tile.
 */
export const createBingoBoard = (giftIds: readonly number[]): BingoBoard => {
  let claimers = new Map<number, string>();
  return {
    isFull: () => claimers.size === giftIds.length,
    getClaimer: (tileIndex) => claimers.get(tileIndex),
    findFreeTile: (gift) =>
      giftIds.findIndex((giftId, tileIndex) => !claimers.has(tileIndex) && giftIs(gift, giftId)),
    claim: (tileIndex, who) => void claimers.set(tileIndex, who),
    clear() {
      claimers = new Map();
    },
    save: () =>
      [...claimers].map(([tileIndex, who]) => ({ tile: tileIndex, who, gift: giftIds[tileIndex] ?? 0 })),
    restore(claims) {
      for (const { tile: tileIndex, gift, who } of claims)
        if (giftIds[tileIndex] === gift) claimers.set(tileIndex, who);
    },
  };
};

/** Returns the same entries in a random order. */
export const shuffle = <T>(list: readonly T[], random: RandomGenerator): T[] => {
  const shuffledList = [...list];
  for (let lastIndex = shuffledList.length - 1; lastIndex > 0; lastIndex--) {
    const otherIndex = Math.floor(random() * (lastIndex + 1));
    [shuffledList[lastIndex], shuffledList[otherIndex]] = [
      shuffledList[otherIndex] as T,
      shuffledList[lastIndex] as T,
    ];
  }
  return shuffledList;
};
