import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setFlagsFromString } from 'node:v8';
import { runInNewContext } from 'node:vm';
import { BindingCounters } from '../src/main/gifts/bindingCounters.ts';
import { normaliseGiftList, openGiftCatalogue } from '../src/main/gifts/giftCatalogue.ts';
import { createGiftFamilyIndex } from '../src/main/gifts/giftFamilies.ts';
import { openStores } from '../src/main/stores/stores.ts';
import { mergeGiftLists } from '../src/shared/mergeGiftLists.ts';

setFlagsFromString('--expose-gc');
const collect = runInNewContext('gc') as () => void;
const heap = () => {
  collect();
  return process.memoryUsage().heapUsed / 1e6;
};

const VIEWERS = 50_000;
const RULES = 8;
const bindings = Object.fromEntries(
  Array.from({ length: RULES }, (_, n) => [`action-${n}`, { type: 'likesUser', threshold: 100 + n }]),
);
/** As they come out of a message: each a text of its own. */
const handleOf = (n: number) => Buffer.from(`viewer.number_${n}`).toString();

const empty = heap();
const counters = new BindingCounters();
let slowest = 0;
for (let round = 0; round < 3; round++) {
  for (let viewer = 0; viewer < VIEWERS; viewer++) {
    const start = performance.now();
    counters.onLike(bindings, 7, handleOf(viewer));
    slowest = Math.max(slowest, performance.now() - start);
  }
}
const full = heap() - empty;
counters.reset();
const left = heap() - empty;

const bare = new Map<string, number>();
for (let viewer = 0; viewer < VIEWERS; viewer++) bare.set(handleOf(viewer), 7);
const plain = heap() - empty - left;
bare.clear();
console.log(
  `gifts: the likes of ${VIEWERS} viewers for ${RULES} actions take ${full.toFixed(1)} MB, a bare map of the viewers ${plain.toFixed(1)} MB; a launch leaves ${left.toFixed(1)} MB; the slowest like took ${slowest.toFixed(1)} ms`,
);
if (full > 100 || left > 1 || slowest > 50) process.exitCode = 1;

/** Whatever is done in one go holds up the gifts that come in meanwhile. */
const folder = mkdtempSync(join(tmpdir(), 'zl-bench-'));
const timed = (run: () => unknown) => {
  const start = performance.now();
  run();
  return performance.now() - start;
};
try {
  const stores = openStores(folder);
  const families = createGiftFamilyIndex(stores);
  const record = {
    families: Array.from({ length: 3000 }, (_, n) => [3 * n + 1, 3 * n + 2, 3 * n + 3]),
    keys: Array.from({ length: 3000 }, (_, n) => `gift number ${n}|${n}|picture-${n}`),
  };
  const page = { page: null, isGone: () => true, reply() {} };
  const told = timed(() => {
    families.handlers['gifts:families'](page, record);
    families.familyById(1);
  });

  const store = openGiftCatalogue(stores);
  const list = Array.from({ length: 5000 }, (_, n) => ({
    id: n + 1,
    name: `Gift ${(n * 7919) % 5000}`,
    diamond_count: n % 500,
    image: { url_list: [`https://p16.tiktokcdn.com/img/${n}.png`] },
  }));
  let gifts: ReturnType<typeof normaliseGiftList> = [];
  // One turn of the event loop each.
  const captured = Math.max(
    timed(() => (gifts = normaliseGiftList(list))),
    timed(() => store.change((old) => ({ ...old, gifts: mergeGiftLists(old.gifts, gifts) }))),
    timed(() => store.value()),
  );
  const parsed = timed(() => JSON.parse(JSON.stringify([record, list])));
  console.log(
    `gifts: 3000 families hold up a gift for ${told.toFixed(1)} ms, a room's list of 5000 gifts for ${captured.toFixed(1)} ms, copying both as JSON for ${parsed.toFixed(1)} ms`,
  );
  if (Math.max(told, captured) > 50) process.exitCode = 1;
} finally {
  rmSync(folder, { recursive: true, force: true });
}
