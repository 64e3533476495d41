import { spawnSync } from 'node:child_process';
import { LAUNCHER_PARTS, readHashesOfLastBuild, hashSources } from './build/sources.mjs';

/** Builds the parts whose sources have changed since the last build. */
export function ensureBuild(parts = LAUNCHER_PARTS) {
  const sourceHashes = hashSources();
  const builtHashes = readHashesOfLastBuild();
  const outdatedParts = parts.filter((name) => sourceHashes[name] !== builtHashes[name]);
  if (outdatedParts.length === 0) return;
  console.log('Building Zanderloop (a few seconds) …');
  const { status } = spawnSync(process.execPath, ['scripts/build.mjs', ...outdatedParts], {
    stdio: 'inherit',
  });
  if (status === 0) return;
  console.error('The build failed. The lines above say why.');
  process.exit(1);
}
