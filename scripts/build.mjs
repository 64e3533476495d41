import { buildParts } from './build/parts.mjs';
import { PART_NAMES } from './build/sources.mjs';

/** `npm run build` makes everything, `npm run build -- page overlays` only those two. */
const wanted = process.argv.slice(2);
const unknown = wanted.filter((name) => !PART_NAMES.includes(name));
if (unknown.length > 0) {
  console.error(`No such part: ${unknown.join(', ')}. There are: ${PART_NAMES.join(', ')}.`);
  process.exit(2);
}
await buildParts(wanted.length > 0 ? wanted : PART_NAMES);
