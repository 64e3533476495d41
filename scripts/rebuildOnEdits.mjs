import { createHash } from 'node:crypto';
import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { setTimeout as wait } from 'node:timers/promises';
import { OUTPUT_FOLDERS, LAUNCHER_PARTS, readHashesOfLastBuild, hashSources } from './build/sources.mjs';

/**
 * How often the files are checked for changes, in ms. A check takes about 15 ms. Unlike the system's
 * notifications about changed files, it works on every kind of disk and misses nothing.
 */
const CHECK_INTERVAL_MS = 500;

function hashFolder(folder) {
  const hash = createHash('sha1');
  const files = existsSync(folder) ? readdirSync(folder, { recursive: true, withFileTypes: true }) : [];
  for (const file of files.filter((entry) => entry.isFile())) {
    const path = join(file.parentPath ?? file.path, file.name);
    hash.update(path).update(readFileSync(path));
  }
  return hash.digest('hex');
}

/**
 * Builds the parts whose files are edited from now on. Then calls `onChange` with those parts whose built
 * files have changed.
 */
export async function rebuildOnEdits(onChange) {
  // Import the build into this process: starting another process would take longer than building.
  const { buildParts } = await import('./build/parts.mjs');
  let lastHashes = readHashesOfLastBuild();
  for (;;) {
    await wait(CHECK_INTERVAL_MS);
    const sourceHashes = hashSources();
    const editedParts = LAUNCHER_PARTS.filter((name) => sourceHashes[name] !== lastHashes[name]);
    if (editedParts.length === 0) continue;
    lastHashes = sourceHashes;
    const oldContents = editedParts.map((name) => hashFolder(OUTPUT_FOLDERS[name]));
    try {
      await buildParts(editedParts);
    } catch (error) {
      console.error(
        `${error.message}\nThe build failed, so the launcher stays as it was. Your next edit starts another build.`,
      );
      continue;
    }
    const changedParts = editedParts.filter(
      (name, index) => hashFolder(OUTPUT_FOLDERS[name]) !== oldContents[index],
    );
    if (changedParts.length > 0) await onChange(changedParts);
  }
}
