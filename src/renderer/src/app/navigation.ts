import type { ComponentType } from 'react';
import { createStore, useStore } from '../data/createStore.ts';
import { getStoreGames } from '../data/games/gameList.ts';
import type { IconName } from '../icons/Icon.tsx';
import type { TextKey } from '../i18n/index.ts';
import type { PageId } from './pageIds.ts';
import { type ConditionalMenuEntry, useAvailableMenuEntries } from './useAvailableMenuEntries.ts';

export { PAGE_IDS, type PageId } from './pageIds.ts';

/** The ids of the tabs, by page. `INITIAL_STATE` says which tab is selected first. */
export interface PageTabIds {
  home: 'discover' | 'browse' | 'community';
  community: 'chat' | 'moderation';
  analytics: 'overview' | 'earnings' | 'coach';
  progress: 'streak' | 'league';
}

export interface PageTab<Id extends string = string> extends ConditionalMenuEntry {
  id: Id;
  title: TextKey;
  /** A number after the tab's title, such as unread messages. Hidden if 0. */
  useBadgeCount?: () => number;
}

interface CommonPageFields extends ConditionalMenuEntry {
  title: TextKey;
  Page: ComponentType;
  /** The icon of the page's entry in the sidebar. Pages without an icon have no entry. */
  sidebarIcon?: IconName;
  /** Shows a number on the sidebar's entry. */
  SidebarBadge?: ComponentType;
  /** The icon of the page's button in the top bar. Pages without an icon have no button. */
  topBarIcon?: IconName;
  /**
   * Returns whether something is in progress on the page, such as a download. While this is true, the page's
   * button in the top bar shows a dot.
   */
  useHasActivity?: () => boolean;
  /** The top bar shows the search field on this page. */
  hasSearch?: true;
  /** The page is exactly as high as the window, and parts of it scroll instead. */
  isFullHeight?: true;
}

/** The description of a page. The `page.ts` in each page's folder exports one as `page`. */
export type LauncherPage = {
  [Id in PageId]: CommonPageFields & {
    id: Id;
    /** The tabs in the top bar. The page calls `useSelectedTab` to get the selected one. */
    tabs?: Id extends keyof PageTabIds ? readonly PageTab<PageTabIds[Id]>[] : never;
  };
}[PageId];

/**
 * All pages, in the order of `PAGE_IDS`. `registerPages.ts` fills the map. Some pages may not be available at
 * the moment: `useAvailablePages` returns those that are.
 */
export const PAGES = new Map<PageId, LauncherPage>();

/**
 * What a page should do when it is opened, for example show a certain lesson. The page handles it once, by
 * `useHandleRequestedContent` or `useScrollToSectionRef`.
 */
export interface RequestedPageContent {
  /** For the page with the lessons: the id of the lesson to open. */
  lesson?: string;
  /** For the community: opens the form for a new idea or ticket. */
  newEntryForm?: 'idea' | 'ticket';
  /** Scrolls to the part of the page that has this name. */
  section?: 'language' | 'assistants' | 'verify-handle';
}

export interface NavigationState {
  page: PageId;
  tabs: PageTabIds;
  requestedContent: RequestedPageContent | null;
  /** The id of the game whose page covers `page`. */
  openGameId: string | null;
  searchText: string;
  /**
   * The store's tab before a search. A search switches to "browse", and back to this tab when it is cleared.
   */
  tabBeforeSearch: PageTabIds['home'] | null;
  /** The streamer has selected a tab during a search. That tab stays selected when the search is cleared. */
  hasSelectedTabDuringSearch: boolean;
}

const INITIAL_STATE: NavigationState = {
  page: 'start',
  tabs: { home: 'discover', community: 'chat', analytics: 'overview', progress: 'streak' },
  requestedContent: null,
  openGameId: null,
  searchText: '',
  tabBeforeSearch: null,
  hasSelectedTabDuringSearch: false,
};

const navigation = createStore<NavigationState>(INITIAL_STATE);

