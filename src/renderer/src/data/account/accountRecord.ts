import { useEffect } from 'react';
import { createStore, useStore, type Store } from '../createStore.ts';
import { askWebService } from './webService.ts';

interface Snapshot<Data> {
  data: Data | null;
  loading: boolean;
  /** When `data` came in, in ms. */
  at: number;
  token: string | null;
}

export type PostResult = { ok: true } | { ok: false; code: string };

/** What the web service keeps for the signed-in account and a page shows: a streak, a wallet, a league. */
export interface AccountRecord<Data> extends Store<Snapshot<Data>> {
  /** Asks the web service, unless it is being asked or what is here is fresh. A failure leaves what is here. */
  load(token: string | null | undefined, force?: boolean): Promise<void>;
  /** Sends a change; its reply is the new record. */
  post(body: object): Promise<PostResult>;
}

interface Source<Data> {
  /** Made anew for each request: it may carry a time zone. */
  path: () => string;
  freshMs: number;
  /** Null for a reply that is no record. */
  read: (reply: unknown, former: Data | null) => Data | null;
}

const EMPTY = { data: null, loading: false, at: 0, token: null };
const forgetters = new Set<() => void>();

/** The next account on this computer must not see what this one had. */
export const forgetAccountRecords = () => forgetters.forEach((forget) => forget());
export const forgetWithAccount = (forget: () => void) => void forgetters.add(forget);

export function createAccountRecord<Data>({ path, freshMs, read }: Source<Data>): AccountRecord<Data> {
  const store = createStore<Snapshot<Data>>(EMPTY);
  let forgotten = 0;
  /** Changes that the web service has taken. */
  let posted = 0;
  forgetWithAccount(() => {
    forgotten += 1;
    store.set(EMPTY);
  });

  /**
   * Answers the reply and whether it was a record. One that comes after its account has gone is no longer ours, and one
   * that was asked for before the last change is older than what is here.
   */
  async function ask(token: string, body?: object) {
    const [account, changes] = [forgotten, posted];
    const { body: reply } = await askWebService(path(), { token, body });
    const isCurrent = account === forgotten && (body !== undefined || changes === posted);
    const data = isCurrent ? read(reply, store.get().data) : null;
    if (data !== null) store.change({ data, at: Date.now() });
    if (data !== null && body) posted += 1;
    return { reply, isRecord: data !== null };
  }

  return {
    ...store,
    async load(token, force = false) {
      if (!token) return;
      store.change({ token });
      const { data, loading, at } = store.get();
      if (loading || (!force && data !== null && Date.now() - at < freshMs)) return;
      const before = forgotten;
      store.change({ loading: true });
      await ask(token).catch(() => {});
      if (before === forgotten) store.change({ loading: false });
    },
    async post(body) {
      const { token } = store.get();
      if (!token) return { ok: false, code: 'auth' };
      try {
        const { reply, isRecord } = await ask(token, body);
        if (isRecord) return { ok: true };
        const code = (reply as { code?: unknown } | null | undefined)?.code;
        return { ok: false, code: typeof code === 'string' ? code : 'error' };
      } catch {
        return { ok: false, code: 'offline' };
      }
    },
  };
}

/** Loads the record for as long as it shows, and again when the window comes to the front and it has aged. */
export function useAccountRecord<Data>(
  record: AccountRecord<Data>,
  token: string | undefined,
): Snapshot<Data> {
  useEffect(() => {
    const load = () => void record.load(token);
    load();
    window.addEventListener('focus', load);
    return () => window.removeEventListener('focus', load);
  }, [record, token]);
  return useStore(record);
}
