import type { Account } from '../accounts/accounts.ts';
import type { Ground } from '../ground.ts';
import { MEMBERS } from './members.ts';

/** As launchers see somebody. */
export interface Person {
  id: string;
  name: string;
  admin: boolean;
  badges?: ('admin' | 'creator')[];
  streamer?: { rank: string; streak: number };
  cosmetics?: { name?: string; title?: string; frame?: string };
}

interface ChosenName {
  name: string;
  /** Since when it is theirs; a slip is mended within minutes without counting. */
  at: number;
}

const MEND_MS = 15 * 60_000;
const CHANGE_MS = 24 * 3_600_000;

const PASSER_BY = 'passer-by ';
/** A member, or somebody of this name who isn't known otherwise. */
export const speakerNamed = (name: string): Person =>
  MEMBERS.find((member) => member.name === name) ?? { id: PASSER_BY + name, name, admin: false };

export type People = ReturnType<typeof createPeople>;

/** Who can be met in the community: the accounts of this world, and the members who live here. */
export function createPeople({ store, now, purses, goals }: Ground) {
  const names = store.map<ChosenName>('community-names');
  const accounts = store.map<Account>('accounts');

  const nameOf = (id: string) => names.get(id)?.name ?? `streamer_${id.slice(0, 4)}`;

  function ofAccount({ id, email }: Account): Person & { nameChosen: boolean } {
    const admin = email.startsWith('admin@');
    const { nameColor: name, title, frame } = purses.of(id).worn;
    return {
      id,
      name: nameOf(id),
      nameChosen: names.has(id),
      admin,
      ...(admin && { badges: ['admin'] }),
      streamer: { rank: purses.rankOf(id).id, streak: goals.weeksOf(id).streak },
      cosmetics: { ...(name && { name }), ...(title && { title }), ...(frame && { frame }) },
    };
  }

  const find = (id: string): Person | undefined => {
    const account = accounts.get(id);
    if (account) return ofAccount(account);
    const name = id.startsWith(PASSER_BY) ? id.slice(PASSER_BY.length) : null;
    return name === null ? MEMBERS.find((member) => member.id === id) : { id, name, admin: false };
  };

  return {
    ofAccount,
    find,
    all: (): Person[] => [...MEMBERS, ...[...accounts.values()].map(ofAccount)],
    /** Until when the name has to stay as it is; null when it may change. */
    nameStaysUntil(id: string): number | null {
      const since = now() - (names.get(id)?.at ?? 0);
      return since < MEND_MS || since >= CHANGE_MS ? null : now() + CHANGE_MS - since;
    },
    rename(id: string, name: string): void {
      const known = names.get(id);
      const isMending = known !== undefined && now() - known.at < MEND_MS;
      names.set(id, { name, at: isMending ? known.at : now() });
      store.save();
    },
  };
}
