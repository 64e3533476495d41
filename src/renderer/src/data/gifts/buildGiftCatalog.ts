import { builtInGiftIds } from '../../../../shared/builtInGifts.ts';
import { isRecord } from '../../../../shared/fields.ts';
import { giftFamilyKey } from '../../../../shared/giftFamilyKey.ts';
import type { GiftCatalogEntry, GiftFamilies } from '../../../../shared/records/bindings.ts';
import { toSearchText } from '../toSearchText.ts';

/** A gift as the gift pickers show it. */
export interface GiftWithAliases extends GiftCatalogEntry {
  /** The other ids under which TikTok sends this gift. */
  aliasIds?: readonly number[];
}

/** From a gift's id to all ids of its family. */
type FamilyByGiftId = ReadonlyMap<number, readonly number[]>;

/**
 * All known TikTok gifts. TikTok may send the same gift under several ids, which form a gift family. When the
 * gifts change, a new catalog is created.
 */
export interface GiftCatalog {
  /** Each gift once, sorted by price and name. */
  gifts: readonly GiftWithAliases[];
  /** One entry for each id, in the same order. Gifts with several ids have several entries. */
  giftsIncludingAliases: readonly GiftCatalogEntry[];
  /** The gift for each id. */
  byId: ReadonlyMap<number, GiftCatalogEntry>;
  families: GiftFamilies;
  /** For each id of a gift family, all ids of this family. Gifts with a single id are missing here. */
  familyByGiftId: FamilyByGiftId;
}

function isGift(raw: unknown): raw is GiftCatalogEntry {
  if (!isRecord(raw)) return false;
  const { id, name, coins, imageUrl } = raw;
  return (
    Number.isInteger(id) &&
    typeof name === 'string' &&
    name.trim() !== '' &&
    typeof coins === 'number' &&
    Number.isFinite(coins) &&
    coins >= 0 &&
    typeof imageUrl === 'string' &&
    imageUrl.startsWith('https://')
  );
}

/**
 * Whether the list is complete and all its gifts are valid. A single invalid gift means that the list is
 * damaged, so none of it is used.
 */
export function isValidGiftList(raw: unknown): raw is GiftCatalogEntry[] {
  return (
    Array.isArray(raw) &&
    raw.length > 0 &&
    raw.every(isGift) &&
    new Set(raw.map(({ id }) => id)).size === raw.length
  );
}

function findGiftsWithSeveralIds(gifts: readonly GiftCatalogEntry[]): GiftFamilies {
  const idsByKey = new Map<string, number[]>();
  for (const { id, name, coins, imageUrl } of gifts) {
    const key = id > 0 ? giftFamilyKey(name, coins, imageUrl) : null;
    if (key === null) continue;
    const ids = idsByKey.get(key);
    if (ids) ids.push(id);
    else idsByKey.set(key, [id]);
  }
  // Sort the ids of each gift: those in the games' default bindings come first. The first id then stands for
  // the whole gift family.
  const getRank = (id: number) => (builtInGiftIds.has(id) ? 0 : 1);
  const giftsWithSeveralIds = [...idsByKey]
    .filter(([, ids]) => ids.length > 1)
    .map(([key, ids]) => ({ key, ids: ids.toSorted((a, b) => getRank(a) - getRank(b) || a - b) }))
    .toSorted((a, b) => (a.ids[0] ?? 0) - (b.ids[0] ?? 0));
  return {
    families: giftsWithSeveralIds.map(({ ids }) => ids),
    keys: giftsWithSeveralIds.map(({ key }) => key),
  };
}

/** Finds the gift family of each id. */
const giftFamilyIndex = ({ families }: GiftFamilies): FamilyByGiftId =>
  new Map(families.flatMap((family) => family.map((id) => [id, family] as const)));

/** Keeps only the entry that represents each gift family. */
const collapseGiftFamilies = (
  gifts: readonly GiftCatalogEntry[],
  familyByGiftId: FamilyByGiftId,
): GiftWithAliases[] =>
  gifts.flatMap((gift) => {
    const [representativeId, ...aliasIds] = familyByGiftId.get(gift.id) ?? [];
    if (representativeId === undefined) return [gift];
    return representativeId === gift.id ? [{ ...gift, aliasIds }] : [];
  });

/** `entries` must be sorted by price and name. */
export function buildGiftCatalog(entries: readonly GiftCatalogEntry[]): GiftCatalog {
  const families = findGiftsWithSeveralIds(entries);
  const familyByGiftId = giftFamilyIndex(families);
  return {
    gifts: collapseGiftFamilies(entries, familyByGiftId),
    giftsIncludingAliases: entries,
    byId: new Map(entries.map((gift) => [gift.id, gift])),
    families,
    familyByGiftId,
  };
}

export const areGiftListsEqual = (
  first: readonly GiftCatalogEntry[],
  second: readonly GiftCatalogEntry[],
): boolean =>
  first.length === second.length &&
  first.every((gift, index) => {
    const otherGift = second[index];
    return (
      gift.id === otherGift?.id &&
      gift.name === otherGift.name &&
      gift.coins === otherGift.coins &&
      gift.imageUrl === otherGift.imageUrl
    );
  });

function matches({ id, name, aliasIds = [] }: GiftWithAliases, query: string): boolean {
  if (toSearchText(name).includes(query)) return true;
  return /^\d+$/.test(query) && [id, ...aliasIds].some((giftId) => String(giftId).includes(query));
}

/** Returns the first `maxCount` gifts whose name contains the text. Digits also find gifts by their ids. */
export function searchGifts(
  gifts: readonly GiftWithAliases[],
  searchText: string,
  maxCount: number,
): GiftWithAliases[] {
  const query = toSearchText(searchText.trim());
  const matchingGifts: GiftWithAliases[] = [];
  for (const gift of gifts) {
    if (matchingGifts.length === maxCount) break;
    if (matches(gift, query)) matchingGifts.push(gift);
  }
  return matchingGifts;
}
