import type { GiftCatalogEntry } from './records/bindings.ts';

const englishCollator = new Intl.Collator('en');

/**
 * Merges the lists, sorted by price and then by name. If a gift is in several lists, its entry in the last
 * one is used.
 */
export function mergeGiftLists(...lists: (readonly GiftCatalogEntry[])[]): GiftCatalogEntry[] {
  const gifts = new Map(lists.flat().map((gift) => [gift.id, gift]));
  return [...gifts.values()].sort(
    (a, b) => a.coins - b.coins || englishCollator.compare(a.name, b.name) || a.id - b.id,
  );
}
