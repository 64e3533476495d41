import { buildParts } from './build/parts.mjs';
import { PART_NAMES } from './build/sources.mjs';

/** `npm run build` builds everything, `npm run build -- page overlays` only these two parts. */
const requestedParts = process.argv.slice(2);
const unknownParts = requestedParts.filter((name) => !PART_NAMES.includes(name));
if (unknownParts.length > 0) {
  console.error(`There is no part called ${unknownParts.join(' or ')}. Parts: ${PART_NAMES.join(', ')}.`);
  process.exit(2);
}
await buildParts(requestedParts.length > 0 ? requestedParts : PART_NAMES);
