import backdrops from './backdrops.json';

const pictures: Record<string, string> = import.meta.glob('./games/*.webp', {
  eager: true,
  query: '?url',
  import: 'default',
});

type Side = 'horizontal' | 'vertical';

const art = new Map<string, Partial<Record<Side, string>>>();
const blurred = new Map<string, string>();
for (const [file, address] of Object.entries(pictures)) {
  const [, full = '', name = '', side] = /\/(([^/-]+)-.*?(horizontal|vertical))\.webp$/.exec(file) ?? [];
  if (side) art.set(name, { ...art.get(name), [side]: address });
  const backdrop = (backdrops as Record<string, string>)[full];
  if (backdrop) blurred.set(`${name}-${side}`, `url(data:image/webp;base64,${backdrop})`);
}

const nameOf = (gameId: string) => gameId.replaceAll('-', '');

/** The pictures that come with the launcher; their files carry the game's id without hyphens. */
export const gameArt = (gameId: string) => art.get(nameOf(gameId)) ?? {};

/** The same, blurred: a style for what lies behind the picture, and stands in for it until it has loaded. */
export const gameBackdrop = (gameId: string, side: Side) => ({
  backgroundImage: blurred.get(`${nameOf(gameId)}-${side}`),
  backgroundSize: '100% 100%',
});
