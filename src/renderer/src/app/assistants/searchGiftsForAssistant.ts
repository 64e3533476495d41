import type { GiftWithAliases } from '../../data/gifts/buildGiftCatalog.ts';

const DEFAULT_RESULTS = 20;
const MAX_RESULTS = 50;

/** Prepares a name for comparison: without accents, capitals and repeated spaces. */
export const normalizeGiftName = (name: string): string =>
  name
    .normalize('NFKD')
    .replace(/[\u0300-\u036f]/g, '')
    .toLowerCase()
    .replace(/\s+/g, ' ')
    .trim();

/**
 * Returns the gifts that match an AI assistant's query, in this order, each time with the cheapest first:
 * 1. gifts with exactly this name or id,
 * 2. names that start with the query,
 * 3. names that contain all words of the query.
 * Without a query, returns the cheapest gifts.
 */
export function searchGiftsForAssistant(
  gifts: readonly GiftWithAliases[],
  { query: rawQuery, limit: rawLimit }: Readonly<Record<string, unknown>>,
) {
  const limit = Math.trunc(Number(rawLimit));
  const maxResults = Number.isFinite(limit) && limit >= 1 ? Math.min(limit, MAX_RESULTS) : DEFAULT_RESULTS;
  const isText = typeof rawQuery === 'string' || typeof rawQuery === 'number';
  const query = isText ? normalizeGiftName(String(rawQuery)) : '';
  const id = /^\d+$/.test(query) ? Number(query) : null;
  const words = query.split(' ');
  const getRank = (gift: GiftWithAliases) => {
    const name = normalizeGiftName(gift.name);
    if (name === query || (id !== null && (gift.id === id || gift.aliasIds?.includes(id)))) return 0;
    if (name.startsWith(query)) return 1;
    return words.every((word) => name.includes(word)) ? 2 : null;
  };
  const cheapestFirst = gifts.toSorted((a, b) => a.coins - b.coins);
  const matches =
    query === ''
      ? cheapestFirst
      : [0, 1, 2].flatMap((rank) => cheapestFirst.filter((gift) => getRank(gift) === rank));
  return matches.slice(0, maxResults).map(({ id: giftId, name, coins }) => ({ id: giftId, name, coins }));
}
