import { rmSync } from 'node:fs';
import { buildLocal } from './build/local.mjs';
import { buildBridge, buildMain } from './build/main.mjs';
import { buildOverlays } from './build/overlays.mjs';
import { buildPage } from './build/page.mjs';

const PARTS = {
  main: buildMain,
  bridge: buildBridge,
  page: buildPage,
  overlays: buildOverlays,
  local: buildLocal,
};

/** `npm run build` makes everything, `npm run build -- page overlays` only those two. */
const wanted = process.argv.slice(2);
const unknown = wanted.filter((name) => !(name in PARTS));
if (unknown.length > 0) {
  console.error(`No such part: ${unknown.join(', ')}. There are: ${Object.keys(PARTS).join(', ')}.`);
  process.exit(2);
}
if (wanted.length === 0) rmSync('out', { recursive: true, force: true });
await Promise.all((wanted.length > 0 ? wanted : Object.keys(PARTS)).map((name) => PARTS[name]()));
