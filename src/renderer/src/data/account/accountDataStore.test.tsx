// @vitest-environment happy-dom
import { act } from 'react';
import { createRoot } from 'react-dom/client';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';

const account = vi.hoisted(() => ({
  token: 'a',
  renewed: 'b',
  userId: 'mia',
  removeSavedSession: vi.fn(() => Promise.resolve()),
}));
vi.mock('./supabaseClient.ts', () => ({
  getCurrentSession: () =>
    Promise.resolve(account.token ? { access_token: account.token, user: { id: account.userId } } : null),
  removeSavedSession: account.removeSavedSession,
  supabaseClient: {
    auth: {
      getSession: () => Promise.resolve({ data: { session: { access_token: account.token } } }),
      refreshSession: () => {
        account.token = account.renewed;
        const session = account.renewed ? { access_token: account.renewed } : null;
        return Promise.resolve({ data: { session }, error: session ? null : new Error('Session ended') });
      },
    },
  },
}));
const { createAccountDataStore, useAccountData } = await import('./accountDataStore.ts');
const { clearAccountData } = await import('./clearOnAccountChange.ts');

interface SentRequest {
  token: string | null;
  body?: string;
  respond: (reply: unknown, status?: number) => void;
  fail: () => void;
}
const sentRequests: SentRequest[] = [];
beforeEach(() => {
  vi.useFakeTimers();
  vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true);
  Object.assign(account, { token: 'a', renewed: 'b', userId: 'mia' });
  sentRequests.length = 0;
  vi.stubGlobal(
    'fetch',
    (_path: string, { headers, body, signal }: { headers: Headers; body?: string; signal: AbortSignal }) =>
      new Promise((resolve, reject) => {
        const fail = () => reject(new TypeError('offline'));
        signal.addEventListener('abort', fail);
        sentRequests.push({
          token: headers.get('authorization'),
          body,
          respond: (reply, status = 200) => resolve(new Response(JSON.stringify(reply), { status })),
          fail,
        });
      }),
  );
});
afterEach(() => vi.useRealTimers());

const flushPromises = () => act(() => vi.advanceTimersByTimeAsync(0).then(() => {}));
/** Responds to the request with this index, counted from 0. Expects it to be the last one so far. */
async function respondTo(index: number, reply: unknown, status?: number) {
  await flushPromises();
  expect(sentRequests.length).toBe(index + 1);
  sentRequests[index]?.respond(reply, status);
  await flushPromises();
}

const openStreak = () =>
  createAccountDataStore({
    path: () => '/api/streak',
    maxAgeMs: 300_000,
    parseReply: (reply) => (reply as { streak?: number } | undefined)?.streak ?? null,
  });

test('a record is loaded when it is shown, and again on focus when it is too old; if that fails, the old one is kept', async () => {
  const streak = openStreak();
  const Streak = () => useAccountData(streak).data;
  const container = document.createElement('div');
  const root = createRoot(container);
  act(() => root.render(<Streak />));
  const focus = () => act(() => void window.dispatchEvent(new Event('focus')));
  focus();
  await respondTo(0, { streak: 4 });
  expect([container.textContent, sentRequests[0]?.token]).toEqual(['4', 'Bearer a']);

  vi.setSystemTime(Date.now() + 299_999);
  focus();
  await flushPromises();
  expect(sentRequests.length).toBe(1);
  vi.setSystemTime(Date.now() + 1);
  focus();
  await flushPromises();
  sentRequests[1]?.fail();
  await flushPromises();
  expect([container.textContent, sentRequests.length]).toEqual(['4', 2]);

  // Another account signs in while a component shows the record. The old record must disappear at once, and
  // the new account's record must be loaded.
  act(clearAccountData);
  expect(container.textContent).toBe('');
  await respondTo(2, { streak: 9 });
  expect(container.textContent).toBe('9');
  act(() => root.unmount());
  focus();
  await flushPromises();
  expect(sentRequests.length).toBe(3);
});

test('a failed request is repeated until the service responds, without changing the page before that', async () => {
  const streak = openStreak();
  const listener = vi.fn();
  const stop = streak.subscribe(listener);
  void streak.load();
  for (const index of [0, 1, 2]) {
    await flushPromises();
    sentRequests[index]?.fail();
    await vi.advanceTimersByTimeAsync(10_000);
  }
  expect(listener.mock.calls).toMatchObject([
    [{ isLoading: true }],
    [{ isLoading: false, isUnreachable: true }],
  ]);
  await respondTo(3, { streak: 4 });
  expect(streak.get()).toEqual({ data: 4, isLoading: false, isUnreachable: false });

  void streak.load(true);
  await flushPromises();
  sentRequests[4]?.fail();
  stop();
  await vi.advanceTimersByTimeAsync(60_000);
  expect(sentRequests.length).toBe(5);
});

test('a forced load during another one is sent after it, and an unchanged record does not notify listeners', async () => {
  const streak = openStreak();
  const listener = vi.fn();
  const stop = streak.subscribe(listener);
  void streak.load();
  const forced = streak.load(true);
  await respondTo(0, { streak: 4 });
  expect(listener.mock.calls).toMatchObject([
    [{ data: null, isLoading: true }],
    [{ data: 4, isLoading: false }],
  ]);
  await respondTo(1, { streak: 4 });
  expect(await forced).toBe(true);
  expect(listener).toHaveBeenCalledTimes(2);
  stop();
});

