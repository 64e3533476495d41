const HUES = [346, 22, 45, 96, 168, 199, 231, 272, 310] as const;

/** A picture for a viewer without one. A name always gets the same, so a jar of faces never changes colors. */
export const avatarFallback = (name: string): string => {
  const text = name || '?';
  let sum = 0;
  for (let i = 0; i < text.length; i++) sum = (Math.imul(sum, 31) + text.charCodeAt(i)) >>> 0;
  // A whole character: half an emoji can't be written into an address, nor a control character into a drawing.
  const [first = ''] = text.replace(/^@/, '');
  const letter = first.toUpperCase().replace(/[<>&"'\p{C}]/u, '') || '?';
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="96" height="96"><rect width="96" height="96" fill="hsl(${HUES[sum % HUES.length]} 58% 42%)"/><text x="48" y="66" text-anchor="middle" font-family="Segoe UI, sans-serif" font-size="52" font-weight="700" fill="#fff" fill-opacity=".92">${letter}</text></svg>`;
  return `data:image/svg+xml;utf8,${encodeURIComponent(svg)}`;
};

/** What each element is to show in the end: a picture that comes late must not replace its successor. */
const wanted = new WeakMap<HTMLImageElement, HTMLImageElement>();

/**
 * Shows a profile picture; the viewer's fallback while it loads, and for good when there is none. An image element
 * by itself would go on showing its last face meanwhile, beside another viewer's name.
 */
export const setAvatar = (
  image: HTMLImageElement,
  url: string | undefined,
  name: string,
): HTMLImageElement => {
  const picture = new Image();
  if (url) picture.src = url;
  wanted.set(image, picture);
  image.alt = '';
  if (picture.complete && picture.naturalWidth > 0) {
    image.src = picture.src;
    return image;
  }
  image.src = avatarFallback(name);
  picture.onload = () => {
    if (wanted.get(image) === picture) image.src = picture.src;
  };
  return image;
};
