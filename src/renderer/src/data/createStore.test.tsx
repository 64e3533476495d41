// @vitest-environment happy-dom
import { act } from 'react';
import { createRoot } from 'react-dom/client';
import { expect, test, vi } from 'vitest';
import { createStore, useStore } from './createStore.ts';

vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true);

test('a store is connected while it has listeners, and an error in one listener does not stop the others', () => {
  const log: unknown[] = [];
  const store = createStore({ coins: 1, name: 'mia' }, () => {
    log.push('on');
    return () => log.push('off');
  });
  const consoleError = vi.spyOn(console, 'error').mockImplementation(() => {});
  const unsubscribers = [
    store.subscribe(() => {
      throw new Error('broken');
    }),
    store.subscribe(({ coins, name }) => log.push(`${name} ${coins}`)),
  ];
  store.change({ coins: 2 });
  store.set(store.get());
  for (const stop of [...unsubscribers, ...unsubscribers]) stop();
  store.change({ coins: 3 });
  expect(log).toEqual(['on', 'mia 2', 'off']);
  expect(consoleError).toHaveBeenCalledOnce();
  consoleError.mockRestore();
});

test('a component that selects a part of the state renders only when that part changes', () => {
  const store = createStore({ coins: 1, name: 'mia' });
  let renderCount = 0;
  const Coins = () => {
    renderCount += 1;
    return useStore(store, ({ coins }) => coins);
  };
  const container = document.createElement('div');
  const root = createRoot(container);
  act(() => root.render(<Coins />));
  act(() => store.change({ name: 'ben' }));
  expect([container.textContent, renderCount]).toEqual(['1', 1]);
  act(() => store.change({ coins: 2 }));
  expect([container.textContent, renderCount]).toEqual(['2', 2]);
  act(() => root.unmount());
});
