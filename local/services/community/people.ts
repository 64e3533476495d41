import type { Account } from '../accounts/accounts.ts';
import type { ServiceContext } from '../serviceContext.ts';
import { MEMBERS } from './members.ts';

/** A person as launchers receive it. */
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
  /** When the name was chosen, in ms. A correction within the first minutes doesn't change it. */
  at: number;
}

const CORRECTION_MS = 15 * 60_000;
const NAME_CHANGE_MS = 24 * 3_600_000;

const VISITOR_PREFIX = 'passer-by ';
/** Returns the simulated member with this name, or otherwise a new person. */
export const getSpeaker = (name: string): Person =>
  MEMBERS.find((member) => member.name === name) ?? { id: VISITOR_PREFIX + name, name, admin: false };

export type People = ReturnType<typeof createPeople>;

/** Everybody in the community: the accounts, and the simulated members. */
export function createPeople({ store, now, wallets, goals }: ServiceContext) {
  const names = store.map<ChosenName>('community-names');
  const accounts = store.map<Account>('accounts');

  const getName = (id: string) => names.get(id)?.name ?? `streamer_${id.slice(0, 4)}`;

  function fromAccount({ id, email }: Account): Person & { nameChosen: boolean } {
    const admin = email.startsWith('admin@');
    const { nameColor: name, title, frame } = wallets.getWallet(id).worn;
    return {
      id,
      name: getName(id),
      nameChosen: names.has(id),
      admin,
      ...(admin && { badges: ['admin'] }),
      streamer: { rank: wallets.getRank(id).id, streak: goals.getProgress(id).streak },
      cosmetics: { ...(name && { name }), ...(title && { title }), ...(frame && { frame }) },
    };
  }

  const find = (id: string): Person | undefined => {
    const account = accounts.get(id);
    if (account) return fromAccount(account);
    const name = id.startsWith(VISITOR_PREFIX) ? id.slice(VISITOR_PREFIX.length) : null;
    return name === null ? MEMBERS.find((member) => member.id === id) : { id, name, admin: false };
  };

  return {
    fromAccount,
    find,
    all: (): Person[] => [...MEMBERS, ...[...accounts.values()].map(fromAccount)],
    /** Returns when the person can change the name again, in ms. Null if that is possible now. */
    getNameLockEnd(id: string): number | null {
      const msSinceChange = now() - (names.get(id)?.at ?? 0);
      return msSinceChange < CORRECTION_MS || msSinceChange >= NAME_CHANGE_MS
        ? null
        : now() + NAME_CHANGE_MS - msSinceChange;
    },
    rename(id: string, name: string): void {
      const savedName = names.get(id);
      const isCorrection = savedName !== undefined && now() - savedName.at < CORRECTION_MS;
      names.set(id, { name, at: isCorrection ? savedName.at : now() });
      store.save();
    },
  };
}
