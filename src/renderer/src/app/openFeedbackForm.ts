import { getCommunityClient } from '../data/community/community.ts';
import { type Errand, goToPage, type PageId } from './navigation.ts';
import { getPages, usePages } from './usePages.ts';

/** The community answers; without it, or shut out of it, a page of its own takes what streamers tell us. */
const pageAmong = (pages: { has: (id: PageId) => boolean }) => {
  const isShut = pages.has('community') && getCommunityClient().getState().isShut;
  return (isShut ? (['feedback'] as const) : (['community', 'feedback'] as const)).find((id) =>
    pages.has(id),
  );
};

/** While there is no way to us, nothing says so. */
export const useCanWriteToUs = () => pageAmong(usePages()) !== undefined;

/** Begins an idea, or a ticket about what is broken. */
export function writeToUs(write: NonNullable<Errand['write']>) {
  const page = pageAmong(getPages());
  if (page) goToPage(page, { write });
}
