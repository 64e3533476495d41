import { spawnSync } from 'node:child_process';
import { existsSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { createHash } from 'node:crypto';

const STAMP = 'node_modules/.installed-for';

const wantedStamp = () => createHash('sha256').update(readFileSync('package-lock.json')).digest('hex');

/** The lowest version that the building and checking tools run on: earlier ones lack functions that they import. */
function requireNode() {
  const { node: wanted } = JSON.parse(readFileSync('package.json', 'utf8')).engines;
  const [major, minor] = wanted.match(/\d+/g).map(Number);
  const [ownMajor, ownMinor] = process.versions.node.split('.').map(Number);
  if (ownMajor > major || (ownMajor === major && ownMinor >= minor)) return;
  console.error(`Zanderloop needs Node ${major}.${minor} or newer; this is Node ${process.versions.node}.`);
  process.exit(1);
}

/** Brings in the packages that the lock file names, unless they are here already. */
export function ensurePackages() {
  requireNode();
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
  // Clones on one machine may share their packages' files.
  rmSync(STAMP, { force: true });
  writeFileSync(STAMP, stamp);
}
