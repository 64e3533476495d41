const pictures: Record<string, string> = import.meta.glob('./games/*.webp', {
  eager: true,
  query: '?url',
  import: 'default',
});

export interface GameArt {
  horizontal?: string;
  vertical?: string;
}

const art = new Map<string, GameArt>();
for (const [file, address] of Object.entries(pictures)) {
  const [, name, side] = /\/([^/-]+)-.*?(horizontal|vertical)\.webp$/.exec(file) ?? [];
  if (name && side) art.set(name, { ...art.get(name), [side]: address });
}

/** The pictures that come with the launcher; their files carry the game's id without hyphens. */
export const gameArt = (gameId: string): GameArt => art.get(gameId.replaceAll('-', '')) ?? {};
