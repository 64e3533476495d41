import { openInBrowser } from '../data/account/webService.ts';
import { goToPage, openGamePage, PAGE_IDS, PAGES } from './navigation.ts';
import { openStudio } from './openStudio.ts';

/** Other names for a page. */
const PAGE_NAMES: ReadonlyMap<string, string> = new Map([
  ['games', 'home'],
  ['store', 'home'],
]);

/** What a link of news, notices and lessons does; null for one that leads nowhere. */
function readLink(link: string): (() => void) | null {
  const text = link.trim();
  if (/^https:\/\//i.test(text)) return () => openInBrowser(text);
  const [, kind, name = ''] = /^(page|game):(.*)$/.exec(text) ?? [];
  if (kind === 'page') {
    if (name === 'studio') return () => openStudio();
    const wanted = PAGE_NAMES.get(name) ?? name;
    const page = PAGE_IDS.find((id) => id === wanted && PAGES.has(id));
    return page ? () => goToPage(page) : null;
  }
  if (kind !== 'game') return null;
  return () => {
    goToPage('home');
    openGamePage(name);
  };
}

/** `https://…`, `page:library` or `game:kite-loop`. Anything else does nothing. */
export const openActionLink = (link: string) => readLink(link)?.();

/** A button for a link that leads nowhere is better left out. */
export const leadsSomewhere = (link: string) => readLink(link) !== null;
