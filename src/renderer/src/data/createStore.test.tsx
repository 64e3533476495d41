// @vitest-environment happy-dom
import { act } from 'react';
import { createRoot } from 'react-dom/client';
import { expect, test, vi } from 'vitest';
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
