import type { Store } from '../store.ts';

export type VerifiedNames = ReturnType<typeof createVerifiedNames>;

/** The verified TikTok names with the accounts that they belong to. */
export function createVerifiedNames(store: Store) {
  const owners = store.map<string>('verified-handles');
  return {
    /** Returns all names with their accounts. */
    list: () => [...owners],
    findOwner: (handle: string) => owners.get(handle),
    listOwnedBy: (accountId: string) =>
      [...owners].filter(([, owner]) => owner === accountId).map(([handle]) => handle),
    assign(handle: string, accountId: string): void {
      owners.set(handle, accountId);
      store.save();
    },
  };
}
