import type { Burst, TextKey } from '../../kit/kit.ts';

export interface Boss {
  name: TextKey;
  /** His pictures: `art/boss/<picture>.png`, and `_hurt` for the dazed one */
  picture: string;
  /** Height of the picture to its width */
  ratio: number;
  /** Where he is hit, as shares of the picture */
  hit: readonly [x: number, y: number];
  /** What flies off him */
  bits: Burst & { colors: readonly [string, ...string[]] };
}

/** In the order in which they come. */
const BOSSES = {
  slime: {
    name: 'boss_battle.slime',
    picture: 'slime',
    ratio: 448 / 512,
    hit: [0.5, 0.56],
    bits: { kind: 'circle', colors: ['#8be02c', '#b6f05e', '#5fb51a', '#e6ffb0'] },
  },
  dragon: {
    name: 'boss_battle.dragon',
    picture: 'dragon',
    ratio: 452 / 512,
    hit: [0.46, 0.46],
    bits: { kind: 'star', colors: ['#a35bd6', '#d3a6f2', '#ff9f3a', '#ffd27a'] },
  },
  robot: {
    name: 'boss_battle.robot',
    picture: 'robot',
    ratio: 468 / 512,
    hit: [0.5, 0.42],
    bits: { kind: 'spark', colors: ['#ffe066', '#ffffff', '#8cc4ff', '#ffab4a'] },
  },
} as const satisfies Record<string, Boss>;

/** Who stands at a level; what is no boss's name lets them take turns. */
export const bossAt = (level: number, chosen: string): Boss => {
  if (Object.hasOwn(BOSSES, chosen)) return BOSSES[chosen as keyof typeof BOSSES];
  const all = Object.values(BOSSES);
  return all[(level - 1) % all.length] ?? BOSSES.slime;
};

/** In design pixels: as wide as this, his feet on that height. */
const WIDTH = 430;
const LEFT = 45;
const FEET = 558;

export const heightOf = ({ ratio }: Boss): number => WIDTH * ratio;

export const hitPoint = (boss: Boss): { x: number; y: number } => ({
  x: LEFT + WIDTH * boss.hit[0],
  y: FEET - heightOf(boss) * (1 - boss.hit[1]),
});
