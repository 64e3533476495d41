import { createStore, useStore } from '../../../data/createStore.ts';

/** Elements are named by their id: their places in the list change under an open dialog. */
interface Selection {
  /** Framed on the canvas, and moved by the arrow keys. */
  element: string | null;
  /** Whose settings lie open. */
  settings: string | null;
  /** Whose place on the canvas, or row in the list, lies under the pointer. */
  pointed: string | null;
}

const selection = createStore<Selection>({ element: null, settings: null, pointed: null });

export function useSelection(): Selection;
export function useSelection<Part>(select: (selection: Selection) => Part): Part;
export function useSelection<Part>(select?: (selection: Selection) => Part) {
  return useStore(selection, (now) => (select ? select(now) : now));
}
export const getSelection = selection.get;

export const selectElement = (element: string | null) => selection.change({ element });
export const pointAt = (pointed: string | null) => selection.change({ pointed });
export const openSettings = (id: string) => selection.change({ element: id, settings: id });
export const closeSettings = () => selection.change({ settings: null });

/** Another scene, or an element that is gone. */
export const clearSelection = () => selection.change({ element: null, settings: null });
