// @vitest-environment happy-dom
import { act } from 'react';
import { createRoot } from 'react-dom/client';
import { expect, test, vi } from 'vitest';
import { loadAllTexts } from '../i18n/index.ts';
import { PageErrorBoundary } from './PageErrorBoundary.tsx';

vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true);

test('an error in one page does not affect the rest of the window, and the page can be loaded again', async () => {
  await loadAllTexts('en');
  let isDamaged = true;
  const Page = () => {
    if (isDamaged) throw new Error('A damaged record');
    return 'Sounds';
  };
  const container = document.createElement('div');
  const root = createRoot(container, { onCaughtError() {} });
  act(() =>
    root.render(
      <>
        Overlay
        <PageErrorBoundary>
          <Page />
        </PageErrorBoundary>
      </>,
    ),
  );
  expect(container.textContent).toContain('OverlayThis page can');
  isDamaged = false;
  act(() => container.querySelector('button')?.click());
  expect(container.textContent).toBe('OverlaySounds');
  act(() => root.unmount());
});
