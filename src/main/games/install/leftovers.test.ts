import { existsSync, mkdirSync, mkdtempSync, rmSync, utimesSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { openGamesFolder } from './gamesFolder.ts';
import { removeLeftovers } from './leftovers.ts';

let root = '';
beforeEach(() => (root = mkdtempSync(join(tmpdir(), 'zl-leftovers-'))));
afterEach(() => rmSync(root, { recursive: true, force: true }));

test('removes what downloads have left, and neither games nor what is still on its way', async () => {
  const now = Date.now();
  const files = {
    'cube-meld/cube-meld.enc': true,
    'cube-meld/cube-meld.enc.old-1700000000000': false,
    'kite-loop/kite-loop.enc.tmp': false,
    'halo-stairs/halo-stairs.enc.tmp': true,
    'pixie-climb/pixie-climb.enc.tmp': true,
    'versions.json': true,
    'notes/mine.txt': true,
  };
  const path = (file: string) => join(root, 'games', file);
  for (const file of Object.keys(files)) {
    mkdirSync(dirname(path(file)), { recursive: true });
    writeFileSync(path(file), '');
    // Another launcher writes at this one.
    const age = file.startsWith('pixie') ? 5 : 3600;
    utimesSync(path(file), now / 1000 - age, now / 1000 - age);
  }
  const folder = openGamesFolder({
    userDataDir: root,
    resourcesDir: root,
    isPackaged: true,
    workingDir: root,
  });
  expect(await removeLeftovers(folder, (gameId) => gameId === 'halo-stairs', now)).toBe(true);
  expect(Object.fromEntries(Object.keys(files).map((file) => [file, existsSync(path(file))]))).toEqual(files);
});
