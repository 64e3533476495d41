import { spawnSync } from 'node:child_process';
import { LAUNCHER_PARTS, readStamps, stampsOfSources } from './build/sources.mjs';

/** Builds the parts whose sources have changed since they were last built. */
export function ensureBuild(wanted = LAUNCHER_PARTS) {
  const now = stampsOfSources();
  const built = readStamps();
  const stale = wanted.filter((name) => now[name] !== built[name]);
  if (stale.length === 0) return;
  console.log('Building Zanderloop (a few seconds) …');
  const { status } = spawnSync(process.execPath, ['scripts/build.mjs', ...stale], { stdio: 'inherit' });
  if (status === 0) return;
  console.error('The build failed; the lines above say where.');
  process.exit(1);
}
