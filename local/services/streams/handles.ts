import type { Store } from '../store.ts';

export type Handles = ReturnType<typeof createHandles>;

/** TikTok names, each with the account that has proved it to be its own. */
export function createHandles(store: Store) {
  const owners = store.map<string>('verified-handles');
  return {
    /** Each with its account. */
    all: () => [...owners],
    ownerOf: (handle: string) => owners.get(handle),
    of: (accountId: string) =>
      [...owners].filter(([, owner]) => owner === accountId).map(([handle]) => handle),
    give(handle: string, accountId: string): void {
      owners.set(handle, accountId);
      store.save();
    },
  };
}
