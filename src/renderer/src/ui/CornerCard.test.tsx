// @vitest-environment happy-dom
import { act } from 'react';
import { createRoot } from 'react-dom/client';
import { expect, test, vi } from 'vitest';
import { CornerCard } from './CornerCard.tsx';

test('a card in the corner closes after its time, even if the streamer goes on working', async () => {
  vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true);
  vi.useFakeTimers();
  const onAutoDismiss = vi.fn();
  const root = createRoot(document.createElement('div'));
  await act(async () =>
    root.render(
      <CornerCard autoDismissMs={4_000} onAutoDismiss={onAutoDismiss}>
        Thank your new follower
      </CornerCard>,
    ),
  );
  for (let second = 0; second < 5; second++) {
    document.dispatchEvent(new Event('pointermove'));
    vi.advanceTimersByTime(1_000);
  }
  expect(onAutoDismiss).toHaveBeenCalledOnce();
  act(() => root.unmount());
});
