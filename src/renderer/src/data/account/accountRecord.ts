import { useEffect } from 'react';
import { fieldsOf } from '../../../../shared/fields.ts';
import { createStore, useStore, type ReadableStore } from '../createStore.ts';
import { callWebServiceAsStreamer } from './callWebServiceAsStreamer.ts';
import { clearOnAccountChange } from './clearOnAccountChange.ts';
import type { WebServiceResponse } from './webService.ts';

interface AccountRecordState<Data> {
  data: Data | null;
  /** Until the first answer has come, or failed to. */
  isLoading: boolean;
  /** Nobody answered the last time. */
  isUnreachable: boolean;
}

/** `offline` when no answer came, `auth` when nobody is signed in, else what the web service says. */
export type PostResult = { ok: true } | { ok: false; code: string };

interface Change<Data> {
  /** Shows the change at once, until it is answered. A refusal takes it back. */
  preview?: (data: Data) => Data;
  /** Whether the record has the change: then one whose answer was lost isn't sent again. */
  isApplied?: (data: Data) => boolean;
}

/** What the web service keeps for the signed-in account and a page shows: a streak, a wallet, a league. */
export interface AccountRecord<Data> extends ReadableStore<AccountRecordState<Data>> {
  /**
   * Asks the web service when what is here has aged, or in any case when forced: also while it is being asked, whose
   * answer may be older than the reason. A failure leaves what is here. Answers whether that is up to date now.
   */
  load(force?: boolean): Promise<boolean>;
  /** Sends a change, after those before it. Its reply is the new record. */
  post(body: object, change?: Change<Data>): Promise<PostResult>;
}

interface AccountRecordOptions<Data> {
  /** As for `askAsStreamer`. Made anew for each request: it may carry a time zone. */
  path: () => string;
  freshMs: number;
  /**
   * Null for a reply that is no record. `former` is for replies that leave out what hasn't changed: it has the change
   * that is being answered.
   */
  read: (reply: unknown, about: { status: number; former: Data | null }) => Data | null;
  /** Hears each record that arrives, also one like the last. */
  onReply?: (reply: unknown) => void;
}

/** All that belongs to one account. A late answer changes the one that it was asked for, which nobody sees any more. */
interface Held<Data> {
  data: Data | null;
  /** The reply that `data` was read from. */
  text: string | undefined;
  /** When it came in, in ms. */
  at: number;
  previews: ((data: Data) => Data)[];
  loading: Promise<boolean> | null;
  isWanted: boolean;
  /** Ends with the last change. */
  changes: Promise<unknown>;
  /** A change got no answer, and may have gone through. */
  isUnsure: boolean;
  isUnreachable: boolean;
}

const holdNothing = <Data>(): Held<Data> => ({
  data: null,
  text: '',
  at: -Infinity,
  previews: [],
  loading: null,
  isWanted: false,
  changes: Promise.resolve(),
  isUnsure: false,
  isUnreachable: false,
});

const AGAIN_MS = 10_000;

