import { execFileSync } from 'node:child_process';
import { check } from './catalogue/check.mjs';
import { synchronise } from './catalogue/sync.mjs';
import { CATALOGUE, SOURCE } from './catalogue/tree.mjs';

const committed = new Map();
function committedEnglish(namespace) {
  if (!committed.has(namespace)) {
    let document;
    try {
      const name = `HEAD:${CATALOGUE}/${SOURCE}/${namespace}.json`;
      document = JSON.parse(execFileSync('git', ['show', name], { stdio: ['ignore', 'pipe', 'ignore'] }));
    } catch {
      // A new namespace, or a copy of the project without its history.
    }
    committed.set(namespace, document);
  }
  return committed.get(namespace);
}

/** `npm run catalogue` brings every locale to the English tree; `-- --check` only says whether all is well. */
if (!process.argv.includes('--check')) {
  const changed = synchronise(CATALOGUE, committedEnglish);
  console.log(
    changed.length > 0 ? `Brought up to date: ${changed.join(', ')}` : 'Nothing to bring up to date.',
  );
}
const faults = check();
for (const fault of faults) console.error(fault);
if (faults.length > 0) process.exitCode = 1;
