// @vitest-environment happy-dom
import { act, createElement } from 'react';
import { createRoot } from 'react-dom/client';
import { expect, test, vi } from 'vitest';
import { useAnalytics } from './useAnalytics.ts';

test('loads the data again if the streamer returns on another day, but not on the same day', async () => {
  vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true);
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 2, 30, 22) });
  const load = vi.fn(() => Promise.resolve({ ok: true as const, data: 1 }));
  const Page = () => useAnalytics(load).data;
  const root = createRoot(document.createElement('div'));
  await act(async () => root.render(createElement(Page)));
  const getLoadCountAt = async (...time: [day: number, hour: number]) => {
    vi.setSystemTime(new Date(2026, 2, ...time));
    await act(async () => void window.dispatchEvent(new Event('focus')));
    return load.mock.calls.length;
  };
  expect([await getLoadCountAt(30, 23), await getLoadCountAt(31, 0), await getLoadCountAt(31, 9)]).toEqual([
    1, 2, 2,
  ]);
  act(() => root.unmount());
  vi.useRealTimers();
});
