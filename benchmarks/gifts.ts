// Measures how much memory the launcher needs to count each viewer's likes, and for how long large gift lists
// block its main process.
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setFlagsFromString } from 'node:v8';
import { runInNewContext } from 'node:vm';
import { BindingCounters } from '../src/main/gifts/bindingCounters.ts';
import { normaliseGiftList, openGiftCatalogueStore } from '../src/main/gifts/giftCatalogue.ts';
import { createGiftIdLookup } from '../src/main/gifts/giftFamilies.ts';
import { openSettingsStores } from '../src/main/stores/stores.ts';
import { mergeGiftLists } from '../src/shared/mergeGiftLists.ts';
import { reportResult } from './measure/reportResult.ts';

setFlagsFromString('--expose-gc');
const collectGarbage = runInNewContext('gc') as () => void;
const measureHeap = () => {
  collectGarbage();
  return process.memoryUsage().heapUsed / 1e6;
};

const VIEWERS = 50_000;
const BOUND_ACTIONS = 8;
const bindings = Object.fromEntries(
  Array.from({ length: BOUND_ACTIONS }, (_, n) => [`action-${n}`, { type: 'likesUser', threshold: 100 + n }]),
);
/** Creates a new string each time, as if it came from a message. Otherwise V8 could share the memory. */
const createHandle = (n: number) => Buffer.from(`viewer.number_${n}`).toString();

const heapAtStart = measureHeap();
const counters = new BindingCounters();
let slowestMs = 0;
for (let round = 0; round < 3; round++) {
  for (let viewer = 0; viewer < VIEWERS; viewer++) {
    const start = performance.now();
    counters.countEvents('tiktok:like', { count: 7, sender: createHandle(viewer) }, bindings);
    slowestMs = Math.max(slowestMs, performance.now() - start);
  }
}
const countersMb = measureHeap() - heapAtStart;
counters.reset();
const remainingMb = measureHeap() - heapAtStart;

const baselineMap = new Map<string, number>();
for (let viewer = 0; viewer < VIEWERS; viewer++) baselineMap.set(createHandle(viewer), 7);
const baselineMb = measureHeap() - heapAtStart - remainingMb;
baselineMap.clear();
reportResult(`gifts: counting the likes of ${VIEWERS} viewers for ${BOUND_ACTIONS} actions needs`, {
  value: countersMb,
  limit: 100,
  unit: 'MB',
  baseline: { 'a plain map of the viewers': baselineMb },
});
reportResult('gifts: after a reset, the counters still need', { value: remainingMb, limit: 1, unit: 'MB' });
reportResult('gifts: counting the slowest like takes', { value: slowestMs, limit: 50 });

/** Measure each synchronous step: gifts that arrive meanwhile must wait for it. */
const folder = mkdtempSync(join(tmpdir(), 'zl-bench-'));
const measureTime = (run: () => unknown) => {
  const start = performance.now();
  run();
  return performance.now() - start;
};
try {
  const stores = openSettingsStores(folder);
  const families = createGiftIdLookup(stores);
  const record = {
    families: Array.from({ length: 3000 }, (_, n) => [3 * n + 1, 3 * n + 2, 3 * n + 3]),
    keys: Array.from({ length: 3000 }, (_, n) => `gift number ${n}|${n}|picture-${n}`),
  };
  const page = { page: null, isGone: () => true, reply() {} };
  const familiesMs = measureTime(() => {
    families.handlers['gifts:families'](page, record);
    families.familyById(1);
  });

  const store = openGiftCatalogueStore(stores);
  const rawGifts = Array.from({ length: 5000 }, (_, n) => ({
    id: n + 1,
    name: `Gift ${(n * 7919) % 5000}`,
    diamond_count: n % 500,
    image: { url_list: [`https://p16.tiktokcdn.com/img/${n}.png`] },
  }));
  let gifts: ReturnType<typeof normaliseGiftList> = [];
  // In the launcher, gifts can be handled between these three steps. So only the longest one counts.
  const listMs = Math.max(
    measureTime(() => (gifts = normaliseGiftList(rawGifts))),
    measureTime(() => store.update((old) => ({ ...old, gifts: mergeGiftLists(old.gifts, gifts) }))),
    measureTime(() => store.get()),
  );
  const baselineMs = measureTime(() => JSON.parse(JSON.stringify([record, rawGifts])));
  const baseline = { 'copying both lists as JSON': baselineMs };
  reportResult('gifts: while 3,000 gift families are saved, a gift waits for', {
    value: familiesMs,
    limit: 50,
    baseline,
  });
  reportResult("gifts: while a room's list of 5,000 gifts is saved, a gift waits for", {
    value: listMs,
    limit: 50,
    baseline,
  });
} finally {
  rmSync(folder, { recursive: true, force: true });
}
