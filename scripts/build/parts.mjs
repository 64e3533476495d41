import { mkdirSync, readdirSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { buildElectronAndServiceReplacements } from './localReplacements.mjs';
import { buildPreloadScript, buildMain } from './main.mjs';
import { buildOverlays } from './overlays.mjs';
import { buildGallery, buildPage } from './page.mjs';
import { OUTPUT_FOLDERS, readHashesOfLastBuild, HASHES_FILE, hashSources } from './sources.mjs';

const BUILD_FUNCTIONS = {
  main: buildMain,
  bridge: buildPreloadScript,
  page: buildPage,
  overlays: buildOverlays,
  local: buildElectronAndServiceReplacements,
  gallery: buildGallery,
};

/** Times of files may be this much behind the system's clock, in ms. */
const CLOCK_LAG_MS = 100;

/**
 * Removes the files in a folder that the latest build hasn't written. It compares `ctime`, because on Windows
 * a copied file keeps the `mtime` of its original.
 */
function removeOldFiles(folder, buildStart) {
  for (const entry of readdirSync(folder, { withFileTypes: true })) {
    const path = join(folder, entry.name);
    if (path === OUTPUT_FOLDERS.overlays) continue;
    if (entry.isDirectory()) removeOldFiles(path, buildStart);
    else if (statSync(path).ctimeMs < buildStart) rmSync(path);
  }
}

/**
 * Builds the named parts. The folders aren't emptied first, because a launcher, the local services or
 * journeys may be using them.
 */
export async function buildParts(names) {
  const sourceHashes = hashSources();
  const buildStart = Date.now() - CLOCK_LAG_MS;
  await Promise.all(names.map((name) => BUILD_FUNCTIONS[name]()));
  for (const name of names) removeOldFiles(OUTPUT_FOLDERS[name], buildStart);
  const builtHashes = {
    ...readHashesOfLastBuild(),
    ...Object.fromEntries(names.map((name) => [name, sourceHashes[name]])),
  };
  mkdirSync(dirname(HASHES_FILE), { recursive: true });
  writeFileSync(HASHES_FILE, JSON.stringify(builtHashes));
}
