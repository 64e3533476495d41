/** The ids of all pages, in the order of the sidebar and the top bar. Links may contain them. */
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
