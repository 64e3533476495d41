// @vitest-environment happy-dom
import { act } from 'react';
import { createRoot } from 'react-dom/client';
import { expect, test, vi } from 'vitest';
import { CapturePage } from './CapturePage.tsx';

vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true);

test('the scene fills the window, which has grown while the page was getting ready', () => {
  Object.assign(window, { desktop: { ipc: { on: () => () => {}, invoke: async () => null } } });
  Object.assign(window, { innerWidth: 1080, innerHeight: 1920 });
  const host = document.body.appendChild(document.createElement('div'));
  act(() => createRoot(host).render(<CapturePage />));
  expect(host.querySelector<HTMLElement>('[style*="1920px"]')?.style.scale).toBe('1');
});
