import { openInBrowser } from '../data/account/webService.ts';
import { openPlayground } from './launchGame.ts';
import { goToPage, openGamePage, PAGE_IDS, type PageId } from './navigation.ts';
import { openStudio } from './openStudio.ts';
import { getAvailablePages } from './useAvailablePages.ts';

/**
 * Names in `page:` links that aren't the id of a page, or that open one of its tabs. Each has the page that
 * must be available, and a function that opens the link.
 */
const PLACES: ReadonlyMap<string, readonly [PageId, () => void]> = new Map([
  ['games', ['home', () => goToPage('home')]],
  ['store', ['home', () => goToPage('home')]],
  ['progress', ['progress', () => goToPage('progress', { tab: 'streak' })]],
  ['streak', ['progress', () => goToPage('progress', { tab: 'streak' })]],
  ['league', ['progress', () => goToPage('progress', { tab: 'league' })]],
  ['community', ['community', () => goToPage('community', { tab: 'chat' })]],
]);

/** Returns a function that opens the link. Null if the link is invalid or its page isn't available. */
function readLink(link: string): (() => void) | null {
  const text = link.trim();
  if (/^https:\/\//i.test(text)) return () => openInBrowser(text);
  const [, kind, name = ''] = /^(page|game):(.*)$/.exec(text) ?? [];
  if (kind === 'page') {
    if (name === 'studio') return () => openStudio();
    const id = PAGE_IDS.find((known) => known === name);
    const [page, go] = PLACES.get(name) ?? (id ? [id, () => goToPage(id)] : []);
    return page && go && getAvailablePages().has(page) ? go : null;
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
export const openActionLink = (link: string) => readLink(link)?.();

/** Show a button for a link only if this is true. */
export const canOpenActionLink = (link: string) => readLink(link) !== null;
