import { createStore, useStore } from '../../data/createStore.ts';

const isOpen = createStore(false);

export const useIsPaletteOpen = () => useStore(isOpen);
export const openPalette = () => isOpen.set(true);
export const closePalette = () => isOpen.set(false);
