import { spawnSync } from 'node:child_process';
import { existsSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { createHash } from 'node:crypto';

const STAMP_FILE = 'node_modules/.installed-for';

const createStamp = () => createHash('sha256').update(readFileSync('package-lock.json')).digest('hex');

/**
 * With an older version of Node, npm leaves out some programs without a warning, and the build fails later.
 */
function checkNodeVersion() {
  const { node: requiredVersions } = JSON.parse(readFileSync('package.json', 'utf8')).engines;
  const [major, minor] = process.versions.node.split('.').map(Number);
  const isSupported = requiredVersions.split('||').some((range) => {
    const [from, fromMinor] = range.match(/\d+/g).map(Number);
    return major === from ? minor >= fromMinor : major > from && !range.includes('^');
  });
  if (isSupported) return;
  console.error(
    `Zanderloop needs Node ${requiredVersions.replace('||', 'or')}; this is ${process.versions.node}.`,
  );
  process.exit(1);
}

/** Installs the packages that `package-lock.json` lists, unless they are installed already. */
export function ensurePackages() {
  checkNodeVersion();
  const stamp = createStamp();
  if (existsSync(STAMP_FILE) && readFileSync(STAMP_FILE, 'utf8') === stamp) return;
  console.log('Installing packages (about half a minute, once) …');
  // `npm install` updates the packages in place, so that other running commands can still use them. `npm ci`
  // deletes them first. It is needed if npm's own list of the packages is missing: npm writes this list last,
  // so an earlier installation was interrupted, and some packages may be incomplete.
  const npmCommand = existsSync('node_modules/.package-lock.json') ? 'install' : 'ci';
  // Start npm through the shell, because its file name differs between systems.
  const { status } = spawnSync(`npm ${npmCommand} --no-audit --no-fund --loglevel=error`, {
    stdio: ['ignore', 'ignore', 'inherit'],
    shell: true,
  });
  if (status !== 0) {
    console.error(
      'The packages could not be installed. Check the connection to the npm registry, then run the command again.',
    );
    process.exit(1);
  }
  // Delete the file first: several copies of the project may share their packages' files by hard links, and
  // writing would change them all.
  rmSync(STAMP_FILE, { force: true });
  writeFileSync(STAMP_FILE, stamp);
}
