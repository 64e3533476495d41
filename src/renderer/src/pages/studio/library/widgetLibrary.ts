import type { AssetLibraryEntry } from '../../../../../shared/records/studio.ts';
import { createStore, useStore } from '../../../data/createStore.ts';
import { readStoredText, readStoredIds, writeStoredText } from '../../../data/storedText.ts';
import { addWidgetToScene } from '../scene/addWidgetToScene.ts';
import type { LibraryGroup } from './librarySections.ts';

/** The data type of a library entry that is being dragged. The data is the entry's `assetId`. */
export const ASSET_DRAG_TYPE = 'application/x-zl-asset';

const VIEW_KEY = 'zl-library-view';
const COLLAPSED_SECTIONS_KEY = 'zl-library-collapsed';

interface WidgetLibrary {
  isOpen: boolean;
  /** All widgets that can be added to a scene. Null until they have loaded. */
  entries: readonly AssetLibraryEntry[] | null;
  query: string;
  selectedGroup: LibraryGroup;
  view: 'list' | 'grid';
  /** The ids of the collapsed sections. */
  collapsedSections: ReadonlySet<string>;
  /** The entry under the pointer. `centerY` is the vertical center of its tile, in window coordinates. */
  hoveredEntry: { entry: AssetLibraryEntry; centerY: number } | null;
}

const widgetLibrary = createStore<WidgetLibrary>(
  {
    isOpen: true,
    entries: null,
    query: '',
    selectedGroup: 'all',
    view: readStoredText(VIEW_KEY) === 'grid' ? 'grid' : 'list',
    collapsedSections: new Set(
      readStoredText(COLLAPSED_SECTIONS_KEY) === null
        ? ['other-games']
        : readStoredIds(COLLAPSED_SECTIONS_KEY),
    ),
    hoveredEntry: null,
  },
  () => {
    if (!widgetLibrary.get().entries?.length) void loadLibraryEntries();
    return () => {};
  },
);

export function useWidgetLibrary(): WidgetLibrary;
export function useWidgetLibrary<Part>(select: (library: WidgetLibrary) => Part): Part;
export function useWidgetLibrary<Part>(select?: (library: WidgetLibrary) => Part) {
  return useStore(widgetLibrary, (state) => (select ? select(state) : state));
}

export async function loadLibraryEntries(): Promise<readonly AssetLibraryEntry[]> {
  const reply = await window.desktop?.ipc.invoke('studio:get-asset-library').catch(() => []);
  const entries = Array.isArray(reply) ? reply : [];
  widgetLibrary.change({ entries });
  return entries;
}

/** Returns the entries of the library. Loads them if necessary. */
export async function getLibraryEntries(): Promise<readonly AssetLibraryEntry[]> {
  const { entries } = widgetLibrary.get();
  return entries?.length ? entries : loadLibraryEntries();
}

/**
 * The DOM id of the button that opens the library. When the library closes, the focus returns to this button.
 */
export const LIBRARY_BUTTON_ID = 'open-library';

export function setLibraryOpen(isOpen: boolean) {
  widgetLibrary.change({ isOpen, hoveredEntry: null });
  // An empty list means that the entries couldn't be loaded. Try again.
  if (isOpen && widgetLibrary.get().entries?.length === 0) void loadLibraryEntries();
}

export const setLibraryQuery = (query: string) => widgetLibrary.change({ query });
export const setLibraryGroup = (group: LibraryGroup) => widgetLibrary.change({ selectedGroup: group });
export const setHoveredEntry = (hoveredEntry: WidgetLibrary['hoveredEntry']) =>
  widgetLibrary.change({ hoveredEntry });

export function setLibraryView(view: WidgetLibrary['view']) {
  writeStoredText(VIEW_KEY, view);
  widgetLibrary.change({ view });
}

export function toggleLibrarySection(id: string) {
  const collapsedSections = new Set(widgetLibrary.get().collapsedSections);
  if (!collapsedSections.delete(id)) collapsedSections.add(id);
  writeStoredText(COLLAPSED_SECTIONS_KEY, JSON.stringify([...collapsedSections]));
  widgetLibrary.change({ collapsedSections });
}

/** Adds a widget from the library to the open scene. */
export const addAsset = (libraryEntry: AssetLibraryEntry) => void addWidgetToScene(libraryEntry);

/**
 * Adds a widget that was dropped on the canvas. `canvasPosition` is the position of the pointer, in canvas
 * pixels.
 */
export function dropAsset(assetId: string, canvasPosition: { x: number; y: number }) {
  const droppedEntry = widgetLibrary.get().entries?.find((candidate) => candidate.assetId === assetId);
  if (droppedEntry) void addWidgetToScene(droppedEntry, canvasPosition);
}
