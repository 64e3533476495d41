import type { ComponentType } from 'react';
import { createStore, useStore } from '../data/createStore.ts';
import { getStoreGames } from '../data/games/gameList.ts';
import type { IconName } from '../icons/Icon.tsx';
import type { TextKey } from '../i18n/index.ts';
import { type Conditional, usePresent } from './usePresent.ts';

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

/** The tabs of the pages that have some. What a page opens with stands in `START`. */
export interface Tabs {
  home: 'discover' | 'browse' | 'community';
  community: 'chat' | 'moderation';
  analytics: 'overview' | 'earnings' | 'coach';
  progress: 'streak' | 'league';
}

export interface PageTab<Id extends string = string> extends Conditional {
  id: Id;
  title: TextKey;
  /** Stands behind the title, unless it is 0. */
  useCount?: () => number;
}

interface AnyPage extends Conditional {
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
  /** The top bar's search field belongs to this page too. */
  hasSearch?: true;
  /** It fills the window, and scrolls in its parts. */
  isWhole?: true;
}

/** What the `page.ts` of a page's folder exports as `page`. */
export type LauncherPage = {
  [Id in PageId]: AnyPage & {
    id: Id;
    /** Beside the title. The page asks `useTab` which of them is open. */
    tabs?: Id extends keyof Tabs ? readonly PageTab<Tabs[Id]>[] : never;
  };
}[PageId];

/** The pages that are built, in the order of `PAGE_IDS`; `pages.ts` finds them. Which are there now: `usePages`. */
export const PAGES = new Map<PageId, LauncherPage>();

/** What somebody is led to a page for. The page hears of it once, by `useErrand` or `useSection`. */
export interface Errand {
  /** To the lessons: opens one, by its id. */
  lesson?: string;
  /** To the community: begins one. */
  write?: 'idea' | 'ticket';
  /** To the part of the page that bears this name. */
  section?: 'language' | 'assistants' | 'verify-handle';
}

export interface Place {
  page: PageId;
  tabs: Tabs;
  errand: Errand | null;
  /** The game whose page lies over `page`. */
  openGame: string | null;
  searchText: string;
  /** The store's tab that a search has left, to return to when it ends. */
  tabBeforeSearch: Tabs['home'] | null;
  /** The streamer has chosen a tab while searching: it stays when the search ends. */
  isTabChosen: boolean;
}

const START: Place = {
  page: 'start',
  tabs: { home: 'discover', community: 'chat', analytics: 'overview', progress: 'streak' },
  errand: null,
  openGame: null,
  searchText: '',
  tabBeforeSearch: null,
  isTabChosen: false,
};

/** The part of the window that scrolls. */
export const contentArea: { current: HTMLElement | null } = { current: null };

const place = createStore<Place>(START);

export const usePlace = (): Place => useStore(place);
export const getPlace = place.get;
/** Whether the page on screen does. What lies over its foot makes it lower. */
export const fillsWindow = ({ page, openGame }: Place) => !openGame && PAGES.get(page)?.isWhole === true;
export const endErrand = () => place.change({ errand: null });

type PlaceIn<Page extends PageId> = Errand & { tab?: Page extends keyof Tabs ? Tabs[Page] : never };

/** `goToPage('library')`, or to a place in it: `goToPage('progress', { tab: 'league' })`. */
export function goToPage<Page extends PageId>(page: Page, { tab, ...errand }: PlaceIn<Page> = {}) {
  place.change({ page, openGame: null, errand });
  if (tab) chooseTab(page, tab);
  // What was typed on another page is looked for here too.
  else setSearchText(place.get().searchText);
}

/** For the top bar; everybody else goes by `goToPage`. */
export function chooseTab(page: PageId, tab: string) {
  const { tabs, searchText, isTabChosen } = place.get();
  place.change({ tabs: { ...tabs, [page]: tab } });
  if (page === 'home') {
    place.change({ tabBeforeSearch: null, isTabChosen: isTabChosen || searchText.trim() !== '' });
  }
}

/** The tab that each page was left on; none for a page without tabs. */
export const useTabs = (): Partial<Record<PageId, string>> => useStore(place, ({ tabs }) => tabs);

const NO_TABS: readonly PageTab[] = [];

/** The open tab of a page. One that is gone gives way to the first. */
export function useTab<Page extends keyof Tabs>(page: Page): Tabs[Page] {
  const chosen = useStore(place, ({ tabs }) => tabs[page]);
  const there: readonly PageTab[] = usePresent(PAGES.get(page)?.tabs ?? NO_TABS);
  return there.some(({ id }) => id === chosen) ? chosen : START.tabs[page];
}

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
  const { page, tabs, tabBeforeSearch, isTabChosen } = place.get();
  const { home } = tabs;
  if (page !== 'home' || (home === 'community' && !tabBeforeSearch)) return;
  if (searchText.trim() === '') {
    place.change({
      tabs: { ...tabs, home: tabBeforeSearch ?? home },
      tabBeforeSearch: null,
      isTabChosen: false,
    });
  } else if (!tabBeforeSearch && !isTabChosen) {
    place.change({ tabs: { ...tabs, home: 'browse' }, tabBeforeSearch: home });
  }
}

/** The next account begins where everybody does. */
export const forgetPlace = () => place.set(START);
