// Records that the web service keeps for the signed-in account, such as a streak or a wallet.
//
// A page can change a record in three steps:
// 1. `post` shows the change at once, as a preview.
// 2. The web service replies with the new record, which replaces the preview.
// 3. If no reply arrives, the service may have made the change or not. So the record is loaded again, and
//    `isApplied` looks for the change in it.

import { useEffect } from 'react';
import { asRecord } from '../../../../shared/fields.ts';
import { createStore, useStore, type ReadableStore } from '../createStore.ts';
import { callWebServiceAsStreamer } from './callWebServiceAsStreamer.ts';
import { clearOnAccountChange } from './clearOnAccountChange.ts';
import type { WebServiceResponse } from './webService.ts';

interface AccountRecordState<Data> {
  data: Data | null;
  /** True until the first response has arrived or the request has failed. */
  isLoading: boolean;
  /** Whether the last request got no response, or a server error (5xx). It is repeated every 10 s. */
  isUnreachable: boolean;
}

/**
 * `code` is "offline" if there was no response, "auth" if nobody is signed in, otherwise the web service's
 * error code.
 */
export type PostResult = { ok: true } | { ok: false; code: string };

interface Change<Data> {
  /** Returns the record as it will be after the change. Pages show this until the web service has replied. */
  preview?: (data: Data) => Data;
  /**
   * Whether the record contains the change. With this function, a change that got no response isn't sent
   * twice.
   */
  isApplied?: (data: Data) => boolean;
}

/** One of the records, as a store that pages can read. */
export interface AccountRecord<Data> extends ReadableStore<AccountRecordState<Data>> {
  /**
   * Loads the record if it is missing or older than `maxAgeMs`, or in any case if `force` is true. If a
   * request is already running, `force` loads the record once more afterwards, because the running request
   * may return older data. Keeps the old record if this fails. Returns whether the record is up to date.
   */
  load(force?: boolean): Promise<boolean>;
  /** Sends a change when all earlier changes have been answered. The reply contains the new record. */
  post(body: object, change?: Change<Data>): Promise<PostResult>;
}

interface AccountRecordOptions<Data> {
  /** The path for `callWebServiceAsStreamer`. A function, because it may contain the current time zone. */
  path: () => string;
  /** How long a record counts as up to date, in ms. */
  maxAgeMs: number;
  /**
   * Parses a reply. Returns null if the reply doesn't contain a record. `previous` is the record so far, for
   * replies that leave out unchanged fields. If the reply answers a change, `previous` already includes that
   * change.
   */
  parseReply: (reply: unknown, context: { status: number; previous: Data | null }) => Data | null;
  /** Called with each reply that contains a record, even if the record hasn't changed. */
  onParsedReply?: (reply: unknown) => void;
}

/**
 * The state for one account. When another account signs in, a new object replaces it. Late responses then
 * only change the old object, which is no longer shown.
 */
interface AccountData<Data> {
  data: Data | null;
  /** The JSON text of the reply that `data` was parsed from. */
  replyText: string | undefined;
  /** When the last reply arrived, in ms. */
  loadedAt: number;
  /** The previews of all changes that haven't been answered. */
  previews: ((data: Data) => Data)[];
  /** The running request for the record. */
  loading: Promise<boolean> | null;
  /** Load the record again after the running request. */
  isReloadRequested: boolean;
  /** Resolves when the last change has been answered. */
  lastChange: Promise<unknown>;
  /** Whether a change got no response, so that the web service may have made it or not. */
  hasUnconfirmedChange: boolean;
  isUnreachable: boolean;
}

const createEmptyAccountData = <Data>(): AccountData<Data> => ({
  data: null,
  replyText: '',
  loadedAt: -Infinity,
  previews: [],
  loading: null,
  isReloadRequested: false,
  lastChange: Promise.resolve(),
  hasUnconfirmedChange: false,
  isUnreachable: false,
});

const RETRY_MS = 10_000;

