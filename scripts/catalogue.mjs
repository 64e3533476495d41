import { check } from './catalogue/check.mjs';
import { synchronise } from './catalogue/sync.mjs';

/** `npm run catalogue` brings every locale to the English tree; `-- --check` only says whether all is well. */
if (!process.argv.includes('--check')) {
  const changed = synchronise();
  console.log(
    changed.length > 0 ? `Brought up to date: ${changed.join(', ')}` : 'Nothing to bring up to date.',
  );
}
const faults = check();
for (const fault of faults) console.error(fault);
if (faults.length > 0) process.exitCode = 1;
