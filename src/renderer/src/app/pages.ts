import { PAGE_IDS, type LauncherPage, type PageId } from './navigation.ts';

const found = import.meta.glob<LauncherPage>('../pages/*/page.ts', { eager: true, import: 'page' });

/** The pages that there are, in the order of `PAGE_IDS`. */
export const PAGES: ReadonlyMap<PageId, LauncherPage> = new Map(
  Object.values(found)
    .toSorted((one, other) => PAGE_IDS.indexOf(one.id) - PAGE_IDS.indexOf(other.id))
    .map((page) => [page.id, page]),
);
