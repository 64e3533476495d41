import type { ComponentType } from 'react';
import { createStore, useStore } from '../data/createStore.ts';
import { getStoreGames } from '../data/games/gameList.ts';
import type { IconName } from '../icons/Icon.tsx';
import type { TextKey } from '../i18n/index.ts';

/** Every page that a link may name, in the order in which the rail and the top bar show them. */
export const PAGE_IDS = [
  'start',
  'home',
  'library',
  'shop',
  'community',
  'analytics',
  'progress',
  'earnings',
  'learn',
  'downloads',
  'settings',
  'profile',
  'feedback',
] as const;

export type PageId = (typeof PAGE_IDS)[number];

/** What the `page.ts` of a page's folder exports as `page`. */
export interface LauncherPage {
  id: PageId;
  title: TextKey;
  Page: ComponentType;
  /** The picture of its entry in the rail. A page without one is reached from elsewhere. */
  rail?: IconName;
  /** What the rail's entry counts. */
  RailBadge?: ComponentType;
  /** The picture of its round button in the top bar. */
  button?: IconName;
  /** Whether something is under way there, told by a dot on its button. */
  useIsBusy?: () => boolean;
  /** Beside the title, as the page's tabs. */
  TopBar?: ComponentType;
  /** The top bar's search field belongs to this page too. */
  hasSearch?: true;
}

/** The pages that there are, in the order of `PAGE_IDS`; `pages.ts` finds them. */
export const PAGES = new Map<PageId, LauncherPage>();

export type StoreTab = 'discover' | 'browse' | 'community';

export interface Place {
  page: PageId;
  /** The game whose page lies over `page`. */
  openGame: string | null;
  searchText: string;
  storeTab: StoreTab;
  /** The tab that a search has left, to return to when it ends. */
  tabBeforeSearch: StoreTab | null;
  /** The streamer has chosen a tab while searching: it stays when the search ends. */
  isTabChosen: boolean;
}

const START: Place = {
  page: 'start',
  openGame: null,
  searchText: '',
  storeTab: 'discover',
  tabBeforeSearch: null,
  isTabChosen: false,
};

/** The part of the window that scrolls. */
export const contentArea: { current: HTMLElement | null } = { current: null };

const place = createStore<Place>(START);

export const usePlace = (): Place => useStore(place);
export const getPlace = place.get;

export const goToPage = (page: PageId) => place.change({ page, openGame: null });
/** Nothing happens for a game that the store doesn't have. */
export function openGamePage(gameId: string) {
  if (getStoreGames().some(({ id }) => id === gameId)) place.change({ openGame: gameId });
}
export const closeGamePage = () => place.change({ openGame: null });

/** From a game to the page that it was opened from, which stands as it was left; from a page to the first one. */
export const goBack = () => (place.get().openGame ? closeGamePage() : goToPage('start'));

/** A search in the store shows everything that it finds, and leads back when it ends. */
export function setSearchText(searchText: string) {
  place.change({ searchText });
  const { page, storeTab, tabBeforeSearch, isTabChosen } = place.get();
  if (page !== 'home' || (storeTab === 'community' && !tabBeforeSearch)) return;
  if (searchText.trim() === '') {
    place.change({ storeTab: tabBeforeSearch ?? storeTab, tabBeforeSearch: null, isTabChosen: false });
  } else if (!tabBeforeSearch && !isTabChosen) {
    place.change({ storeTab: 'browse', tabBeforeSearch: storeTab });
  }
}

export const selectStoreTab = (storeTab: StoreTab) =>
  place.change({
    storeTab,
    tabBeforeSearch: null,
    isTabChosen: place.get().isTabChosen || place.get().searchText.trim() !== '',
  });

/** Opens the page anew from its top. */
export const scrollToTop = () => contentArea.current?.scrollTo({ top: 0 });

/** The next account begins where everybody does. */
export const forgetPlace = () => place.set(START);
