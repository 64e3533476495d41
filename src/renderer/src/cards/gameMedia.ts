/** A game's trailer, and the image that is shown until it plays. Both are installed with the launcher. */
export interface GameTrailer {
  src: string;
  poster?: string;
}

const screenshotUrls: Record<string, string> = import.meta.glob('../assets/screenshots/*.{jpg,png}', {
  eager: true,
  query: '?url',
  import: 'default',
});
const trailerUrls: Record<string, string> = import.meta.glob('../assets/trailers/*.{mp4,jpg}', {
  eager: true,
  query: '?url',
  import: 'default',
});

const NO_SCREENSHOTS: readonly string[] = [];
const screenshotsByGame = new Map<string, string[]>();
for (const path of Object.keys(screenshotUrls).toSorted((a, b) =>
  a.localeCompare(b, 'en', { numeric: true }),
)) {
  const [, gameId] = /\/([^/]+)-\d+\.\w+$/.exec(path) ?? [];
  if (gameId)
    screenshotsByGame.set(gameId, [...(screenshotsByGame.get(gameId) ?? []), screenshotUrls[path] ?? '']);
}

/** A game's screenshots, sorted by the number in their file name. */
export const screenshotsOf = (gameId: string): readonly string[] =>
  screenshotsByGame.get(gameId) ?? NO_SCREENSHOTS;

export function trailerOf(gameId: string): GameTrailer | undefined {
  const src = trailerUrls[`../assets/trailers/${gameId}.mp4`];
  return src ? { src, poster: trailerUrls[`../assets/trailers/${gameId}.jpg`] } : undefined;
}
