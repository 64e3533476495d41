import { openInBrowser } from '../data/account/webService.ts';
import { openPlayground } from './gameActions.ts';
import { goToPage, openGamePage, PAGE_IDS, type PageId } from './navigation.ts';
import { openStudio } from './openStudio.ts';
import { getPages } from './usePages.ts';

/** Names that lead to a place in a page, or to a page of another name. */
const PLACES: ReadonlyMap<string, readonly [PageId, () => void]> = new Map([
  ['games', ['home', () => goToPage('home')]],
  ['store', ['home', () => goToPage('home')]],
  ['progress', ['progress', () => goToPage('progress', { tab: 'streak' })]],
  ['streak', ['progress', () => goToPage('progress', { tab: 'streak' })]],
  ['league', ['progress', () => goToPage('progress', { tab: 'league' })]],
  ['community', ['community', () => goToPage('community', { tab: 'chat' })]],
]);

/** What a link of news, notices and lessons does; null for one that leads nowhere. */
function readLink(link: string): (() => void) | null {
  const text = link.trim();
  if (/^https:\/\//i.test(text)) return () => openInBrowser(text);
  const [, kind, name = ''] = /^(page|game):(.*)$/.exec(text) ?? [];
  if (kind === 'page') {
    if (name === 'studio') return () => openStudio();
    const id = PAGE_IDS.find((known) => known === name);
    const [page, go] = PLACES.get(name) ?? (id ? [id, () => goToPage(id)] : []);
    return page && go && getPages().has(page) ? go : null;
  }
  if (kind !== 'game') return null;
  if (name === 'playground') return openPlayground;
  return () => {
    goToPage('home');
    openGamePage(name);
  };
}

/** `https://…`, `page:library` or `game:kite-loop`. Anything else does nothing. */
export const openActionLink = (link: string) => readLink(link)?.();

/** A button for a link that leads nowhere is better left out. */
export const leadsSomewhere = (link: string) => readLink(link) !== null;
