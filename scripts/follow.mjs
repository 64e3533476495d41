import { createHash } from 'node:crypto';
import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { setTimeout as wait } from 'node:timers/promises';
import { FOLDERS, LAUNCHER_PARTS, readStamps, stampsOfSources } from './build/sources.mjs';

/** Looking takes some 15 ms. Unlike the systems' own watchers it misses nothing, on any kind of disk. */
const LOOK_EVERY_MS = 500;

function contentOf(folder) {
  const hash = createHash('sha1');
  const files = existsSync(folder) ? readdirSync(folder, { recursive: true, withFileTypes: true }) : [];
  for (const file of files.filter((entry) => entry.isFile())) {
    const path = join(file.parentPath ?? file.path, file.name);
    hash.update(path).update(readFileSync(path));
  }
  return hash.digest('hex');
}

/** Builds what is edited from now on, and tells which parts of the build came out different. */
export async function followEdits(onChange) {
  // Kept at hand: a process of its own would take longer to start than to build.
  const { buildParts } = await import('./build/parts.mjs');
  let seen = readStamps();
  for (;;) {
    await wait(LOOK_EVERY_MS);
    const now = stampsOfSources();
    const edited = LAUNCHER_PARTS.filter((name) => now[name] !== seen[name]);
    if (edited.length === 0) continue;
    seen = now;
    const before = edited.map((name) => contentOf(FOLDERS[name]));
    try {
      await buildParts(edited);
    } catch (error) {
      console.error(`${error.message}\nThe launcher goes on as it was; the next edit is tried again.`);
      continue;
    }
    const changed = edited.filter((name, index) => contentOf(FOLDERS[name]) !== before[index]);
    if (changed.length > 0) await onChange(changed);
  }
}
