import { expect, test, vi } from 'vitest';
import { repairSavedOverlayUrl } from './overlayUrls.ts';

vi.mock(import('../windows/shippedFiles.ts'), async (original) => ({
  ...(await original()),
  OVERLAYS_FOLDER: '/games/zanderloop/overlays',
}));

test('if the launcher is in a folder called "games", scenes keep its widgets, even those of a newer launcher', () => {
  const url = 'file:///games/zanderloop/overlays/widget_of_next_year.html?n=1';
  expect(repairSavedOverlayUrl(url)).toBe(url);
  expect(repairSavedOverlayUrl('file:///games/pixie-climb/lightning.html')).toBe(
    'zlgame://game/lightning.html',
  );
});
