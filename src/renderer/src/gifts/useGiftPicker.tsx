import { useState, type ReactNode } from 'react';
import type { GiftWithAliases } from '../data/gifts/buildGiftCatalog.ts';
import { GiftPicker } from './GiftPicker.tsx';

/**
 * Returns the gift picker, to be rendered anywhere, and a function that opens it. The picker closes when the
 * streamer selects a gift.
 */
export function useGiftPicker(
  selectedGiftId: number | null | undefined,
  onPick: (gift: GiftWithAliases) => void,
): [picker: ReactNode, open: () => void] {
  const [isPicking, setPicking] = useState(false);
  const picker = isPicking && (
    <GiftPicker
      selectedGiftId={selectedGiftId}
      onClose={() => setPicking(false)}
      onPick={(gift) => {
        setPicking(false);
        onPick(gift);
      }}
    />
  );
  return [picker, () => setPicking(true)];
}
