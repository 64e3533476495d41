import type { PickerGift } from '../../data/gifts/buildGiftCatalog.ts';

const USUAL = 20;
const MOST = 50;

/** As names are compared: without accents, capitals and doubled blanks. */
export const normalizeGiftName = (name: string): string =>
  name
    .normalize('NFKD')
    .replace(/[\u0300-\u036f]/g, '')
    .toLowerCase()
    .replace(/\s+/g, ' ')
    .trim();

/** The cheapest first; of those that fit, the exact ones, then those that begin so, then those that hold all words. */
export function searchGifts(
  gifts: readonly PickerGift[],
  { query: rawQuery, limit: rawLimit }: Readonly<Record<string, unknown>>,
) {
  const limit = Math.trunc(Number(rawLimit));
  const most = Number.isFinite(limit) && limit >= 1 ? Math.min(limit, MOST) : USUAL;
  const isText = typeof rawQuery === 'string' || typeof rawQuery === 'number';
  const query = isText ? normalizeGiftName(String(rawQuery)) : '';
  const id = /^\d+$/.test(query) ? Number(query) : null;
  const words = query.split(' ');
  const rankOf = (gift: PickerGift) => {
    const name = normalizeGiftName(gift.name);
    if (name === query || (id !== null && (gift.id === id || gift.aliasIds?.includes(id)))) return 0;
    if (name.startsWith(query)) return 1;
    return words.every((word) => name.includes(word)) ? 2 : null;
  };
  const cheapestFirst = gifts.toSorted((one, other) => one.coins - other.coins);
  const found =
    query === ''
      ? cheapestFirst
      : [0, 1, 2].flatMap((rank) => cheapestFirst.filter((gift) => rankOf(gift) === rank));
  return found.slice(0, most).map(({ id: giftId, name, coins }) => ({ id: giftId, name, coins }));
}
