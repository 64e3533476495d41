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

interface AccountDataState<Data> {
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

/**
 * A store with one record of the signed-in account, such as the wallet. Loads the record from the web
 * service.
 */
export interface AccountDataStore<Data> extends ReadableStore<AccountDataState<Data>> {
  /**
   * Loads the record if it is missing or older than `maxAgeMs`, or in any case if `force` is true. If a
   * request is already running, `force` loads the record once more afterwards, because the running request
   * may return older data. Keeps the old record if this fails. Returns whether the record is up to date.
   */
  load(force?: boolean): Promise<boolean>;
  /** Sends a change when all earlier changes have been answered. The reply contains the new record. */
  post(body: object, change?: Change<Data>): Promise<PostResult>;
}

interface AccountDataStoreOptions<Data> {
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
interface AccountCache<Data> {
  data: Data | null;
  /** The JSON text of the reply that `data` was parsed from. */
  replyText: string | undefined;
  /** When the last reply arrived, in ms. */
  loadedAt: number;
  /**
   * For each change that the web service hasn't responded to: a function that shows the expected result until
   * then.
   */
  pendingPreviews: ((data: Data) => Data)[];
  /** The running request for the record. */
  runningLoad: Promise<boolean> | null;
  /** Load the record again after the running request. */
  isReloadRequested: boolean;
  /** Resolves when the last change has been answered. */
  lastChangeReplied: Promise<unknown>;
  /** Whether a change got no response, so that the web service may have made it or not. */
  hasUnconfirmedChange: boolean;
  isUnreachable: boolean;
}

const createEmptyCache = <Data>(): AccountCache<Data> => ({
  data: null,
  replyText: '',
  loadedAt: -Infinity,
  pendingPreviews: [],
  runningLoad: null,
  isReloadRequested: false,
  lastChangeReplied: Promise.resolve(),
  hasUnconfirmedChange: false,
  isUnreachable: false,
});

const RETRY_MS = 10_000;

export function createAccountDataStore<Data>(options: AccountDataStoreOptions<Data>): AccountDataStore<Data> {
  const { path, maxAgeMs, parseReply, onParsedReply } = options;
  let currentCache = createEmptyCache<Data>();
  let hasSubscribers = false;
  let retryTimer: ReturnType<typeof setTimeout> | undefined;
  const store = createStore<AccountDataState<Data>>(
    { data: null, isLoading: false, isUnreachable: false },
    () => {
      hasSubscribers = true;
      return () => void (hasSubscribers = false);
    },
  );

  /** Updates what pages show. Does nothing if that is unchanged, to avoid needless renders. */
  function updateStore(): void {
    const { data: loadedData, pendingPreviews, runningLoad, isUnreachable } = currentCache;
    const data =
      loadedData === null
        ? null
        : pendingPreviews.reduce<Data>((previewedData, preview) => preview(previewedData), loadedData);
    const isLoading = loadedData === null && runningLoad !== null;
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
    cache: AccountCache<Data>,
    response: WebServiceResponse | null | undefined,
    { isOutdated = false, change }: { isOutdated?: boolean; change?: Change<Data> } = {},
  ): boolean {
    if (!response || cache !== currentCache) return false;
    const { status, body: reply } = response;
    const previous = cache.data !== null && change?.preview ? change.preview(cache.data) : cache.data;
    const data = parseReply(reply, { status, previous });
    if (data === null) return false;
    onParsedReply?.(reply);
    if (isOutdated) return true;
    const replyText = JSON.stringify(reply);
    if (replyText !== cache.replyText || previous !== cache.data) Object.assign(cache, { data, replyText });
    Object.assign(cache, { loadedAt: Date.now(), hasUnconfirmedChange: false, isUnreachable: false });
    updateStore();
    return true;
  }

  async function fetchData(
    cache: AccountCache<Data>,
    { isOutdated, change }: { isOutdated?: () => boolean; change?: Change<Data> } = {},
  ): Promise<boolean> {
    clearTimeout(retryTimer);
    try {
      const response = await callWebServiceAsStreamer(path());
      cache.isUnreachable = response !== null && response.status >= 500;
      return applyResponse(cache, response, { isOutdated: isOutdated?.(), change });
    } catch {
      cache.isUnreachable = true;
      return false;
    } finally {
      if (cache.isUnreachable) retryTimer = setTimeout(retryLoading, RETRY_MS);
    }
  }

  /**
   * Repeats a failed request. Doesn't update the store before the request: otherwise, the page would switch
   * to "loading" every 10 s.
   */
  function retryLoading(): void {
    if (hasSubscribers) currentCache.runningLoad ??= reload(currentCache);
  }

  async function reload(cache: AccountCache<Data>): Promise<boolean> {
    let isUpToDate = false;
    do {
      cache.isReloadRequested = false;
      const { lastChangeReplied } = cache;
      await lastChangeReplied;
      // If a change was posted during the request, the response may contain the change or not. So don't use
      // it, and load the record again.
      const hasChangedMeanwhile = () => lastChangeReplied !== cache.lastChangeReplied;
      isUpToDate = await fetchData(cache, { isOutdated: hasChangedMeanwhile });
      cache.isReloadRequested ||= hasChangedMeanwhile();
    } while (cache.isReloadRequested && cache === currentCache);
    cache.runningLoad = null;
    updateStore();
    return isUpToDate;
  }

  async function sendChange(
    cache: AccountCache<Data>,
    body: object,
    change: Change<Data>,
  ): Promise<PostResult> {
    const { isApplied } = change;
    const hasChange = () => cache.data !== null && isApplied?.(cache.data) === true;
    if (cache.hasUnconfirmedChange) {
      if (!(await fetchData(cache))) return { ok: false, code: 'offline' };
      if (hasChange()) return { ok: true };
    }
    if (cache !== currentCache) return { ok: false, code: 'auth' };
    const response = await callWebServiceAsStreamer(path(), body).catch(() => undefined);
    if (response === null) return { ok: false, code: 'auth' };
    if (applyResponse(cache, response, { change })) return { ok: true };
    const { code } = asRecord(response?.body);
    const refusal = typeof code === 'string' ? { ok: false as const, code } : null;
    if (refusal && !isApplied) return refusal;
    // Load the record again to see whether it contains the change. Even a refused change may have been made:
    // when a connection breaks, browsers may repeat a request by themselves, and the service refuses the
    // repetition.
    cache.hasUnconfirmedChange = true;
    if ((await fetchData(cache, { change })) && hasChange()) return { ok: true };
    return refusal ?? { ok: false, code: response ? 'error' : 'offline' };
  }

  const accountDataStore: AccountDataStore<Data> = {
    get: store.get,
    subscribe: store.subscribe,
    load(force = false) {
      const cache = currentCache;
      if (cache.runningLoad) {
        cache.isReloadRequested ||= force;
        // Show from now on that the record is being loaded. Pages may not show this yet, because a request
        // that repeats a failed one runs in the background.
        if (force) updateStore();
      } else if (force || cache.data === null || Math.abs(Date.now() - cache.loadedAt) >= maxAgeMs) {
        cache.runningLoad = reload(cache);
        updateStore();
      }
      return cache.runningLoad ?? Promise.resolve(true);
    },
    post(body, change = {}) {
      const cache = currentCache;
      const applyPreview = (data: Data) => change.preview?.(data) ?? data;
      cache.pendingPreviews.push(applyPreview);
      updateStore();
      const result = cache.lastChangeReplied.then(() => sendChange(cache, body, change));
      const removePreview = () => {
        cache.pendingPreviews = cache.pendingPreviews.filter((other) => other !== applyPreview);
        updateStore();
      };
      cache.lastChangeReplied = result.then(removePreview, removePreview);
      return result;
    },
  };

  clearOnAccountChange(() => {
    currentCache = createEmptyCache();
    updateStore();
    // Studio stays open while another account signs in, so load that account's record.
    if (hasSubscribers) void accountDataStore.load();
  });
  return accountDataStore;
}

/**
 * Returns the record and loads it when the component is first shown. Loads it again if it is too old when the
 * window gets the focus. Failed requests are repeated.
 */
export function useAccountData<Data>(accountDataStore: AccountDataStore<Data>): AccountDataState<Data> {
  useEffect(() => {
    const load = () => void accountDataStore.load();
    load();
    window.addEventListener('focus', load);
    return () => window.removeEventListener('focus', load);
  }, [accountDataStore]);
  return useStore(accountDataStore);
}
