const HUES = [346, 22, 45, 96, 168, 199, 231, 272, 310] as const;

/**
 * Returns the URL of a placeholder for viewers without a profile picture: the name's first letter on a color.
 * The same name always gets the same color.
 */
export const avatarFallback = (name: string): string => {
  const text = name || '?';
  let hash = 0;
  for (let i = 0; i < text.length; i++) hash = (Math.imul(hash, 31) + text.charCodeAt(i)) >>> 0;
  // Use destructuring and not `text[0]`, which may be half an emoji: `encodeURIComponent` would throw. Remove
  // control characters, because they make the SVG invalid.
  const [first = ''] = text.replace(/^@/, '');
  const letter = first.toUpperCase().replace(/[<>&"'\p{C}]/u, '') || '?';
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="96" height="96"><rect width="96" height="96" fill="hsl(${HUES[hash % HUES.length]} 58% 42%)"/><text x="48" y="66" text-anchor="middle" font-family="Segoe UI, sans-serif" font-size="52" font-weight="700" fill="#fff" fill-opacity=".92">${letter}</text></svg>`;
  return `data:image/svg+xml;utf8,${encodeURIComponent(svg)}`;
};

/** The picture that each element should show. A picture that loads late must not replace a newer one. */
const requestedPictures = new WeakMap<HTMLImageElement, HTMLImageElement>();

/**
 * Shows a viewer's profile picture. While it loads, and if there is none, shows the placeholder. If only
 * `src` were set, the previous viewer's picture would stay beside the new name until the new one has loaded.
 */
export const setAvatar = (
  avatarElement: HTMLImageElement,
  url: string | undefined,
  name: string,
): HTMLImageElement => {
  const requestedPicture = new Image();
  if (url) requestedPicture.src = url;
  requestedPictures.set(avatarElement, requestedPicture);
  avatarElement.alt = '';
  if (requestedPicture.complete && requestedPicture.naturalWidth > 0) {
    avatarElement.src = requestedPicture.src;
    return avatarElement;
  }
  avatarElement.src = avatarFallback(name);
  requestedPicture.onload = () => {
    if (requestedPictures.get(avatarElement) === requestedPicture) avatarElement.src = requestedPicture.src;
  };
  return avatarElement;
};
