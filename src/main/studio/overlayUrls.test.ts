import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import { expect, test } from 'vitest';
import { repairSavedOverlayUrl } from './overlayUrls.ts';

test('if the launcher is in a folder called "games", scenes keep its widgets, even those of a newer launcher', () => {
  const overlaysFolder = join(import.meta.dirname, 'games/zanderloop/overlays');
  const repairUrl = (file: string) =>
    repairSavedOverlayUrl(pathToFileURL(join(overlaysFolder, file)).href, overlaysFolder);
  expect(repairUrl('widget_of_next_year.html')).toMatch(/^file:.*\/overlays\/widget_of_next_year\.html$/);
  expect(repairUrl('../../pixie-climb/lightning.html')).toBe('zlgame://game/lightning.html');
});
