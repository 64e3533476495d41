// @vitest-environment happy-dom
import { act } from 'react';
import { createRoot } from 'react-dom/client';
import { beforeEach, expect, test, vi } from 'vitest';
import type { GiftBindings } from '../../../../shared/records/bindings.ts';
import { setActionTrigger, useGameBindings } from './gameActions.ts';

// React warns about updates wrapped in `act` unless this flag tells it that the environment
// supports them.
vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true);

/**
 * Reads stay open until a test settles them by index, in the order of the requests. That lets a
 * test make a change between a request and its response.
 */
const readRequests: { respond: (bindings: GiftBindings) => void; fail: (reason: Error) => void }[] = [];
const savedBindings: GiftBindings[] = [];
let notifyBindingsChanged = (_change: { gameId: string }) => {};
let notifySettingsApplied = () => {};
beforeEach(() => {
  readRequests.length = 0;
  savedBindings.length = 0;
  Object.assign(window, {
    desktop: {
      ipc: {
        send() {},
        on(channel: string, listener: () => void) {
          if (channel === 'studio:copy-applied') notifySettingsApplied = listener;
          return () => {};
        },
      },
    },
    api: {
      getGiftBindings: () =>
        new Promise<GiftBindings>((respond, fail) => {
          readRequests.push({ respond, fail });
        }),
      // Bindings without any entry would be saved through `resetGiftBindings`, which this api
      // doesn't have, so a change in these tests must leave at least one binding.
      setGiftBindings: (_gameId: string, bindings: GiftBindings) =>
        Promise.resolve(savedBindings.push(bindings)),
      onStudioBindingsChanged(listener: typeof notifyBindingsChanged) {
        notifyBindingsChanged = listener;
        return () => {};
      },
    },
  });
});

/**
 * The stores in gameActions.ts are created once, when the module loads, and `beforeEach` doesn't
 * reset them. So each test needs a game id of its own, or it would start with the data of an
 * earlier one.
 */
function openPage(gameId: string) {
  const Shown = () => {
    const { data, isLoading } = useGameBindings(gameId);
    return isLoading ? 'loading' : JSON.stringify(data);
  };
  const container = document.createElement('div');
  const root = createRoot(container);
  // `act` also runs the effects, so the page has subscribed and sent its first read request before
  // this function returns.
  act(() => root.render(<Shown />));
  return { text: () => container.textContent, close: () => act(() => root.unmount()) };
}

test('a response that was requested before a change does not undo the change', async () => {
  const page = openPage('kite-loop');
  await act(async () => readRequests[0]?.respond({ bubble: 1 }));
  // Starts the second read, which is still open when the streamer binds `train`. Its response
  // lacks `train` and must be dropped.
  act(() => notifyBindingsChanged({ gameId: 'kite-loop' }));
  act(() => setActionTrigger('kite-loop', 'train', 2));
  await act(async () => readRequests[1]?.respond({ bubble: 1 }));
  expect(page.text()).toBe('{"bubble":1,"train":2}');

  // The changed bindings may have come from the account, so they are read again.
  act(() => notifyBindingsChanged({ gameId: 'pixie-climb' }));
  // This third request exists because the outdated response was dropped and the bindings were read
  // again. The event for the other game adds no request, so the total stays at 3.
  await act(async () => readRequests[2]?.respond({ bubble: 3 }));
  expect(page.text()).toBe('{"bubble":3}');
  expect([readRequests.length, savedBindings]).toEqual([3, [{ bubble: 1, train: 2 }]]);
  page.close();
});

test('bindings of another account are not saved with the next change', async () => {
  const page = openPage('cube-meld');
  await act(async () => readRequests[0]?.respond({ theirs: 1 }));
  // The new account has no bindings for this game, so there is no event that they have changed. The page only
  // learns that the account's settings were applied, and must read the bindings again.
  act(() => notifySettingsApplied());
  // The empty response must replace `{ theirs: 1 }`. If the old data stayed, the next change would
  // save `{ theirs: 1, ours: 2 }`.
  await act(async () => readRequests[1]?.respond({}));
  act(() => setActionTrigger('cube-meld', 'ours', 2));
  expect(savedBindings).toEqual([{ ours: 2 }]);
  page.close();
});

test('bindings that could not be read are requested again, and cannot be overwritten before that', async () => {
  // Must come before the page opens, so that the retry after the failed read is scheduled on the
  // fake clock.
  vi.useFakeTimers();
  const page = openPage('wire-snip');
  await act(async () => readRequests[0]?.fail(new Error('busy')));
  act(() => setActionTrigger('wire-snip', 'ice', 1));
  expect([page.text(), savedBindings]).toEqual(['loading', []]);
  // The retry comes one second after the failure. With a shorter wait there would be no
  // `readRequests[1]`, and the `?.` below would skip the response without an error.
  await act(() => vi.advanceTimersByTimeAsync(1_000));
  await act(async () => readRequests[1]?.respond({ slap: 4 }));
  act(() => setActionTrigger('wire-snip', 'ice', 1));
  expect(savedBindings).toEqual([{ slap: 4, ice: 1 }]);
  page.close();
  vi.useRealTimers();
});
