import { clearOnAccountChange } from '../../data/account/clearOnAccountChange.ts';
import type { GiftBox } from '../../data/account/giftBoxes.ts';
import { createStore, useStore } from '../../data/createStore.ts';

const shownGiftBox = createStore<GiftBox | null>(null);
clearOnAccountChange(() => shownGiftBox.set(null));

/** The gift box that the dialog shows. Null while the dialog is closed. */
export const useShownGiftBox = () => useStore(shownGiftBox);
export const setShownGiftBox = (box: GiftBox | null) => shownGiftBox.set(box);
