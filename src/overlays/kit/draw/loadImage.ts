/** The latest used comes last. */
const images = new Map<string, Promise<HTMLImageElement | null>>();
/** A long stream brings tens of thousands of profile pictures. */
const KEPT = 400;
const AGAIN_MS = 2_000;

const ask = (url: string): Promise<HTMLImageElement | null> =>
  new Promise((resolve) => {
    const image = new Image();
    image.decoding = 'async';
    image.onload = () => resolve(image);
    image.onerror = () => resolve(null);
    image.src = url;
  });

/** A widget's own picture on a page that has come over a line, which may be down for a moment. */
export const comesOverLine = (url: string): boolean => {
  try {
    return location.protocol.startsWith('http') && new URL(url, location.href).origin === location.origin;
  } catch {
    // Whatever a profile says is its picture.
    return false;
  }
};

const load = async (url: string): Promise<HTMLImageElement | null> => {
  for (;;) {
    const image = await ask(url);
    if (image || !comesOverLine(url)) return image;
    const answer = await fetch(url).catch(() => null);
    if (answer) return answer.ok ? ask(url) : null;
    // Given up, it would be missing all evening.
    await new Promise((next) => setTimeout(next, AGAIN_MS));
  }
};

/**
 * A picture ready to draw, or null: a missing one degrades to a shape and isn't asked for again. While the line is down,
 * the answer waits.
 */
export const loadImage = (url: string): Promise<HTMLImageElement | null> => {
  if (!url) return Promise.resolve(null);
  const loading = images.get(url) ?? load(url);
  images.delete(url);
  images.set(url, loading);
  const [oldest] = images.keys();
  if (images.size > KEPT && oldest !== undefined) images.delete(oldest);
  return loading;
};
