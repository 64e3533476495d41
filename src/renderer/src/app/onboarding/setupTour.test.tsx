// @vitest-environment happy-dom
import { act } from 'react';
import { createRoot } from 'react-dom/client';
import { expect, test, vi } from 'vitest';

/**
 * Hoisted because vi.mock runs before the imports. The test changes userId on this one object to
 * switch accounts.
 */
const account = vi.hoisted(() => ({ userId: '' }));
vi.mock('../../data/account/accountSession.ts', () => ({
  getStreamer: () => account,
  useStreamer: () => ({ ...account }),
}));

test('a tour without an account belongs to the first account that signs in', async () => {
  vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true);
  // Must come before the import, because setupTour.ts reads storage while it loads.
  localStorage.setItem('zl-setup-tour', '{"gameId": "kite-loop", "clicked": {"gifts": true}}');
  const { useSetupTour } = await import('./setupTour.ts');
  const Tour = () => JSON.stringify(useSetupTour()?.clicked);
  const container = document.createElement('div');
  const root = createRoot(container);
  const renderFor = (userId: string) => {
    account.userId = userId;
    act(() => root.render(<Tour key={userId} />));
    return container.textContent;
  };
  renderFor('');
  // Mia claims the tour, so Leo sees nothing and Mia finds it again. The key mounts Tour anew for
  // each account.
  expect(['mia', 'leo', 'mia'].map(renderFor)).toEqual(['{"gifts":true}', '', '{"gifts":true}']);
});
