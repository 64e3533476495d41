import { type LauncherPage, PAGES, type PageId } from './navigation.ts';
import { usePresent } from './usePresent.ts';

type Pages = ReadonlyMap<PageId, LauncherPage>;

let there: Pages = new Map();

/** Made anew only when a page has come or gone. */
function keep(pages: readonly LauncherPage[]): Pages {
  const isSame = pages.length === there.size && pages.every(({ id }) => there.has(id));
  if (!isSame) there = new Map(pages.map((page) => [page.id, page]));
  return there;
}

/** The pages that there are for this streamer now, in their order: nothing leads to another one. */
export const usePages = (): Pages => keep(usePresent([...PAGES.values()]));

/** As they were last drawn. */
export const getPages = () => there;
