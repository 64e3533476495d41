/** The latest used comes last. */
const images = new Map<string, Promise<HTMLImageElement | null>>();
/** A long stream brings tens of thousands of profile pictures. */
const KEPT = 400;

/** A picture ready to draw, or null: a missing one degrades to a shape and isn't asked for again. */
export const loadImage = (url: string): Promise<HTMLImageElement | null> => {
  if (!url) return Promise.resolve(null);
  let loading = images.get(url);
  if (!loading) {
    loading = new Promise((resolve) => {
      const image = new Image();
      image.decoding = 'async';
      image.onload = () => resolve(image);
      image.onerror = () => resolve(null);
      image.src = url;
    });
  }
  images.delete(url);
  images.set(url, loading);
  const [oldest] = images.keys();
  if (images.size > KEPT && oldest !== undefined) images.delete(oldest);
  return loading;
};
