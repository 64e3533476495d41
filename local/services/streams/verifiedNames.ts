import type { JsonFileStore } from '../store.ts';

export type VerifiedNameOwners = ReturnType<typeof createVerifiedNameOwners>;

/** The verified TikTok names with the accounts that they belong to. */
export function createVerifiedNameOwners(store: JsonFileStore) {
  const ownersByHandle = store.getMap<string>('verified-handles');
  return {
    /** Returns all names with their accounts. */
    list: () => [...ownersByHandle],
    findOwner: (handle: string) => ownersByHandle.get(handle),
    listOwnedBy: (accountId: string) =>
      [...ownersByHandle].filter(([, owner]) => owner === accountId).map(([handle]) => handle),
    assignToAccount(handle: string, accountId: string): void {
      ownersByHandle.set(handle, accountId);
      store.save();
    },
  };
}
