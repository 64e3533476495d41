import type { LocalServicesContext } from '../serviceContext.ts';

export interface Ban {
  userId: string;
  name: string;
  /** When the ban ends, as an ISO date. Null if it never ends. */
  until: string | null;
  reason: string | null;
  at: string;
}

export type BanList = ReturnType<typeof createBanList>;

/** Streamers who can read the community, but not write in it. */
export function createBanList({ store, now }: LocalServicesContext) {
  const bans = store.getMap<Ban>('community-bans');
  const hasEnded = ({ until }: Ban) => until !== null && Date.parse(until) <= now();
  const findBan = (userId: string): Ban | null => {
    const ban = bans.get(userId);
    return ban && !hasEnded(ban) ? ban : null;
  };
  return {
    findBan,
    list: () => [...bans.values()].filter((ban) => !hasEnded(ban)),
    set(ban: Ban): void {
      bans.set(ban.userId, ban);
      store.save();
    },
    remove(userId: string): void {
      bans.delete(userId);
      store.save();
    },
  };
}
