import type { Account } from '../accounts/accounts.ts';
import type { LocalServicesContext } from '../serviceContext.ts';
import { SIMULATED_MEMBERS } from './members.ts';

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
  /**
   * When the name was chosen, in ms. If the person corrects the name within the first minutes, this time
   * stays.
   */
  at: number;
}

const NAME_CORRECTION_MS = 15 * 60_000;
const NAME_LOCK_MS = 24 * 3_600_000;

const VISITOR_PREFIX = 'passer-by ';
/** Returns the simulated member with this name, or otherwise a new person. */
export const getMemberOrVisitor = (name: string): Person =>
  SIMULATED_MEMBERS.find((member) => member.name === name) ?? {
    id: VISITOR_PREFIX + name,
    name,
    admin: false,
  };

export type PeopleDirectory = ReturnType<typeof createPeopleDirectory>;

/** Everybody in the community: the accounts, and the simulated members. */
export function createPeopleDirectory({ store, now, wallets, goals }: LocalServicesContext) {
  const chosenNames = store.getMap<ChosenName>('community-names');
  const accounts = store.getMap<Account>('accounts');

  const getName = (id: string) => chosenNames.get(id)?.name ?? `streamer_${id.slice(0, 4)}`;

  function fromAccount({ id, email }: Account): Person & { nameChosen: boolean } {
    const admin = email.startsWith('admin@');
    const { nameColor, title, frame } = wallets.getWallet(id).worn;
    return {
      id,
      name: getName(id),
      nameChosen: chosenNames.has(id),
      admin,
      ...(admin && { badges: ['admin'] }),
      streamer: { rank: wallets.getRank(id).id, streak: goals.getProgress(id).streak },
      cosmetics: { ...(nameColor && { name: nameColor }), ...(title && { title }), ...(frame && { frame }) },
    };
  }

  const findPerson = (id: string): Person | undefined => {
    const account = accounts.get(id);
    if (account) return fromAccount(account);
    const name = id.startsWith(VISITOR_PREFIX) ? id.slice(VISITOR_PREFIX.length) : null;
    return name === null ? SIMULATED_MEMBERS.find((member) => member.id === id) : { id, name, admin: false };
  };

  return {
    fromAccount,
    findPerson,
    listAll: (): Person[] => [...SIMULATED_MEMBERS, ...[...accounts.values()].map(fromAccount)],
    /** Returns when the person can change the name again, in ms. Null if that is possible now. */
    getNameLockEnd(id: string): number | null {
      const msSinceChange = now() - (chosenNames.get(id)?.at ?? 0);
      return msSinceChange < NAME_CORRECTION_MS || msSinceChange >= NAME_LOCK_MS
        ? null
        : now() + NAME_LOCK_MS - msSinceChange;
    },
    rename(id: string, name: string): void {
      const savedName = chosenNames.get(id);
      const isCorrection = savedName !== undefined && now() - savedName.at < NAME_CORRECTION_MS;
      chosenNames.set(id, { name, at: isCorrection ? savedName.at : now() });
      store.save();
    },
  };
}
