// @vitest-environment happy-dom
import { act, createElement } from 'react';
import { createRoot } from 'react-dom/client';
import { expect, test, vi } from 'vitest';
import { DEFAULT_APP_SWITCHES } from '../../../../shared/records/launcher.ts';
import { normaliseAppPrefs, useAppSwitches } from './appPrefs.ts';

vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true);

test('a page shows preferences that another window has changed while the page was closed', () => {
  const host = document.createElement('div');
  const Page = () => String(useAppSwitches().autoUpdate);
  const open = () => {
    const root = createRoot(host);
    act(() => root.render(createElement(Page)));
    return () => act(() => root.unmount());
  };
  open()();
  localStorage.setItem('zl-app-prefs', '{"autoUpdate":false}');
  window.dispatchEvent(new StorageEvent('storage', { key: 'zl-app-prefs' }));
  open();
  expect(host.textContent).toBe('false');
});

test('only a stored true or false changes a switch', () => {
  expect(normaliseAppPrefs({ autoUpdate: false, notifications: 0, streakReminders: null })).toEqual({
    ...DEFAULT_APP_SWITCHES,
    autoUpdate: false,
    locale: 'en',
  });
});
