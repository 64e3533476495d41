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

interface Asked {
  token: string | null;
  body?: string;
  answer: (reply: unknown, status?: number) => void;
  fail: () => void;
}
const asked: Asked[] = [];
beforeEach(() => {
  vi.useFakeTimers();
  vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true);
  Object.assign(account, { token: 'a', renewed: 'b', userId: 'mia' });
  asked.length = 0;
  vi.stubGlobal(
    'fetch',
    (_path: string, { headers, body, signal }: { headers: Headers; body?: string; signal: AbortSignal }) =>
      new Promise((resolve, reject) => {
        const fail = () => reject(new TypeError('offline'));
        signal.addEventListener('abort', fail);
        asked.push({
          token: headers.get('authorization'),
          body,
          answer: (reply, status = 200) => resolve(new Response(JSON.stringify(reply), { status })),
          fail,
        });
      }),
  );
});
afterEach(() => vi.useRealTimers());

const settle = () => act(() => vi.advanceTimersByTimeAsync(0).then(() => {}));
/** Answers the nth request, from 0, once it has been sent. */
async function answer(place: number, reply: unknown, status?: number) {
  await settle();
  expect(asked.length).toBe(place + 1);
  asked[place]?.answer(reply, status);
  await settle();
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
  const host = document.createElement('div');
  const root = createRoot(host);
  act(() => root.render(<Streak />));
  const focus = () => act(() => void window.dispatchEvent(new Event('focus')));
  focus();
  await answer(0, { streak: 4 });
  expect([host.textContent, asked[0]?.token]).toEqual(['4', 'Bearer a']);

  vi.setSystemTime(Date.now() + 299_999);
  focus();
  await settle();
  expect(asked.length).toBe(1);
  vi.setSystemTime(Date.now() + 1);
  focus();
  await settle();
  asked[1]?.fail();
  await settle();
  expect([host.textContent, asked.length]).toEqual(['4', 2]);

  // Studio goes on showing it while the next account signs in.
  act(clearAccountData);
  expect(host.textContent).toBe('');
  await answer(2, { streak: 9 });
  expect(host.textContent).toBe('9');
  act(() => root.unmount());
  focus();
  await settle();
  expect(asked.length).toBe(3);
});

test('a page that nobody answers has its record as soon as the service is back, and stands still until then', async () => {
  const streak = openStreak();
  const told = vi.fn();
  const stop = streak.subscribe(told);
  void streak.load();
  for (const place of [0, 1, 2]) {
    await settle();
    asked[place]?.fail();
    await vi.advanceTimersByTimeAsync(10_000);
  }
  expect(told.mock.calls).toMatchObject([[{ isLoading: true }], [{ isLoading: false, isUnreachable: true }]]);
  await answer(3, { streak: 4 });
  expect(streak.get()).toEqual({ data: 4, isLoading: false, isUnreachable: false });

  void streak.load(true);
  await settle();
  asked[4]?.fail();
  stop();
  await vi.advanceTimersByTimeAsync(60_000);
  expect(asked.length).toBe(5);
});

test('a load for a reason that came during another is sent after it; what says the same is told to nobody', async () => {
  const streak = openStreak();
  const told = vi.fn();
  const stop = streak.subscribe(told);
  void streak.load();
  const forced = streak.load(true);
  await answer(0, { streak: 4 });
  expect(told.mock.calls).toMatchObject([[{ data: null, isLoading: true }], [{ data: 4, isLoading: false }]]);
  await answer(1, { streak: 4 });
  expect(await forced).toBe(true);
  expect(told).toHaveBeenCalledTimes(2);
  stop();
});

test('a service that never answers blocks the next request for 15 s at most', async () => {
  const streak = openStreak();
  const first = streak.load();
  await vi.advanceTimersByTimeAsync(15_000);
  expect(await first).toBe(false);
  expect(streak.get()).toEqual({ data: null, isLoading: false, isUnreachable: true });
  void streak.load();
  await answer(1, { streak: 4 });
  expect(streak.get().data).toBe(4);
});

