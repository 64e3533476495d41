// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest';
import { builtInGifts } from '../../../../shared/builtInGifts.ts';
import type { TikTokGiftCatalog, GiftCatalogEntry } from '../../../../shared/records/bindings.ts';
import { searchGifts, isValidGiftList } from './buildGiftCatalog.ts';

/**
 * `fields` is spread last, so it can replace any default. The image address contains the name, so
 * gifts with different names also get different images.
 */
const gift = (id: number, name = `Gift ${id}`, fields: Partial<GiftCatalogEntry> = {}): GiftCatalogEntry => ({
  id,
  name,
  coins: 1,
  imageUrl: `https://img.example/${name}.png~tplv-obj.webp`,
  ...fields,
});

// Unlike `test.each`, `test.for` doesn't spread an inner array into arguments, so `list` is the
// whole list. A price of 0 is allowed.
test.for([[gift(1)], [gift(1), gift(2, 'Rose', { coins: 0 })]])('the list %j is valid', (list) =>
  expect(isValidGiftList(list)).toBe(true),
);

test.for([
  null,
  [],
  [gift(1), gift(1)],
  [gift(1), gift(2, ' ')],
  [gift(1), gift(2, 'Rose', { coins: -1 })],
  [gift(1), gift(2, 'Rose', { imageUrl: 'http://img.example/rose.png' })],
  [gift(1), gift(1.5)],
])('the list %j is invalid because of one gift', (list) => expect(isValidGiftList(list)).toBe(false));

/**
 * Contains the built-in gifts because a stored list that is shorter than theirs is ignored at the
 * next start. Gift 900 is a second id of the gift 5655: only spaces, case and the ending of the
 * image address differ.
 */
const serverGifts = [
  ...builtInGifts.map(({ id, name, coins }) => gift(id, name, { coins })),
  gift(900, ' rose ', { imageUrl: 'https://img.example/Rose.webp?x=1' }),
  gift(31, 'Galaxy Two'),
];

async function openCatalog(serverResponses: unknown[], captured?: TikTokGiftCatalog) {
  // The module reads the stored gifts and keeps the time of the last refresh when it is imported.
  // Only a fresh import acts like a newly opened page.
  vi.resetModules();
  const listeners: { catalog?: (catalog: TikTokGiftCatalog) => void } = {};
  const families: unknown[] = [];
  const fetchMock = vi.fn(() => Promise.resolve(Response.json(serverResponses.shift())));
  vi.stubGlobal('fetch', fetchMock);
  Object.assign(window, {
    api: {
      getCapturedGiftCatalog: () =>
        Promise.resolve(captured ?? { gifts: [], capturedAt: null, learnedIds: [] }),
      onGiftCatalog(listener: (catalog: TikTokGiftCatalog) => void) {
        listeners.catalog = listener;
        return () => delete listeners.catalog;
      },
      setGiftFamilies: (giftFamilies: unknown) => families.push(giftFamilies),
    },
  });
  const store = await import('./giftCatalog.ts');
  const stop = store.keepGiftCatalogUpdated();
  await vi.waitFor(() => expect(families).not.toEqual([]));
  // Starts no second request: it returns the one that `keepGiftCatalogUpdated` began, or undefined
  // if that has already finished.
  await store.refreshServerGifts();
  return { ...store, families, fetched: fetchMock, heard: listeners, stop };
}

test('a gift with two ids is listed once and found by both, and an invalid list does not replace the valid one', async () => {
  localStorage.clear();
  // Only the date is faked, because the six-hour limit compares `Date.now()` values. Timers stay
  // real, so `vi.waitFor` can keep polling.
  vi.useFakeTimers({ toFake: ['Date'] });
  const {
    getGiftCatalog,
    giftById,
    refreshServerGifts,
    families,
    fetched: fetchMock,
    stop,
  } = await openCatalog([
    { gifts: serverGifts, updatedAt: 'one' },
    { gifts: [...serverGifts.slice(1), gift(77, '')] },
  ]);
  const { gifts } = getGiftCatalog();
  const findRows = (query: string) =>
    searchGifts(gifts, query, 200).map(({ id, aliasIds }) => [id, aliasIds]);
  expect(findRows('900')).toEqual([[5655, [900]]]);
  expect(findRows('galaxy')).toEqual([
    [31, undefined],
    [11046, undefined],
  ]);
  expect(families.at(-1)).toEqual({ families: [[5655, 900]], keys: ['rose|1|rose'] });

  // No request is running and six hours haven't passed, so there is nothing to wait for.
  expect(refreshServerGifts()).toBeUndefined();
  // The limit is checked with `<`, so a refresh is allowed again from exactly six hours on.
  vi.setSystemTime(Date.now() + 6 * 3_600_000);
  await refreshServerGifts();
  expect(fetchMock).toHaveBeenCalledTimes(2);
  // `toBe` checks for the same array: the nameless gift 77 makes the whole second list invalid, so
  // the catalog isn't even rebuilt.
  expect(getGiftCatalog().gifts).toBe(gifts);
  expect(giftById(900)?.name).toBe(' rose ');
  stop();

  // Another page starts with the gifts that this one has stored.
  const nextPage = await openCatalog(['offline']);
  // The response "offline" contains no gift list, so gift 900 can only come from `localStorage`,
  // which is deliberately not cleared here.
  expect(nextPage.giftById(900)).not.toBeNull();
  nextPage.stop();
  vi.useRealTimers();
});

test("a gift from a room's list has priority over the web service's, and that over one learned from a viewer", async () => {
  // Otherwise the gifts stored by the previous test would count as the web service's gifts from
  // the start.
  localStorage.clear();
  const {
    giftById,
    heard: listeners,
    stop,
  } = await openCatalog([{ gifts: [gift(1, 'served'), gift(2, 'served')] }], {
    gifts: [gift(1, 'listed'), gift(2, 'learned'), gift(3, 'learned'), gift(5655, 'learned')],
    capturedAt: null,
    learnedIds: [2, 3, 5655],
  });
  const names = () => [1, 2, 3, 5655].map((id) => giftById(id)?.name);
  // Gift 1 is in the room's list and gift 2 is served, which beats learned. Gifts 3 and 5655
  // aren't served, so the learned entry wins, even over the built-in 5655.
  expect(names()).toEqual(['listed', 'served', 'learned', 'learned']);
  // An empty list is invalid and is ignored as a whole, so it clears neither the room's gifts nor
  // the learned ones.
  listeners.catalog?.({ gifts: [], capturedAt: 'later', learnedIds: [] });
  expect(names()).toEqual(['listed', 'served', 'learned', 'learned']);
  stop();
});