export function createAccountRecord<Data>(source: AccountRecordOptions<Data>): AccountRecord<Data> {
  const { path, freshMs, read, onReply } = source;
  let current = holdNothing<Data>();
  let isShown = false;
  let again: ReturnType<typeof setTimeout> | undefined;
  const store = createStore<AccountRecordState<Data>>(
    { data: null, isLoading: false, isUnreachable: false },
    () => {
      isShown = true;
      return () => void (isShown = false);
    },
  );

  /** Tells nobody when nothing has changed. */
  function show(): void {
    const { data: held, previews, loading, isUnreachable } = current;
    const data = held === null ? null : previews.reduce<Data>((shown, preview) => preview(shown), held);
    const isLoading = held === null && loading !== null;
    const shown = store.get();
    if (data !== shown.data || isLoading !== shown.isLoading || isUnreachable !== shown.isUnreachable)
      store.set({ data, isLoading, isUnreachable });
  }

  /** Answers whether that was a record. An outdated one is only heard. */
  function take(
    own: Held<Data>,
    answer: WebServiceResponse | null | undefined,
    { isOutdated = false, change }: { isOutdated?: boolean; change?: Change<Data> } = {},
  ): boolean {
    if (!answer || own !== current) return false;
    const { status, body: reply } = answer;
    const former = own.data !== null && change?.preview ? change.preview(own.data) : own.data;
    const data = read(reply, { status, former });
    if (data === null) return false;
    onReply?.(reply);
    if (isOutdated) return true;
    const text = JSON.stringify(reply);
    if (text !== own.text || former !== own.data) Object.assign(own, { data, text });
    Object.assign(own, { at: Date.now(), isUnsure: false, isUnreachable: false });
    show();
    return true;
  }

  async function refresh(
    own: Held<Data>,
    { isOutdated, change }: { isOutdated?: () => boolean; change?: Change<Data> } = {},
  ): Promise<boolean> {
    clearTimeout(again);
    try {
      const answer = await callWebServiceAsStreamer(path());
      own.isUnreachable = answer !== null && answer.status >= 500;
      return take(own, answer, { isOutdated: isOutdated?.(), change });
    } catch {
      own.isUnreachable = true;
      return false;
    } finally {
      if (own.isUnreachable) again = setTimeout(askAgain, AGAIN_MS);
    }
  }

  /** Nobody sees that it is being asked for: the page would change each time. */
  function askAgain(): void {
    if (isShown) current.loading ??= run(current);
  }

  async function run(own: Held<Data>): Promise<boolean> {
    let isNew = false;
    do {
      own.isWanted = false;
      const { changes } = own;
      await changes;
      // An answer that crosses a change may be older than the change's own reply, or newer.
      const isCrossed = () => changes !== own.changes;
      isNew = await refresh(own, { isOutdated: isCrossed });
      own.isWanted ||= isCrossed();
    } while (own.isWanted && own === current);
    own.loading = null;
    show();
    return isNew;
  }

  async function send(own: Held<Data>, body: object, change: Change<Data>): Promise<PostResult> {
    const { isApplied } = change;
    const hasIt = () => own.data !== null && isApplied?.(own.data) === true;
    if (own.isUnsure) {
      if (!(await refresh(own))) return { ok: false, code: 'offline' };
      if (hasIt()) return { ok: true };
    }
    if (own !== current) return { ok: false, code: 'auth' };
    const answer = await callWebServiceAsStreamer(path(), body).catch(() => undefined);
    if (answer === null) return { ok: false, code: 'auth' };
    if (take(own, answer, { change })) return { ok: true };
    const { code } = fieldsOf(answer?.body);
    const refusal = typeof code === 'string' ? { ok: false as const, code } : null;
    if (refusal && !isApplied) return refusal;
    // A browser whose connection breaks sends a change again by itself: then what is done already is refused.
    own.isUnsure = true;
    if ((await refresh(own, { change })) && hasIt()) return { ok: true };
    return refusal ?? { ok: false, code: answer ? 'error' : 'offline' };
  }

  const record: AccountRecord<Data> = {
    get: store.get,
    subscribe: store.subscribe,
    load(force = false) {
      const own = current;
      if (own.loading) {
        own.isWanted ||= force;
        // Nobody may have seen yet that it is being asked for.
        if (force) show();
      } else if (force || own.data === null || Math.abs(Date.now() - own.at) >= freshMs) {
        own.loading = run(own);
        show();
      }
      return own.loading ?? Promise.resolve(true);
    },
    post(body, change = {}) {
      const own = current;
      const shown = (data: Data) => change.preview?.(data) ?? data;
      own.previews.push(shown);
      show();
      const result = own.changes.then(() => send(own, body, change));
      const settle = () => {
        own.previews = own.previews.filter((other) => other !== shown);
        show();
      };
      own.changes = result.then(settle, settle);
      return result;
    },
  };

  clearOnAccountChange(() => {
    current = holdNothing();
    show();
    // Studio stays open while somebody else signs in.
    if (isShown) void record.load();
  });
  return record;
}

/**
 * Loads the record for as long as it shows, again when the window comes to the front and it has aged, and until somebody
 * answers.
 */
export function useAccountRecord<Data>(record: AccountRecord<Data>): AccountRecordState<Data> {
  useEffect(() => {
    const load = () => void record.load();
    load();
    window.addEventListener('focus', load);
    return () => window.removeEventListener('focus', load);
  }, [record]);
  return useStore(record);
}
