import { clearOnAccountChange } from '../../data/account/clearOnAccountChange.ts';
import type { GiftBox } from '../../data/account/giftBoxes.ts';
import { createStore, useStore } from '../../data/createStore.ts';

const shown = createStore<GiftBox | null>(null);
clearOnAccountChange(() => shown.set(null));

/** The gift box that the streamer has before them. */
export const useShownGift = () => useStore(shown);
export const showGift = (box: GiftBox | null) => shown.set(box);
