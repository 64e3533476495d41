/** The colors and the hero's looks, by which the practice games differ. */
export interface GameStyle {
  /** From the horizon upwards. */
  sky: readonly [string, string, string];
  /** From front to back. */
  hills: readonly [string, string, string];
  blocks: readonly string[];
  /** The hero's color. */
  hero: string;
  ears: (typeof EAR_KINDS)[number];
}

const EAR_KINDS = ['cat', 'bunny', 'bear', 'antenna', 'horns'] as const;

const LANDSCAPES: readonly Omit<GameStyle, 'hero' | 'ears'>[] = [
  {
    sky: ['#ffe3b8', '#ff9f8a', '#7b5bd6'],
    hills: ['#f2795f', '#c9527a', '#7e3f8f'],
    blocks: ['#ffcf5c', '#ff8a5c', '#ff5d7a', '#b46bff'],
  },
  {
    sky: ['#d9fbe8', '#7ed8e6', '#2f7fd1'],
    hills: ['#6fd08c', '#37a98a', '#1f7f83'],
    blocks: ['#ffd84d', '#ff9b54', '#4cc9a4', '#3aa0ff'],
  },
  {
    sky: ['#ffe9f4', '#ffa9d2', '#a463e8'],
    hills: ['#ff86b8', '#d75ec0', '#8b48b8'],
    blocks: ['#fff0a8', '#ff9ac6', '#8fd8ff', '#b794ff'],
  },
  {
    sky: ['#fff3c9', '#ffc75a', '#ee7a3b'],
    hills: ['#e8a13c', '#c66a35', '#8c4335'],
    blocks: ['#fff1d0', '#ff7d54', '#54c1b5', '#ffb52e'],
  },
  {
    sky: ['#dff4ff', '#8fc4ff', '#4a5fd8'],
    hills: ['#a8e0f5', '#6fa9e8', '#4b6ec9'],
    blocks: ['#ffffff', '#8fe3ff', '#ff8fa8', '#ffd96b'],
  },
  {
    sky: ['#c8f5d0', '#5cc8a8', '#23627f'],
    hills: ['#4fae6a', '#2d8466', '#1d5a5c'],
    blocks: ['#f7e16b', '#ef7f5a', '#7fe0b0', '#5f8dff'],
  },
];

const HERO_COLORS = ['#ff7a59', '#ffc53d', '#4fc98f', '#4aa8ff', '#b27bff', '#ff74ae', '#f5efe6'] as const;

/** Derives the style from the game's id, so that a game always looks the same. */
export function getGameStyle(gameId: string): GameStyle {
  let hash = 7;
  for (const letter of gameId) hash = (hash * 31 + letter.charCodeAt(0)) >>> 0;
  const pick = <T>(list: readonly T[], salt: number): T => list[Math.floor(hash / salt) % list.length] as T;
  return { ...pick(LANDSCAPES, 1), hero: pick(HERO_COLORS, 7), ears: pick(EAR_KINDS, 53) };
}

/** Mixes two colors, written "#rrggbb". `ratio` 0 returns the first, 1 the second. */
export function mixColors(from: string, to: string, ratio: number): string {
  const channel = (start: number) => {
    const [a, b] = [from, to].map((colour) => Number.parseInt(colour.slice(start, start + 2), 16));
    return Math.round((a ?? 0) + ((b ?? 0) - (a ?? 0)) * ratio);
  };
  return `rgb(${channel(1)} ${channel(3)} ${channel(5)})`;
}
