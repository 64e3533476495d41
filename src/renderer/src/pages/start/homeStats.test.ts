// @vitest-environment happy-dom
import { act, createElement } from 'react';
import { createRoot } from 'react-dom/client';
import { expect, test, vi } from 'vitest';
import { clearAccountData } from '../../data/account/clearOnAccountChange.ts';
import { readAllStreamersStats, useLastStream } from './homeStats.ts';

const account = vi.hoisted(() => ({ userId: 'mia', responses: [] as ((coins: number) => void)[] }));
vi.mock('../../data/account/accountSession.ts', () => ({ getStreamer: () => account }));
vi.mock('../../data/account/queryDatabase.ts', () => ({
  queryDatabase: () =>
    new Promise((resolve) =>
      account.responses.push((total_coins) =>
        resolve({ ok: true, rows: [{ started_at: '2026-12-24T20:00:00Z', total_coins }] }),
      ),
    ),
}));
vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true);

test("after a change of account, the previous account's stream isn't shown, even if it arrives late", async () => {
  const LastStream = () => String(useLastStream()?.coins);
  const host = document.createElement('div');
  const render = () => {
    const root = createRoot(host);
    act(() => root.render(createElement(LastStream)));
    return () => act(() => root.unmount());
  };
  const close = render();
  close();
  account.userId = 'ben';
  clearAccountData();
  render();
  await act(async () => account.responses[1]?.(7));
  await act(async () => account.responses[0]?.(70));
  expect(host.textContent).toBe('7');
});

test('the figures are whole and never negative, and a reply without them gives null', () => {
  const today = { streamers: 5.9, gifters: -3, hoursWatched: '12' };
  const expectedPulse = { windowHours: 24, streamers: 5, gifters: 0, hoursWatched: 0 };
  expect(readAllStreamersStats({ windowHours: 0, today })).toEqual(expectedPulse);
  for (const broken of [null, {}, { today: [] }]) expect(readAllStreamersStats(broken)).toBeNull();
});
