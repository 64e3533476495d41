import { useState } from 'react';
import { placeRoomItem, type RoomSlot } from '../../data/account/room.ts';
import { buyItem, loadWallet, type ShopItem } from '../../data/account/wallet.ts';
import type { TextKey } from '../../i18n/index.ts';

/** A second press this soon, in ms, belongs to the first: a double click asks, it doesn't buy. */
const DOUBLE_MS = 500;

interface Furnishing {
  slot: RoomSlot;
  /** What would be bought by pressing it again, and when it was last pressed. */
  asked: { id: string; at: number } | null;
  isBusy: boolean;
  error: TextKey | null;
}

/** What the room's editor is about to change. One thing at a time. */
export function useFurnishing() {
  const [state, setState] = useState<Furnishing>({ slot: 'desk', asked: null, isBusy: false, error: null });
  const change = (part: Partial<Furnishing>) => setState((now) => ({ ...now, ...part }));
  const { slot, asked, isBusy } = state;

  async function choose(item: ShopItem | null, isOwned: boolean) {
    if (isBusy) return;
    const at = performance.now();
    if (item && !isOwned && (asked?.id !== item.id || at - asked.at < DOUBLE_MS)) {
      return change({ asked: { id: item.id, at }, error: null });
    }
    change({ isBusy: true, error: null });
    const error = await furnish(slot, item, isOwned);
    change({ isBusy: false, asked: null, error });
  }

  return {
    ...state,
    chooseSlot: (next: RoomSlot) => change({ slot: next, asked: null, error: null }),
    /** Null empties the place. */
    choose: (item: ShopItem | null, isOwned: boolean) => void choose(item, isOwned),
  };
}

/** Answers what went wrong. */
async function furnish(slot: RoomSlot, item: ShopItem | null, isOwned: boolean): Promise<TextKey | null> {
  if (item && !isOwned) {
    const bought = await buyItem(item);
    if (!bought.ok) {
      // It may have been bought elsewhere, or cost something else by now.
      void loadWallet(true);
      return bought.code === 'funds' ? 'room.editor.errFunds' : 'room.editor.errGeneric';
    }
  }
  const placed = await placeRoomItem(slot, item?.id ?? null);
  return placed.ok ? null : 'room.editor.errGeneric';
}
