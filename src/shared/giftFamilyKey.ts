/** The file's own name: without folders, without what the image host appends, without its ending. */
const stemOf = (address: string) =>
  (address.split(/[?#]/, 1)[0] ?? '')
    .replace(/^.*\//s, '')
    .replace(/~.*$/s, '')
    .replace(/\.[a-z0-9]+$/i, '')
    .trim()
    .toLowerCase();

/**
 * TikTok sends one gift under several ids: they share their name, price and picture. Null when one of these is
 * missing, and nothing can be said.
 */
export function giftFamilyKey(name: string, coins: unknown, image: string): string | null {
  const price = Math.round(Number(coins));
  const words = name.normalize('NFKC').trim().replace(/\s+/g, ' ').toLowerCase();
  const stem = stemOf(image);
  return words && stem && price >= 0 && Number.isFinite(price) ? `${words}|${price}|${stem}` : null;
}