test('a request without a response ends after 15 s, and the next one can be sent', async () => {
  const streak = openStreak();
  const first = streak.load();
  await vi.advanceTimersByTimeAsync(15_000);
  expect(await first).toBe(false);
  expect(streak.get()).toEqual({ data: null, isLoading: false, isUnreachable: true });
  void streak.load();
  await respondTo(1, { streak: 4 });
  expect(streak.get().data).toBe(4);
});

test('a refused token is renewed once for all requests, and a session that cannot be renewed is ended', async () => {
  const [streak, league] = [openStreak(), openStreak()];
  void streak.load();
  void league.load();
  await flushPromises();
  for (const request of sentRequests) request.respond({}, 401);
  await flushPromises();
  expect(sentRequests.map(({ token }) => token)).toEqual(['Bearer a', 'Bearer a', 'Bearer b', 'Bearer b']);

  for (const request of sentRequests) request.respond({ streak: 4 });
  await flushPromises();
  account.renewed = '';
  const change = streak.post({ days: 3 });
  await respondTo(4, {}, 401);
  await vi.advanceTimersByTimeAsync(2000);
  expect(account.removeSavedSession).toHaveBeenCalledOnce();
  expect(await change).toMatchObject({ ok: false });
});

test('a refused purchase is not repeated with the token of another account that has signed in', async () => {
  const wallet = openStreak();
  const purchase = wallet.post({ buy: 'saver' }, { isApplied: () => false });
  await flushPromises();
  act(clearAccountData);
  Object.assign(account, { token: 'leo', userId: 'leo' });
  await respondTo(0, {}, 401);
  for (const request of sentRequests.slice(1)) request.respond({ streak: 0 });
  expect(await purchase).toMatchObject({ ok: false });
  expect(sentRequests.filter(({ body }) => body).map(({ token }) => token)).toEqual(['Bearer a']);
});

test('changes are shown at once, sent one after another, and undone if they are refused', async () => {
  const streak = openStreak();
  void streak.load();
  await respondTo(0, { streak: 4 });
  const first = streak.post({ days: 3 }, { preview: () => 5 });
  const second = streak.post({ days: 9 }, { preview: (previewed) => previewed * 10 });
  expect(streak.get().data).toBe(50);
  await respondTo(1, { streak: 6 });
  expect([await first, sentRequests[1]?.body, streak.get().data]).toEqual([{ ok: true }, '{"days":3}', 60]);
  await respondTo(2, { ok: false, code: 'rate' });
  expect([await second, streak.get().data]).toEqual([{ ok: false, code: 'rate' }, 6]);
  account.token = '';
  expect(await streak.post({ days: 3 })).toEqual({ ok: false, code: 'auth' });
});

test('a response that was requested before a change does not undo it, and the record is loaded again', async () => {
  const streak = openStreak();
  void streak.load();
  await flushPromises();
  const change = streak.post({ days: 3 });
  await flushPromises();
  sentRequests[1]?.respond({ streak: 5 });
  await change;
  sentRequests[0]?.respond({ streak: 4 });
  await flushPromises();
  expect(streak.get().data).toBe(5);
  await respondTo(2, { streak: 6 });
  expect(streak.get().data).toBe(6);
});

test('after a change without a response, the record is loaded to see whether the change was made, and the change is not sent twice', async () => {
  const streak = openStreak();
  const buy = () => streak.post({ buy: 'saver' }, { isApplied: (ownedCount) => ownedCount === 1 });
  const unansweredPurchase = buy();
  await flushPromises();
  sentRequests[0]?.fail();
  await respondTo(1, { streak: 1 });
  expect(await unansweredPurchase).toEqual({ ok: true });

  // The purchase gets no response, and then the record can't be loaded either. So nobody knows whether the
  // purchase was made.
  const unsentPurchase = buy();
  await flushPromises();
  sentRequests[2]?.fail();
  await flushPromises();
  sentRequests[3]?.fail();
  expect(await unsentPurchase).toEqual({ ok: false, code: 'offline' });
  const secondAttempt = buy();
  await respondTo(4, { streak: 1 });
  expect([await secondAttempt, sentRequests.length, sentRequests[4]?.body]).toEqual([
    { ok: true },
    5,
    undefined,
  ]);

  // If the browser has sent the purchase twice, the second response is "owned". The purchase has still
  // succeeded, as the record shows.
  const repeatedPurchase = buy();
  await respondTo(5, { ok: false, code: 'owned' });
  await respondTo(6, { streak: 1 });
  expect(await repeatedPurchase).toEqual({ ok: true });
  const refusedPurchase = buy();
  await respondTo(7, { ok: false, code: 'funds' });
  await respondTo(8, { streak: 0 });
  expect(await refusedPurchase).toEqual({ ok: false, code: 'funds' });
});

test('a late response for the previous account is not shown to the next one', async () => {
  const streak = openStreak();
  void streak.load();
  await flushPromises();
  clearAccountData();
  void streak.load();
  await flushPromises();
  sentRequests[0]?.respond({ streak: 4 });
  await flushPromises();
  expect(streak.get()).toMatchObject({ data: null, isLoading: true });
  await respondTo(1, { streak: 9 });
  expect(streak.get()).toMatchObject({ data: 9, isLoading: false });
});
