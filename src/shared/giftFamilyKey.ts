/**
 * Returns the name of the image's file, without folders, query and extension. TikTok's image server adds "~"
 * and the image's size to the name, for instance "rose~tplv-obj.png": this is removed, too.
 */
const getImageName = (url: string) =>
  (url.split(/[?#]/, 1)[0] ?? '')
    .replace(/^.*\//s, '')
    .replace(/~.*$/s, '')
    .replace(/\.[a-z0-9]+$/i, '')
    .trim()
    .toLowerCase();

/**
 * Returns a key that all ids of the same gift have in common. TikTok may send one gift under several ids, but
 * always with the same name, price and picture. Example: "rose|1|eba3a9bb85c33e017f3648eaf88d7189". Null if
 * one of the three is missing.
 */
export function giftFamilyKey(name: string, coins: unknown, image: string): string | null {
  const price = Math.round(Number(coins));
  const normalizedName = name.normalize('NFKC').trim().replace(/\s+/g, ' ').toLowerCase();
  const imageName = getImageName(image);
  return normalizedName && imageName && price >= 0 && Number.isFinite(price)
    ? `${normalizedName}|${price}|${imageName}`
    : null;
}
