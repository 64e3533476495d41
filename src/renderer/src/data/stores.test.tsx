// @vitest-environment happy-dom
import { act } from 'react';
import { createRoot } from 'react-dom/client';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { createAccountRecord, forgetAccountRecords, useAccountRecord } from './account/accountRecord.ts';
import { createStore, useStore } from './createStore.ts';

vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true);

test('a store is connected while somebody listens, and one broken listener never stops the others', () => {
  const log: unknown[] = [];
  const store = createStore({ coins: 1, name: 'mia' }, () => {
    log.push('on');
    return () => log.push('off');
  });
  const complain = vi.spyOn(console, 'error').mockImplementation(() => {});
  const stops = [
    store.subscribe(() => {
      throw new Error('broken');
    }),
    store.subscribe(({ coins, name }) => log.push(`${name} ${coins}`)),
  ];
  store.change({ coins: 2 });
  store.set(store.get());
  for (const stop of [...stops, ...stops]) stop();
  store.change({ coins: 3 });
  expect(log).toEqual(['on', 'mia 2', 'off']);
  expect(complain).toHaveBeenCalledOnce();
  complain.mockRestore();
});

test('a component that picks a part is drawn again only when that part changes', () => {
  const store = createStore({ coins: 1, name: 'mia' });
  let drawn = 0;
  const Coins = () => {
    drawn += 1;
    return useStore(store, ({ coins }) => coins);
  };
  const host = document.createElement('div');
  const root = createRoot(host);
  act(() => root.render(<Coins />));
  act(() => store.change({ name: 'ben' }));
  expect([host.textContent, drawn]).toEqual(['1', 1]);
  act(() => store.change({ coins: 2 }));
  expect([host.textContent, drawn]).toEqual(['2', 2]);
  act(() => root.unmount());
});

interface Asked {
  token: string | null;
  body?: string;
  answer: (reply: unknown) => void;
  fail: () => void;
}
const asked: Asked[] = [];
beforeEach(() => {
  vi.useFakeTimers();
  asked.length = 0;
  vi.stubGlobal(
    'fetch',
    (_path: string, { headers, body }: { headers: Headers; body?: string }) =>
      new Promise((resolve, reject) =>
        asked.push({
          token: headers.get('authorization'),
          body,
          answer: (reply) => resolve(new Response(JSON.stringify(reply))),
          fail: () => reject(new TypeError('offline')),
        }),
      ),
  );
});
afterEach(() => vi.useRealTimers());

const openStreak = () =>
  createAccountRecord({
    path: () => '/api/streak',
    freshMs: 300_000,
    read: (reply) => (reply as { streak?: number }).streak ?? null,
  });
const settle = () => act(() => vi.advanceTimersByTimeAsync(0).then(() => {}));

test('a record loads when it shows, again on focus once it has aged, and keeps what it has when that fails', async () => {
  const streak = openStreak();
  const Streak = () => useAccountRecord(streak, 'a').data;
  const host = document.createElement('div');
  const root = createRoot(host);
  act(() => root.render(<Streak />));
  const focus = () => act(() => void window.dispatchEvent(new Event('focus')));
  focus();
  expect(asked.map(({ token }) => token)).toEqual(['Bearer a']);
  asked[0]?.answer({ streak: 4 });
  await settle();
  expect(host.textContent).toBe('4');

  vi.setSystemTime(Date.now() + 299_999);
  focus();
  expect(asked.length).toBe(1);
  vi.setSystemTime(Date.now() + 1);
  focus();
  asked[1]?.fail();
  await settle();
  expect([host.textContent, asked.length, streak.get().loading]).toEqual(['4', 2, false]);
  act(() => root.unmount());
  focus();
  expect(asked.length).toBe(2);
});

test.for([
  ['a new record', (request: Asked) => request.answer({ streak: 5 }), { ok: true }, 5],
  [
    'a refusal',
    (request: Asked) => request.answer({ ok: false, code: 'rate' }),
    { ok: false, code: 'rate' },
    4,
  ],
  ['an answer without a reason', (request: Asked) => request.answer({}), { ok: false, code: 'error' }, 4],
  ['no answer', (request: Asked) => request.fail(), { ok: false, code: 'offline' }, 4],
] as const)('a change that ends in %s', async ([, ends, result, streakAfter]) => {
  const streak = openStreak();
  expect(await streak.post({ days: 3 })).toEqual({ ok: false, code: 'auth' });
  const loaded = streak.load('a');
  asked[0]?.answer({ streak: 4 });
  await loaded;
  const posted = streak.post({ days: 3 });
  expect(asked[1]?.body).toBe('{"days":3}');
  if (asked[1]) ends(asked[1]);
  expect(await posted).toEqual(result);
  expect(streak.get().data).toBe(streakAfter);
});

test('an answer from before a change never takes the change back', async () => {
  const streak = openStreak();
  const loaded = streak.load('a');
  const posted = streak.post({ days: 3 });
  asked[1]?.answer({ streak: 5 });
  await posted;
  asked[0]?.answer({ streak: 4 });
  await loaded;
  expect(streak.get()).toMatchObject({ data: 5, loading: false });
});

test('the next account never sees what the last one had, not even in a late reply', async () => {
  const streak = openStreak();
  const first = streak.load('a');
  forgetAccountRecords();
  const second = streak.load('b');
  asked[0]?.answer({ streak: 4 });
  await first;
  expect(streak.get()).toMatchObject({ data: null, loading: true, token: 'b' });
  asked[1]?.answer({ streak: 9 });
  await second;
  expect(streak.get()).toMatchObject({ data: 9, loading: false });
});
