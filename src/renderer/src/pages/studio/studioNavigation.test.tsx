// @vitest-environment happy-dom
import { act } from 'react';
import { createRoot } from 'react-dom/client';
import { expect, test, vi } from 'vitest';
import { useStudioNavigation, useWaitingChanges } from './studioNavigation.ts';

const { reportRunningGame } = await vi.hoisted(async () => {
  const { createStore, useStore } = await import('../../data/createStore.ts');
  const localGames = createStore<object>({ running: { game: false, gameId: null } });
  vi.doMock('../../data/games/localGames.ts', () => ({
    getLocalGames: localGames.get,
    useLocalGames: (select: (state: object) => unknown) => useStore(localGames, select),
  }));
  return { reportRunningGame: (gameId: string) => localGames.set({ running: { game: true, gameId } }) };
});

test('the page "Actions" shows a started game at once if it was empty, but replaces another game only in a pause', () => {
  vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true);
  vi.useFakeTimers();
  const Page = () => {
    useWaitingChanges();
    return useStudioNavigation(({ actionsGame }) => actionsGame ?? 'no game');
  };
  const root = createRoot(document.body);
  const movePointer = () => document.dispatchEvent(new Event('pointermove'));
  movePointer();
  act(() => root.render(<Page />));
  expect(document.body.textContent).toBe('no game');
  act(() => reportRunningGame('cube-meld'));
  expect(document.body.textContent).toBe('cube-meld');
  movePointer();
  act(() => reportRunningGame('kite-loop'));
  expect(document.body.textContent).toBe('cube-meld');
  act(() => void vi.advanceTimersByTime(1_000));
  expect(document.body.textContent).toBe('kite-loop');
  act(() => root.unmount());
  vi.useRealTimers();
});
