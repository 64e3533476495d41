import { mkdirSync, readdirSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { buildLocal } from './local.mjs';
import { buildBridge, buildMain } from './main.mjs';
import { buildOverlays } from './overlays.mjs';
import { buildPage } from './page.mjs';
import { readStamps, STAMPS, stampsOfSources } from './sources.mjs';

const OVERLAYS = 'out/renderer/overlays';
const PARTS = {
  main: { build: buildMain, folder: 'out/main' },
  bridge: { build: buildBridge, folder: 'out/bridge' },
  page: { build: buildPage, folder: 'out/renderer' },
  overlays: { build: buildOverlays, folder: OVERLAYS },
  local: { build: buildLocal, folder: 'out/local' },
};

/** The clock that files are dated by may lag behind. */
const LAG_MS = 100;

/** Whatever a build has not written again belongs to an earlier one. */
function sweep(folder, before) {
  for (const entry of readdirSync(folder, { withFileTypes: true })) {
    const path = join(folder, entry.name);
    if (path === OVERLAYS) continue;
    if (entry.isDirectory()) sweep(path, before);
    else if (statSync(path).mtimeMs < before) rmSync(path);
  }
}

/** In place, never emptied first: a launcher, its practice world and journeys may be running from the same folder. */
export async function buildParts(names) {
  const stamps = stampsOfSources();
  const began = Date.now() - LAG_MS;
  await Promise.all(names.map((name) => PARTS[name].build()));
  for (const name of names) sweep(PARTS[name].folder, began);
  const built = { ...readStamps(), ...Object.fromEntries(names.map((name) => [name, stamps[name]])) };
  mkdirSync(dirname(STAMPS), { recursive: true });
  writeFileSync(STAMPS, JSON.stringify(built));
}
