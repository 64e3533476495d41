/** The colours and the face that tell one game from the next. */
export interface Look {
  /** From the horizon up. */
  sky: readonly [string, string, string];
  hills: readonly [string, string, string];
  /**
   * The list may have any length, unlike the three fixed colours above.
   */
  blocks: readonly string[];
  hero: string;
  ears: (typeof EARS)[number];
}

/**
 * The `ears` type comes from this list. Its order and length also decide which ears a game gets,
 * so a change here alters existing games; the same holds for the two lists below.
 */
const EARS = ['cat', 'bunny', 'bear', 'antenna', 'horns'] as const;

const WORLDS: readonly Omit<Look, 'hero' | 'ears'>[] = [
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

const HEROES = ['#ff7a59', '#ffc53d', '#4fc98f', '#4aa8ff', '#b27bff', '#ff74ae', '#f5efe6'] as const;

/** The same game always looks the same. */
export function lookOf(gameId: string): Look {
  // `>>> 0` keeps the hash a whole number from 0 to 2^32 - 1, so the index below is never
  // negative. An empty id leaves 7.
  let hash = 7;
  for (const letter of gameId) hash = (hash * 31 + letter.charCodeAt(0)) >>> 0;
  // Dividing by a different salt makes the three choices differ from each other. The id "a" gives
  // 314: world 314 % 6 = 2, hero 44 % 7 = 2, ears 5 % 5 = 0, "cat".
  const pick = <T>(list: readonly T[], salt: number): T => list[Math.floor(hash / salt) % list.length] as T;
  return { ...pick(WORLDS, 1), hero: pick(HEROES, 7), ears: pick(EARS, 53) };
}

/** Mixes two `#rrggbb` colours. */
export function mix(from: string, to: string, share: number): string {
  // `at` is 1, 3 or 5, which skips the "#". Black and white with share 0.5 give 127.5, rounded to
  // 128.
  const channel = (at: number) => {
    const [a, b] = [from, to].map((colour) => Number.parseInt(colour.slice(at, at + 2), 16));
    return Math.round((a ?? 0) + ((b ?? 0) - (a ?? 0)) * share);
  };
  // This is no longer `#rrggbb`, so a result can't be mixed again.
  return `rgb(${channel(1)} ${channel(3)} ${channel(5)})`;
}
