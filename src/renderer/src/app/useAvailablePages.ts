import { type LauncherPage, PAGES, type PageId } from './navigation.ts';
import { useAvailableMenuEntries } from './useAvailableMenuEntries.ts';

type Pages = ReadonlyMap<PageId, LauncherPage>;

let availablePages: Pages = new Map();

/** Returns the previous map if it has the same pages, so that components don't render again. */
function reuseIfUnchanged(pages: readonly LauncherPage[]): Pages {
  const isSame = pages.length === availablePages.size && pages.every(({ id }) => availablePages.has(id));
  if (!isSame) availablePages = new Map(pages.map((page) => [page.id, page]));
  return availablePages;
}

/** The pages that this streamer can open now, in the order of `PAGE_IDS`. */
export const useAvailablePages = (): Pages => reuseIfUnchanged(useAvailableMenuEntries([...PAGES.values()]));

/** The result of the latest `useAvailablePages`, for code outside of components. */
export const getAvailablePages = () => availablePages;
