import { openInBrowser } from '../data/account/webService.ts';
import { openPlayground } from './launchGame.ts';
import { goToPage, openGamePage, PAGE_IDS, type PageId } from './navigation.ts';
import { openStudio } from './openStudio.ts';
import { getAvailablePages } from './useAvailablePages.ts';

/**
 * What a `page:` link may contain besides the id of a page: an old name, such as "store", or the name of a
 * tab, such as "streak". Some ids are here, too, because their links open a certain tab. Each entry has the
 * page that must be available, and a function that opens the link.
 */
const PAGE_LINKS: ReadonlyMap<string, readonly [PageId, () => void]> = new Map([
  ['games', ['home', () => goToPage('home')]],
  ['store', ['home', () => goToPage('home')]],
  ['progress', ['progress', () => goToPage('progress', { tab: 'streak' })]],
  ['streak', ['progress', () => goToPage('progress', { tab: 'streak' })]],
  ['league', ['progress', () => goToPage('progress', { tab: 'league' })]],
  ['community', ['community', () => goToPage('community', { tab: 'chat' })]],
]);

/** Returns a function that opens the link. Null if the link is invalid or its page isn't available. */
function getLinkHandler(link: string): (() => void) | null {
  const text = link.trim();
  if (/^https:\/\//i.test(text)) return () => openInBrowser(text);
  const [, kind, name = ''] = /^(page|game):(.*)$/.exec(text) ?? [];
  if (kind === 'page') {
    if (name === 'studio') return () => openStudio();
    const id = PAGE_IDS.find((pageId) => pageId === name);
    const [page, openPage] = PAGE_LINKS.get(name) ?? (id ? [id, () => goToPage(id)] : []);
    return page && openPage && getAvailablePages().has(page) ? openPage : null;
  }
  if (kind !== 'game') return null;
  if (name === 'playground') return openPlayground;
  return () => {
    goToPage('home');
    openGamePage(name);
  };
}

/**
 * Opens a link of a notice, a piece of news or a lesson, such as `https://…`, `page:library` or
 * `game:kite-loop`. Ignores other links.
 */
export const openActionLink = (link: string) => getLinkHandler(link)?.();

/** Show a button for a link only if this is true. */
export const canOpenActionLink = (link: string) => getLinkHandler(link) !== null;
