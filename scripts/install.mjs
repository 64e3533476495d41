import { spawnSync } from 'node:child_process';
import { existsSync, readFileSync, writeFileSync } from 'node:fs';
import { createHash } from 'node:crypto';

const STAMP = 'node_modules/.installed-for';

const wantedStamp = () => createHash('sha256').update(readFileSync('package-lock.json')).digest('hex');

/** Brings in the packages that the lock file names, unless they are here already. */
export function ensurePackages() {
  const stamp = wantedStamp();
  if (existsSync(STAMP) && readFileSync(STAMP, 'utf8') === stamp) return;
  console.log('Installing packages (about half a minute, once) …');
  const npm = process.platform === 'win32' ? 'npm.cmd' : 'npm';
  // A folder that others may be working with is brought up to date in place, never emptied.
  const way = existsSync('node_modules') ? 'install' : 'ci';
  const { status } = spawnSync(npm, [way, '--no-audit', '--no-fund', '--loglevel=error'], {
    stdio: ['ignore', 'ignore', 'inherit'],
    shell: process.platform === 'win32',
  });
  if (status !== 0) {
    console.error(
      'The packages could not be installed. Is the npm registry within reach? Then run this again.',
    );
    process.exit(1);
  }
  writeFileSync(STAMP, stamp);
}
