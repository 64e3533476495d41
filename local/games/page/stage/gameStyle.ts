/** The colors and the hero's looks, by which the practice games differ. */
export interface GameStyle {
  /** From the horizon upwards. */
  skyColors: readonly [string, string, string];
  /** From front to back. */
  hillColors: readonly [string, string, string];
  blockColors: readonly string[];
  /** The hero's color. */
  heroColor: string;
  earKind: (typeof EAR_KINDS)[number];
}

const EAR_KINDS = ['cat', 'bunny', 'bear', 'antenna', 'horns'] as const;

const LANDSCAPES: readonly Omit<GameStyle, 'heroColor' | 'earKind'>[] = [
  {
    skyColors: ['#ffe3b8', '#ff9f8a', '#7b5bd6'],
    hillColors: ['#f2795f', '#c9527a', '#7e3f8f'],
    blockColors: ['#ffcf5c', '#ff8a5c', '#ff5d7a', '#b46bff'],
  },
  {
    skyColors: ['#d9fbe8', '#7ed8e6', '#2f7fd1'],
    hillColors: ['#6fd08c', '#37a98a', '#1f7f83'],
    blockColors: ['#ffd84d', '#ff9b54', '#4cc9a4', '#3aa0ff'],
  },
  {
    skyColors: ['#ffe9f4', '#ffa9d2', '#a463e8'],
    hillColors: ['#ff86b8', '#d75ec0', '#8b48b8'],
    blockColors: ['#fff0a8', '#ff9ac6', '#8fd8ff', '#b794ff'],
  },
  {
    skyColors: ['#fff3c9', '#ffc75a', '#ee7a3b'],
    hillColors: ['#e8a13c', '#c66a35', '#8c4335'],
    blockColors: ['#fff1d0', '#ff7d54', '#54c1b5', '#ffb52e'],
  },
  {
    skyColors: ['#dff4ff', '#8fc4ff', '#4a5fd8'],
    hillColors: ['#a8e0f5', '#6fa9e8', '#4b6ec9'],
    blockColors: ['#ffffff', '#8fe3ff', '#ff8fa8', '#ffd96b'],
  },
  {
    skyColors: ['#c8f5d0', '#5cc8a8', '#23627f'],
    hillColors: ['#4fae6a', '#2d8466', '#1d5a5c'],
    blockColors: ['#f7e16b', '#ef7f5a', '#7fe0b0', '#5f8dff'],
  },
];

const HERO_COLORS = ['#ff7a59', '#ffc53d', '#4fc98f', '#4aa8ff', '#b27bff', '#ff74ae', '#f5efe6'] as const;

/** Derives the style from the game's id, so that a game always looks the same. */
export function getGameStyle(gameId: string): GameStyle {
  let hash = 7;
  for (const letter of gameId) hash = (hash * 31 + letter.charCodeAt(0)) >>> 0;
  const pickByHash = <T>(list: readonly T[], salt: number): T =>
    list[Math.floor(hash / salt) % list.length] as T;
  return {
    ...pickByHash(LANDSCAPES, 1),
    heroColor: pickByHash(HERO_COLORS, 7),
    earKind: pickByHash(EAR_KINDS, 53),
  };
}

/** Mixes two colors, written "#rrggbb". `ratio` 0 returns the first, 1 the second. */
export function mixColors(from: string, to: string, ratio: number): string {
  const mixChannel = (start: number) => {
    const [a, b] = [from, to].map((color) => Number.parseInt(color.slice(start, start + 2), 16));
    return Math.round((a ?? 0) + ((b ?? 0) - (a ?? 0)) * ratio);
  };
  return `rgb(${mixChannel(1)} ${mixChannel(3)} ${mixChannel(5)})`;
}
