import type { GiftCatalogEntry } from './records/bindings.ts';

const english = new Intl.Collator('en');

/** Of one gift, the entry in the last list counts. By price, then by name. */
export function mergeGiftLists(...lists: (readonly GiftCatalogEntry[])[]): GiftCatalogEntry[] {
  const gifts = new Map(lists.flat().map((gift) => [gift.id, gift]));
  return [...gifts.values()].sort(
    (a, b) => a.coins - b.coins || english.compare(a.name, b.name) || a.id - b.id,
  );
}
