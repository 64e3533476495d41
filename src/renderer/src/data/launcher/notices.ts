import { createStore, useStore } from '../createStore.ts';
import { readStoredText, readStoredIds, writeStoredText } from '../storedText.ts';

const DISMISSED_BANNER_KEY = 'zl-dismissed-banner';
const READ_NOTICES_KEY = 'zl-read-notices';
const MAX_READ_IDS = 100;

const dismissedBannerId = createStore(readStoredText(DISMISSED_BANNER_KEY));

/** The id of the last banner that the streamer has closed. */
export const useDismissedBannerId = () => useStore(dismissedBannerId);

export function dismissBanner(id: string) {
  writeStoredText(DISMISSED_BANNER_KEY, id);
  dismissedBannerId.set(id);
}

const seenNoticeIds = createStore<ReadonlySet<string>>(new Set(readStoredIds(READ_NOTICES_KEY)));

/** The ids of the notices that the streamer has seen in the bell's list. */
export const useSeenNoticeIds = () => useStore(seenNoticeIds);

export function markNoticesSeen(ids: readonly string[]) {
  const knownIds = seenNoticeIds.get();
  if (ids.every((id) => knownIds.has(id))) return;
  const allIds = new Set([...knownIds, ...ids]);
  writeStoredText(READ_NOTICES_KEY, JSON.stringify([...allIds].slice(-MAX_READ_IDS)));
  seenNoticeIds.set(allIds);
}
