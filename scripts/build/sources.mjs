import { createHash } from 'node:crypto';
import { existsSync, readdirSync, readFileSync, statSync } from 'node:fs';
import { join } from 'node:path';

/** The parts of a build, and the folders that each is made from. The room and the host borrow from the main process. */
const SOURCES = {
  main: ['src/main'],
  bridge: ['src/bridge'],
  page: ['src/renderer', 'src/models'],
  overlays: ['src/overlays', 'src/models'],
  local: ['local', 'src/main', 'scripts/browser.mjs'],
  gallery: ['src/renderer', 'src/models', 'src/overlays/fonts'],
};
const FOR_ALL = ['src/shared', 'scripts/build', 'scripts/build.mjs', 'package-lock.json'];

export const PART_NAMES = Object.keys(SOURCES);
/** What a running launcher needs. */
export const LAUNCHER_PARTS = PART_NAMES.filter((name) => name !== 'gallery');

/** Where each part goes. The widget pages lie inside the launcher page's folder. */
export const FOLDERS = {
  main: 'out/main',
  bridge: 'out/bridge',
  page: 'out/renderer',
  overlays: join('out/renderer/overlays'),
  local: 'out/local',
  gallery: 'out/gallery',
};

/** What each part was last built from. */
export const STAMPS = 'out/.built-from.json';

/** Names, sizes and times of the sources: enough to see a change, and read in a few milliseconds. */
function stampOf(paths) {
  const hash = createHash('sha1');
  const add = (path, entry) => {
    if (entry.isDirectory()) {
      for (const inner of readdirSync(path, { withFileTypes: true })) add(join(path, inner.name), inner);
    } else {
      const { size, mtimeMs } = statSync(path, { throwIfNoEntry: false }) ?? {};
      hash.update(`${path} ${size} ${mtimeMs}\n`);
    }
  };
  for (const path of paths.filter(existsSync)) add(path, statSync(path));
  return hash.digest('hex');
}

export function stampsOfSources() {
  const forAll = stampOf(FOR_ALL);
  return Object.fromEntries(PART_NAMES.map((name) => [name, `${forAll} ${stampOf(SOURCES[name])}`]));
}

export function readStamps() {
  try {
    return JSON.parse(readFileSync(STAMPS, 'utf8'));
  } catch {
    return {};
  }
}
