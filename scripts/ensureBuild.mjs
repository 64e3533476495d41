import { spawnSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import { existsSync, readdirSync, readFileSync, statSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';

const SOURCES = ['src', 'local', 'scripts', 'resources', 'package-lock.json'];
const STAMP = 'out/.built-from';

/** Names, sizes and times of all sources: enough to see a change, and read in a moment. */
function stampOf(paths) {
  const hash = createHash('sha256');
  const add = (path) => {
    const about = statSync(path);
    if (about.isDirectory()) for (const name of readdirSync(path).toSorted()) add(join(path, name));
    else hash.update(`${path} ${about.size} ${about.mtimeMs}\n`);
  };
  for (const path of paths.filter(existsSync)) add(path);
  return hash.digest('hex');
}

/** Builds when something has changed since the last build. */
export function ensureBuild() {
  const stamp = stampOf(SOURCES);
  if (existsSync(STAMP) && readFileSync(STAMP, 'utf8') === stamp) return;
  console.log('Building Zanderloop (a few seconds) …');
  const { status } = spawnSync(process.execPath, ['scripts/build.mjs'], { stdio: 'inherit' });
  if (status !== 0) {
    console.error('The build failed; the lines above say where.');
    process.exit(1);
  }
  writeFileSync(STAMP, stamp);
}
