// @vitest-environment happy-dom
import { act } from 'react';
import { createRoot, type Root } from 'react-dom/client';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { CaptureWindowPage } from './CaptureWindowPage.tsx';

vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true);

let root: Root;
let host: HTMLElement;
let listeners: Map<string, (payload: unknown) => void>;
beforeEach(() => {
  listeners = new Map();
  const on = (channel: string, listener: (payload: unknown) => void) => {
    listeners.set(channel, listener);
    return () => {};
  };
  Object.assign(window, { desktop: { ipc: { on, invoke: async () => null } } });
  Object.assign(window, { innerWidth: 1080, innerHeight: 1920 });
  host = document.body.appendChild(document.createElement('div'));
  root = createRoot(host);
  act(() => root.render(<CaptureWindowPage />));
});
afterEach(() => act(() => root.unmount()));

test('the scene fills the window, even if the window was resized while the page was loading', () => {
  expect(host.querySelector<HTMLElement>('[style*="1920px"]')?.style.scale).toBe('1');
});

test('if the settings of a widget change while its page is loading, another page replaces it at once', async () => {
  const bounds = { x: 0, y: 0, width: 1, height: 1 };
  const sendScene = (title: string) =>
    listeners.get('studio:layout-updated')?.([{ id: 'top', url: `about:blank?title=${title}`, ...bounds }]);
  act(() => sendScene('My'));
  vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', false);
  sendScene('Mine');
  // Wait without giving the browser time to deliver messages from the widget's page.
  await Promise.resolve();
  vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true);
  expect(host.querySelector<HTMLIFrameElement>('[data-widget=top]')?.src).toContain('title=Mine');
});
