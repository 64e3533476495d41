import { builtInGiftIds } from '../../../../shared/builtInGifts.ts';
import { isRecord } from '../../../../shared/fields.ts';
import { giftFamilyKey } from '../../../../shared/giftFamilyKey.ts';
import type { GiftCatalogEntry, GiftFamilies } from '../../../../shared/records/bindings.ts';
import { toSearchText } from '../toSearchText.ts';

/** A gift as a picker lists it. */
export interface PickerGift extends GiftCatalogEntry {
  /** The other ids that TikTok sends it under. */
  aliasIds?: readonly number[];
}

type FamilyIndex = ReadonlyMap<number, readonly number[]>;

/** TikTok's gifts, as far as they are known; replaced whole, never changed. */
export interface GiftCatalog {
  /** Each gift once, by price and name. */
  gifts: readonly PickerGift[];
  /** Once for each id, in the same order. */
  all: readonly GiftCatalogEntry[];
  /** Under every id that it is sent under. */
  byId: ReadonlyMap<number, GiftCatalogEntry>;
  families: GiftFamilies;
  /** The whole family of each id that belongs to one. */
  familyOf: FamilyIndex;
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

/** One bad row refuses the whole list: it was cut, or isn't what it seems. */
export function isValidGiftList(raw: unknown): raw is GiftCatalogEntry[] {
  return (
    Array.isArray(raw) &&
    raw.length > 0 &&
    raw.every(isGift) &&
    new Set(raw.map(({ id }) => id)).size === raw.length
  );
}

function findFamilies(gifts: readonly GiftCatalogEntry[]): GiftFamilies {
  const byKey = new Map<string, number[]>();
  for (const { id, name, coins, imageUrl } of gifts) {
    const key = id > 0 ? giftFamilyKey(name, coins, imageUrl) : null;
    if (key === null) continue;
    const ids = byKey.get(key);
    if (ids) ids.push(id);
    else byKey.set(key, [id]);
  }
  // The ids that games ship with come first: they stand for their family.
  const rank = (id: number) => (builtInGiftIds.has(id) ? 0 : 1);
  const found = [...byKey]
    .filter(([, ids]) => ids.length > 1)
    .map(([key, ids]) => ({ key, ids: ids.toSorted((a, b) => rank(a) - rank(b) || a - b) }))
    .toSorted((a, b) => (a.ids[0] ?? 0) - (b.ids[0] ?? 0));
  return { families: found.map(({ ids }) => ids), keys: found.map(({ key }) => key) };
}

const giftFamilyIndex = ({ families }: GiftFamilies): FamilyIndex =>
  new Map(families.flatMap((family) => family.map((id) => [id, family] as const)));

/** Of each family the one that stands for it. */
const collapseGiftFamilies = (gifts: readonly GiftCatalogEntry[], familyOf: FamilyIndex): PickerGift[] =>
  gifts.flatMap((gift) => {
    const [first, ...aliasIds] = familyOf.get(gift.id) ?? [];
    if (first === undefined) return [gift];
    return first === gift.id ? [{ ...gift, aliasIds }] : [];
  });

/** `all` by price and name. */
export function buildGiftCatalog(all: readonly GiftCatalogEntry[]): GiftCatalog {
  const families = findFamilies(all);
  const familyOf = giftFamilyIndex(families);
  return {
    gifts: collapseGiftFamilies(all, familyOf),
    all,
    byId: new Map(all.map((gift) => [gift.id, gift])),
    families,
    familyOf,
  };
}

export const areGiftListsEqual = (
  one: readonly GiftCatalogEntry[],
  other: readonly GiftCatalogEntry[],
): boolean =>
  one.length === other.length &&
  one.every((gift, index) => {
    const next = other[index];
    return (
      gift.id === next?.id &&
      gift.name === next.name &&
      gift.coins === next.coins &&
      gift.imageUrl === next.imageUrl
    );
  });

function matches({ id, name, aliasIds = [] }: PickerGift, query: string): boolean {
  if (toSearchText(name).includes(query)) return true;
  return /^\d+$/.test(query) && [id, ...aliasIds].some((one) => String(one).includes(query));
}

/** The first gifts with the words in their name, or with the digits in one of their ids. */
export function searchGifts(gifts: readonly PickerGift[], typed: string, most: number): PickerGift[] {
  const query = toSearchText(typed.trim());
  const found: PickerGift[] = [];
  for (const gift of gifts) {
    if (found.length === most) break;
    if (matches(gift, query)) found.push(gift);
  }
  return found;
}
