import type { Ground } from '../ground.ts';

export interface Ban {
  userId: string;
  name: string;
  /** ISO; null for ever. */
  until: string | null;
  reason: string | null;
  at: string;
}

export type Bans = ReturnType<typeof createBans>;

/** Who may read and not write. */
export function createBans({ store, now }: Ground) {
  const bans = store.map<Ban>('community-bans');
  const isOver = ({ until }: Ban) => until !== null && Date.parse(until) <= now();
  const of = (userId: string): Ban | null => {
    const ban = bans.get(userId);
    return ban && !isOver(ban) ? ban : null;
  };
  return {
    of,
    list: () => [...bans.values()].filter((ban) => !isOver(ban)),
    set(ban: Ban): void {
      bans.set(ban.userId, ban);
      store.save();
    },
    lift(userId: string): void {
      bans.delete(userId);
      store.save();
    },
  };
}
