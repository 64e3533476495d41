import type { GiftEvent } from '../../../shared/records/live.ts';
import { type RandomSource, giftIs } from '../../kit/kit.ts';

export interface Board {
  /** Every tile has been claimed */
  isFull(): boolean;
  /** Who has claimed a tile; none while it is free. A claim without a handle is "" */
  by(tile: number): string | undefined;
  /** The first free tile that wants this gift, or -1 */
  find(gift: GiftEvent): number;
  claim(tile: number, who: string): void;
  clear(): void;
  tell(): readonly Claim[];
  /** Claims from another page's board, as far as their tiles still want the same gift */
  goOn(claims: readonly Claim[]): void;
}

export interface Claim {
  tile: number;
  gift: number;
  who: string;
}

/** Tiles by their numbers, which don't change when they change places: every surface claims the same one. */
export const bingoBoard = (gifts: readonly number[]): Board => {
  let claimed = new Map<number, string>();
  return {
    isFull: () => claimed.size === gifts.length,
    by: (tile) => claimed.get(tile),
    find: (gift) => gifts.findIndex((wanted, tile) => !claimed.has(tile) && giftIs(gift, wanted)),
    claim: (tile, who) => void claimed.set(tile, who),
    clear() {
      claimed = new Map();
    },
    tell: () => [...claimed].map(([tile, who]) => ({ tile, who, gift: gifts[tile] ?? 0 })),
    goOn(claims) {
      for (const { tile, gift, who } of claims) if (gifts[tile] === gift) claimed.set(tile, who);
    },
  };
};

/** The same entries in another order, each order as likely as the next. */
export const shuffled = <T>(list: readonly T[], chance: RandomSource): T[] => {
  const mixed = [...list];
  for (let last = mixed.length - 1; last > 0; last--) {
    const other = Math.floor(chance() * (last + 1));
    [mixed[last], mixed[other]] = [mixed[other] as T, mixed[last] as T];
  }
  return mixed;
};