export function createAccountRecord<Data>(options: AccountRecordOptions<Data>): AccountRecord<Data> {
  const { path, maxAgeMs, parseReply, onParsedReply } = options;
  let current = createEmptyAccountData<Data>();
  let hasSubscribers = false;
  let retryTimer: ReturnType<typeof setTimeout> | undefined;
  const store = createStore<AccountRecordState<Data>>(
    { data: null, isLoading: false, isUnreachable: false },
    () => {
      hasSubscribers = true;
      return () => void (hasSubscribers = false);
    },
  );

  /** Updates what pages show. Does nothing if that is unchanged, to avoid needless renders. */
  function updateStore(): void {
    const { data: loadedData, previews, loading, isUnreachable } = current;
    const data =
      loadedData === null
        ? null
        : previews.reduce<Data>((previewedData, preview) => preview(previewedData), loadedData);
    const isLoading = loadedData === null && loading !== null;
    const shownState = store.get();
    if (
      data !== shownState.data ||
      isLoading !== shownState.isLoading ||
      isUnreachable !== shownState.isUnreachable
    )
      store.set({ data, isLoading, isUnreachable });
  }

  /**
   * Reads the record from a response. Returns whether the response contained a record. If `isOutdated` is
   * true, the record is passed to `onParsedReply`, but not shown.
   */
  function applyResponse(
    account: AccountData<Data>,
    response: WebServiceResponse | null | undefined,
    { isOutdated = false, change }: { isOutdated?: boolean; change?: Change<Data> } = {},
  ): boolean {
    if (!response || account !== current) return false;
    const { status, body: reply } = response;
    const previous = account.data !== null && change?.preview ? change.preview(account.data) : account.data;
    const data = parseReply(reply, { status, previous });
    if (data === null) return false;
    onParsedReply?.(reply);
    if (isOutdated) return true;
    const replyText = JSON.stringify(reply);
    if (replyText !== account.replyText || previous !== account.data)
      Object.assign(account, { data, replyText });
    Object.assign(account, { loadedAt: Date.now(), hasUnconfirmedChange: false, isUnreachable: false });
    updateStore();
    return true;
  }

  async function fetchRecord(
    account: AccountData<Data>,
    { isOutdated, change }: { isOutdated?: () => boolean; change?: Change<Data> } = {},
  ): Promise<boolean> {
    clearTimeout(retryTimer);
    try {
      const response = await callWebServiceAsStreamer(path());
      account.isUnreachable = response !== null && response.status >= 500;
      return applyResponse(account, response, { isOutdated: isOutdated?.(), change });
    } catch {
      account.isUnreachable = true;
      return false;
    } finally {
      if (account.isUnreachable) retryTimer = setTimeout(retryLoading, RETRY_MS);
    }
  }

  /**
   * Repeats a failed request. Doesn't update the store before the request: otherwise, the page would switch
   * to "loading" every 10 s.
   */
  function retryLoading(): void {
    if (hasSubscribers) current.loading ??= reload(current);
  }

  async function reload(account: AccountData<Data>): Promise<boolean> {
    let isUpToDate = false;
    do {
      account.isReloadRequested = false;
      const { lastChange } = account;
      await lastChange;
      // If a change was posted during the request, the response may contain the change or not. So don't use
      // it, and load the record again.
      const hasChangedMeanwhile = () => lastChange !== account.lastChange;
      isUpToDate = await fetchRecord(account, { isOutdated: hasChangedMeanwhile });
      account.isReloadRequested ||= hasChangedMeanwhile();
    } while (account.isReloadRequested && account === current);
    account.loading = null;
    updateStore();
    return isUpToDate;
  }

  async function sendChange(
    account: AccountData<Data>,
    body: object,
    change: Change<Data>,
  ): Promise<PostResult> {
    const { isApplied } = change;
    const hasChange = () => account.data !== null && isApplied?.(account.data) === true;
    if (account.hasUnconfirmedChange) {
      if (!(await fetchRecord(account))) return { ok: false, code: 'offline' };
      if (hasChange()) return { ok: true };
    }
    if (account !== current) return { ok: false, code: 'auth' };
    const response = await callWebServiceAsStreamer(path(), body).catch(() => undefined);
    if (response === null) return { ok: false, code: 'auth' };
    if (applyResponse(account, response, { change })) return { ok: true };
    const { code } = asRecord(response?.body);
    const refusal = typeof code === 'string' ? { ok: false as const, code } : null;
    if (refusal && !isApplied) return refusal;
    // When a connection breaks, browsers may repeat a request by themselves. The service then refuses the
    // repetition, although it has already made the change.
    account.hasUnconfirmedChange = true;
    if ((await fetchRecord(account, { change })) && hasChange()) return { ok: true };
    return refusal ?? { ok: false, code: response ? 'error' : 'offline' };
  }

  const record: AccountRecord<Data> = {
    get: store.get,
    subscribe: store.subscribe,
    load(force = false) {
      const account = current;
      if (account.loading) {
        account.isReloadRequested ||= force;
        // If the running request repeats a failed one, pages don't show it. Now they should show that the
        // record is being loaded.
        if (force) updateStore();
      } else if (force || account.data === null || Math.abs(Date.now() - account.loadedAt) >= maxAgeMs) {
        account.loading = reload(account);
        updateStore();
      }
      return account.loading ?? Promise.resolve(true);
    },
    post(body, change = {}) {
      const account = current;
      const applyPreview = (data: Data) => change.preview?.(data) ?? data;
      account.previews.push(applyPreview);
      updateStore();
      const result = account.lastChange.then(() => sendChange(account, body, change));
      const removePreview = () => {
        account.previews = account.previews.filter((other) => other !== applyPreview);
        updateStore();
      };
      account.lastChange = result.then(removePreview, removePreview);
      return result;
    },
  };

  clearOnAccountChange(() => {
    current = createEmptyAccountData();
    updateStore();
    // Studio stays open while another account signs in, so load that account's record.
    if (hasSubscribers) void record.load();
  });
  return record;
}

/**
 * Returns the record and loads it when the component is first shown. Loads it again if it is too old when the
 * window gets the focus. Failed requests are repeated.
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
