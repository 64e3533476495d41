import { createStore, useStore } from '../createStore.ts';
import { readStoredText, readStoredIds, writeStoredText } from '../storedText.ts';

const DISMISSED = 'zl-dismissed-banner';
const READ = 'zl-read-notices';
const MOST_READ = 100;

const dismissed = createStore(readStoredText(DISMISSED));

/** The id of the banner that the streamer closed last. */
export const useDismissedBannerId = () => useStore(dismissed);

export function dismissBanner(id: string) {
  writeStoredText(DISMISSED, id);
  dismissed.set(id);
}

const read = createStore<ReadonlySet<string>>(new Set(readStoredIds(READ)));

/** What the streamer has seen in the bell's list. */
export const useReadNoticeIds = () => useStore(read);

export function markNoticesRead(ids: readonly string[]) {
  const known = read.get();
  if (ids.every((id) => known.has(id))) return;
  const all = new Set([...known, ...ids]);
  writeStoredText(READ, JSON.stringify([...all].slice(-MOST_READ)));
  read.set(all);
}
