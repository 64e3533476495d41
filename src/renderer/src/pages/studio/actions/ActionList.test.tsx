// @vitest-environment happy-dom
import { act } from 'react';
import { createRoot } from 'react-dom/client';
import { expect, test, vi } from 'vitest';
import { loadAllTexts } from '../../../i18n/index.ts';
import { ActionList, type ListedAction } from './ActionList.tsx';

vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true);

const action = (id: string, more: Partial<ListedAction> = {}): ListedAction => ({
  id,
  words: id,
  group: 'help',
  card: <i>{id}</i>,
  ...more,
});

test('what the streamer changes in a filtered list stays under their hand until they filter anew', async () => {
  await loadAllTexts('en');
  const host = document.createElement('div');
  const root = createRoot(host);
  const draw = (...actions: ListedAction[]) =>
    act(() => root.render(<ActionList actions={actions} hasTeams />));
  const press = (name: string) =>
    act(() =>
      [...host.querySelectorAll('button')].find(({ textContent }) => textContent.startsWith(name))?.click(),
    );
  const shown = () => [...host.querySelectorAll('i')].map(({ textContent }) => textContent);

  const own = action('own', { isCustom: true, group: 'hurt', side: 1 });
  draw(own, action('heal', { isOff: true, side: 0 }), action('kick', { group: 'hurt' }));
  press('Hurt');
  expect(shown()).toEqual(['own', 'kick']);
  press('Off');
  expect(shown()).toEqual(['heal']);
  draw(own, action('heal', { side: 0 }), action('kick', { group: 'hurt' }));
  expect(shown()).toEqual(['heal']);
  press('All');
  press('Team 2');
  expect(shown()).toEqual(['own']);
  draw({ ...own, side: 0 }, action('heal', { side: 0 }), action('kick', { group: 'hurt' }));
  expect(shown()).toEqual(['own']);
  press('Team 1');
  expect(shown()).toEqual(['own', 'heal']);
  act(() => root.unmount());
});
