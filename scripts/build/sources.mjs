import { createHash } from 'node:crypto';
import { existsSync, readdirSync, readFileSync, statSync } from 'node:fs';
import { join } from 'node:path';

/**
 * The parts of a build, with the folders and files that each is built from. `local` also uses code of the
 * main process.
 */
const SOURCES = {
  main: ['src/main'],
  bridge: ['src/bridge'],
  page: ['src/renderer', 'src/models'],
  overlays: ['src/overlays', 'src/models'],
  local: ['local', 'src/main', 'scripts/browser.mjs'],
  gallery: ['src/renderer', 'src/models', 'src/overlays/fonts'],
};
const SHARED_SOURCES = ['src/shared', 'scripts/build', 'scripts/build.mjs', 'package-lock.json'];

export const PART_NAMES = Object.keys(SOURCES);
/** The parts that a running launcher needs. */
export const LAUNCHER_PARTS = PART_NAMES.filter((name) => name !== 'gallery');

/** The folder of each built part. The widget pages are inside the launcher page's folder. */
export const OUTPUT_FOLDERS = {
  main: 'out/main',
  bridge: 'out/bridge',
  page: 'out/renderer',
  overlays: join('out/renderer/overlays'),
  local: 'out/local',
  gallery: 'out/gallery',
};

/** Stores the hash of the sources that each part was last built from. */
export const HASHES_FILE = 'out/.built-from.json';

/**
 * Hashes the names, sizes and times of the files. This takes only a few milliseconds, and is enough to notice
 * changes.
 */
function hashFiles(paths) {
  const hash = createHash('sha1');
  const add = (path, entry) => {
    if (entry.isDirectory()) {
      for (const innerEntry of readdirSync(path, { withFileTypes: true }))
        add(join(path, innerEntry.name), innerEntry);
    } else {
      const { size, mtimeMs } = statSync(path, { throwIfNoEntry: false }) ?? {};
      hash.update(`${path} ${size} ${mtimeMs}\n`);
    }
  };
  for (const path of paths.filter(existsSync)) add(path, statSync(path));
  return hash.digest('hex');
}

export function hashSources() {
  const sharedHash = hashFiles(SHARED_SOURCES);
  return Object.fromEntries(PART_NAMES.map((name) => [name, `${sharedHash} ${hashFiles(SOURCES[name])}`]));
}

export function readHashesOfLastBuild() {
  try {
    return JSON.parse(readFileSync(HASHES_FILE, 'utf8'));
  } catch {
    return {};
  }
}
