/** A packaged film of a game, and its picture until it plays. */
export interface GameTrailer {
  src: string;
  poster?: string;
}

const screenshots: Record<string, string> = import.meta.glob('../assets/screenshots/*.{jpg,png}', {
  eager: true,
  query: '?url',
  import: 'default',
});
const trailers: Record<string, string> = import.meta.glob('../assets/trailers/*.{mp4,jpg}', {
  eager: true,
  query: '?url',
  import: 'default',
});

const NONE: readonly string[] = [];
const shots = new Map<string, string[]>();
for (const path of Object.keys(screenshots).toSorted((one, other) =>
  one.localeCompare(other, 'en', { numeric: true }),
)) {
  const [, gameId] = /\/([^/]+)-\d+\.\w+$/.exec(path) ?? [];
  if (gameId) shots.set(gameId, [...(shots.get(gameId) ?? []), screenshots[path] ?? '']);
}

/** In the order of their numbers. */
export const screenshotsOf = (gameId: string): readonly string[] => shots.get(gameId) ?? NONE;

export function trailerOf(gameId: string): GameTrailer | undefined {
  const src = trailers[`../assets/trailers/${gameId}.mp4`];
  return src ? { src, poster: trailers[`../assets/trailers/${gameId}.jpg`] } : undefined;
}