export const useNavigationState = (): NavigationState => useStore(navigation);
export const getNavigationState = navigation.get;
/**
 * Whether the visible page is exactly as high as the window. Cards in the corner then take their height from
 * the page.
 */
export const isFullHeightPageOpen = ({ page, openGameId }: NavigationState) =>
  !openGameId && PAGES.get(page)?.isFullHeight === true;
export const clearRequestedContent = () => navigation.change({ requestedContent: null });

type PageOpenOptions<Page extends PageId> = RequestedPageContent & {
  tab?: Page extends keyof PageTabIds ? PageTabIds[Page] : never;
};

/**
 * Opens a page, and optionally one of its tabs or a `RequestedPageContent`. Examples: `goToPage('library')`,
 * `goToPage('progress', { tab: 'league' })`.
 */
export function goToPage<Page extends PageId>(
  page: Page,
  { tab, ...requestedContent }: PageOpenOptions<Page> = {},
) {
  navigation.change({ page, openGameId: null, requestedContent });
  if (tab) selectTab(page, tab);
  // The search field keeps its text from page to page, so apply it to this page too.
  else setSearchTextAndSwitchTab(navigation.get().searchText);
}

/** Only the tabs in the top bar call this. All others use `goToPage`. */
export function selectTab(page: PageId, tab: string) {
  const { tabs, searchText, hasSelectedTabDuringSearch } = navigation.get();
  navigation.change({ tabs: { ...tabs, [page]: tab } });
  if (page === 'home') {
    navigation.change({
      tabBeforeSearch: null,
      hasSelectedTabDuringSearch: hasSelectedTabDuringSearch || searchText.trim() !== '',
    });
  }
}

/** The selected tab of each page. Pages without tabs aren't included. */
export const useSelectedTabs = (): Partial<Record<PageId, string>> =>
  useStore(navigation, ({ tabs }) => tabs);

const NO_TABS: readonly PageTab[] = [];

/** Returns the page's selected tab. If that tab isn't available any more, returns the page's first tab. */
export function useSelectedTab<Page extends keyof PageTabIds>(page: Page): PageTabIds[Page] {
  const selectedTab = useStore(navigation, ({ tabs }) => tabs[page]);
  const availableTabs: readonly PageTab[] = useAvailableMenuEntries(PAGES.get(page)?.tabs ?? NO_TABS);
  return availableTabs.some(({ id }) => id === selectedTab) ? selectedTab : INITIAL_STATE.tabs[page];
}

/** Opens the page of a game. Ignores games that the store doesn't have. */
export function openGamePage(gameId: string) {
  if (getStoreGames().some(({ id }) => id === gameId)) navigation.change({ openGameId: gameId });
}
export const closeGamePage = () => navigation.change({ openGameId: null });

/**
 * Closes an open game's page, which reveals the page below. If no game's page is open, goes to the home page.
 */
export const goBack = () => (navigation.get().openGameId ? closeGamePage() : goToPage('start'));

/**
 * Sets the text in the search field. In the store, a search switches to the tab "browse", where all games are
 * listed. Clearing the field returns to the previous tab.
 */
export function setSearchTextAndSwitchTab(searchText: string) {
  navigation.change({ searchText });
  const { page, tabs, tabBeforeSearch, hasSelectedTabDuringSearch } = navigation.get();
  const { home: homeTab } = tabs;
  if (page !== 'home' || (homeTab === 'community' && !tabBeforeSearch)) return;
  if (searchText.trim() === '') {
    navigation.change({
      tabs: { ...tabs, home: tabBeforeSearch ?? homeTab },
      tabBeforeSearch: null,
      hasSelectedTabDuringSearch: false,
    });
  } else if (!tabBeforeSearch && !hasSelectedTabDuringSearch) {
    navigation.change({ tabs: { ...tabs, home: 'browse' }, tabBeforeSearch: homeTab });
  }
}

/** For sign-out: the next streamer starts on the home page. */
export const resetNavigation = () => navigation.set(INITIAL_STATE);