test('a refused token is renewed once for all who ask, and a session that has ended ends here too', async () => {
  const [streak, league] = [openStreak(), openStreak()];
  void streak.load();
  void league.load();
  await settle();
  for (const request of asked) request.answer({}, 401);
  await settle();
  expect(asked.map(({ token }) => token)).toEqual(['Bearer a', 'Bearer a', 'Bearer b', 'Bearer b']);

  for (const request of asked) request.answer({ streak: 4 });
  await settle();
  account.renewed = '';
  const change = streak.post({ days: 3 });
  await answer(4, {}, 401);
  await vi.advanceTimersByTimeAsync(2000);
  expect(account.endLocalSession).toHaveBeenCalledOnce();
  expect(await change).toMatchObject({ ok: false });
});

test('nobody pays for what the one before them bought: a refused change goes out again for the same account alone', async () => {
  const wallet = openStreak();
  const purchase = wallet.post({ buy: 'saver' }, { isApplied: () => false });
  await settle();
  act(clearAccountData);
  Object.assign(account, { token: 'leo', userId: 'leo' });
  await answer(0, {}, 401);
  for (const request of asked.slice(1)) request.answer({ streak: 0 });
  expect(await purchase).toMatchObject({ ok: false });
  expect(asked.filter(({ body }) => body).map(({ token }) => token)).toEqual(['Bearer a']);
});

test('changes go out one after another, show at once, and are taken back when they are refused', async () => {
  const streak = openStreak();
  void streak.load();
  await answer(0, { streak: 4 });
  const first = streak.post({ days: 3 }, { preview: () => 5 });
  const second = streak.post({ days: 9 }, { preview: (shown) => shown * 10 });
  expect(streak.get().data).toBe(50);
  await answer(1, { streak: 6 });
  expect([await first, asked[1]?.body, streak.get().data]).toEqual([{ ok: true }, '{"days":3}', 60]);
  await answer(2, { ok: false, code: 'rate' });
  expect([await second, streak.get().data]).toEqual([{ ok: false, code: 'rate' }, 6]);
  account.token = '';
  expect(await streak.post({ days: 3 })).toEqual({ ok: false, code: 'auth' });
});

test('an answer that crossed a change never takes it back, and is asked for again', async () => {
  const streak = openStreak();
  void streak.load();
  await settle();
  const change = streak.post({ days: 3 });
  await settle();
  asked[1]?.answer({ streak: 5 });
  await change;
  asked[0]?.answer({ streak: 4 });
  await settle();
  expect(streak.get().data).toBe(5);
  await answer(2, { streak: 6 });
  expect(streak.get().data).toBe(6);
});

test('a change whose answer was lost is looked up before anything else is sent, and never sent twice', async () => {
  const streak = openStreak();
  const buy = () => streak.post({ buy: 'saver' }, { isApplied: (owned) => owned === 1 });
  const lost = buy();
  await settle();
  asked[0]?.fail();
  await answer(1, { streak: 1 });
  expect(await lost).toEqual({ ok: true });

  // Nor when the service can't be asked at once.
  const next = buy();
  await settle();
  asked[2]?.fail();
  await settle();
  asked[3]?.fail();
  expect(await next).toEqual({ ok: false, code: 'offline' });
  const again = buy();
  await answer(4, { streak: 1 });
  expect([await again, asked.length, asked[4]?.body]).toEqual([{ ok: true }, 5, undefined]);

  // The browser may have sent it twice by itself, and heard the second answer.
  const resent = buy();
  await answer(5, { ok: false, code: 'owned' });
  await answer(6, { streak: 1 });
  expect(await resent).toEqual({ ok: true });
  const refused = buy();
  await answer(7, { ok: false, code: 'funds' });
  await answer(8, { streak: 0 });
  expect(await refused).toEqual({ ok: false, code: 'funds' });
});

test('the next account never sees what the last one had, not even in a late reply', async () => {
  const streak = openStreak();
  void streak.load();
  await settle();
  clearAccountData();
  void streak.load();
  await settle();
  asked[0]?.answer({ streak: 4 });
  await settle();
  expect(streak.get()).toMatchObject({ data: null, isLoading: true });
  await answer(1, { streak: 9 });
  expect(streak.get()).toMatchObject({ data: 9, isLoading: false });
});
