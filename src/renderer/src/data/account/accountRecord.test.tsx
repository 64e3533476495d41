// @vitest-environment happy-dom
import { act } from 'react';
import { createRoot } from 'react-dom/client';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';

const account = vi.hoisted(() => ({
  token: 'a',
  renewed: 'b',
  userId: 'mia',
  endLocalSession: vi.fn(() => Promise.resolve()),
}));
vi.mock('./supabaseClient.ts', () => ({
  getCurrentSession: () =>
    Promise.resolve(account.token ? { access_token: account.token, user: { id: account.userId } } : null),
  endLocalSession: account.endLocalSession,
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
const { createAccountRecord, useAccountRecord } = await import('./accountRecord.ts');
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
/** Answers the nth request, from 0, once it has been sent. */
async function respondTo(index: number, reply: unknown, status?: number) {
  await flushPromises();
  expect(sentRequests.length).toBe(index + 1);
  sentRequests[index]?.respond(reply, status);
  await flushPromises();
}

const openStreak = () =>
  createAccountRecord({
    path: () => '/api/streak',
    freshMs: 300_000,
    read: (reply) => (reply as { streak?: number } | undefined)?.streak ?? null,
  });

test('a record loads when it shows, again on focus once it has aged, and keeps what it has when that fails', async () => {
  const streak = openStreak();
  const Streak = () => useAccountRecord(streak).data;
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

  // Studio goes on showing it while the next account signs in.
  act(clearAccountData);
  expect(container.textContent).toBe('');
  await respondTo(2, { streak: 9 });
  expect(container.textContent).toBe('9');
  act(() => root.unmount());
  focus();
  await flushPromises();
  expect(sentRequests.length).toBe(3);
});

test('a page that nobody answers has its record as soon as the service is back, and stands still until then', async () => {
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

test('a load for a reason that came during another is sent after it; what says the same is told to nobody', async () => {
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

test('a service that never answers blocks the next request for 15 s at most', async () => {
  const streak = openStreak();
  const first = streak.load();
  await vi.advanceTimersByTimeAsync(15_000);
  expect(await first).toBe(false);
  expect(streak.get()).toEqual({ data: null, isLoading: false, isUnreachable: true });
  void streak.load();
  await respondTo(1, { streak: 4 });
  expect(streak.get().data).toBe(4);
});

test('a refused token is renewed once for all who ask, and a session that has ended ends here too', async () => {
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
  expect(account.endLocalSession).toHaveBeenCalledOnce();
  expect(await change).toMatchObject({ ok: false });
});

test('nobody pays for what the one before them bought: a refused change goes out again for the same account alone', async () => {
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

test('changes go out one after another, show at once, and are taken back when they are refused', async () => {
  const streak = openStreak();
  void streak.load();
  await respondTo(0, { streak: 4 });
  const first = streak.post({ days: 3 }, { preview: () => 5 });
  const second = streak.post({ days: 9 }, { preview: (shown) => shown * 10 });
  expect(streak.get().data).toBe(50);
  await respondTo(1, { streak: 6 });
  expect([await first, sentRequests[1]?.body, streak.get().data]).toEqual([{ ok: true }, '{"days":3}', 60]);
  await respondTo(2, { ok: false, code: 'rate' });
  expect([await second, streak.get().data]).toEqual([{ ok: false, code: 'rate' }, 6]);
  account.token = '';
  expect(await streak.post({ days: 3 })).toEqual({ ok: false, code: 'auth' });
});

test('an answer that crossed a change never takes it back, and is asked for again', async () => {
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

test('a change whose answer was lost is looked up before anything else is sent, and never sent twice', async () => {
  const streak = openStreak();
  const buy = () => streak.post({ buy: 'saver' }, { isApplied: (ownedCount) => ownedCount === 1 });
  const unansweredPurchase = buy();
  await flushPromises();
  sentRequests[0]?.fail();
  await respondTo(1, { streak: 1 });
  expect(await unansweredPurchase).toEqual({ ok: true });

  // Nor when the service can't be asked at once.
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

  // The browser may have sent it twice by itself, and heard the second answer.
  const repeatedPurchase = buy();
  await respondTo(5, { ok: false, code: 'owned' });
  await respondTo(6, { streak: 1 });
  expect(await repeatedPurchase).toEqual({ ok: true });
  const refusedPurchase = buy();
  await respondTo(7, { ok: false, code: 'funds' });
  await respondTo(8, { streak: 0 });
  expect(await refusedPurchase).toEqual({ ok: false, code: 'funds' });
});

test('the next account never sees what the last one had, not even in a late reply', async () => {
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
