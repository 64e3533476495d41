// @vitest-environment happy-dom
import { act } from 'react';
import { createRoot } from 'react-dom/client';
import { expect, test, vi } from 'vitest';
import { loadAllTexts } from '../../../i18n/index.ts';
import { ActionList, type ListedAction } from './ActionList.tsx';

vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true);

const createAction = (id: string, fields: Partial<ListedAction> = {}): ListedAction => ({
  id,
  searchText: id,
  group: 'help',
  card: <i>{id}</i>,
  ...fields,
});

test('an action that the streamer edits stays in the filtered list until the filter is changed', async () => {
  await loadAllTexts('en');
  const host = document.createElement('div');
  const root = createRoot(host);
  const renderList = (...actions: ListedAction[]) =>
    act(() => root.render(<ActionList actions={actions} hasTeams />));
  const clickButton = (name: string) =>
    act(() =>
      [...host.querySelectorAll('button')].find(({ textContent }) => textContent.startsWith(name))?.click(),
    );
  const getShownIds = () => [...host.querySelectorAll('i')].map(({ textContent }) => textContent);

  const customAction = createAction('own', { isCustom: true, group: 'hurt', side: 1 });
  renderList(
    customAction,
    createAction('heal', { isOff: true, side: 0 }),
    createAction('kick', { group: 'hurt' }),
  );
  clickButton('Hurt');
  expect(getShownIds()).toEqual(['own', 'kick']);
  clickButton('Off');
  expect(getShownIds()).toEqual(['heal']);
  renderList(customAction, createAction('heal', { side: 0 }), createAction('kick', { group: 'hurt' }));
  expect(getShownIds()).toEqual(['heal']);
  clickButton('All');
  clickButton('Team 2');
  expect(getShownIds()).toEqual(['own']);
  renderList(
    { ...customAction, side: 0 },
    createAction('heal', { side: 0 }),
    createAction('kick', { group: 'hurt' }),
  );
  expect(getShownIds()).toEqual(['own']);
  clickButton('Team 1');
  expect(getShownIds()).toEqual(['own', 'heal']);
  act(() => root.unmount());
});
