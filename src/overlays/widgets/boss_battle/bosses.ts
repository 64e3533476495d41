import type { Burst, TextKey } from '../../kit/kit.ts';

export interface Boss {
  nameKey: TextKey;
  /**
   * The normal picture is `art/boss/<picture>.png`, the one of the dazed boss `art/boss/<picture>_hurt.png`.
   */
  picture: string;
  /** The picture's height divided by its width. */
  heightRatio: number;
  /** Where hits land, as shares of the picture's width and height. */
  hitPosition: readonly [x: number, y: number];
  /** The particles that fly off the boss when it is hit. */
  debris: Burst & { colors: readonly [string, ...string[]] };
}

/** In the order in which they appear. */
const BOSSES = {
  slime: {
    nameKey: 'boss_battle.slime',
    picture: 'slime',
    heightRatio: 448 / 512,
    hitPosition: [0.5, 0.56],
    debris: { kind: 'circle', colors: ['#8be02c', '#b6f05e', '#5fb51a', '#e6ffb0'] },
  },
  dragon: {
    nameKey: 'boss_battle.dragon',
    picture: 'dragon',
    heightRatio: 452 / 512,
    hitPosition: [0.46, 0.46],
    debris: { kind: 'star', colors: ['#a35bd6', '#d3a6f2', '#ff9f3a', '#ffd27a'] },
  },
  robot: {
    nameKey: 'boss_battle.robot',
    picture: 'robot',
    heightRatio: 468 / 512,
    hitPosition: [0.5, 0.42],
    debris: { kind: 'spark', colors: ['#ffe066', '#ffffff', '#8cc4ff', '#ffab4a'] },
  },
} as const satisfies Record<string, Boss>;

/**
 * Returns the boss of a level. `chosenBoss` is the streamer's setting: the name of a boss, or anything else
 * for all of them in turn.
 */
export const getBoss = (level: number, chosenBoss: string): Boss => {
  if (Object.hasOwn(BOSSES, chosenBoss)) return BOSSES[chosenBoss as keyof typeof BOSSES];
  const bosses = Object.values(BOSSES);
  return bosses[(level - 1) % bosses.length] ?? BOSSES.slime;
};

/** The position of every boss, in design pixels. */
const BOSS_WIDTH = 430;
const BOSS_LEFT = 45;
const BOSS_BOTTOM = 558;

export const getBossHeight = ({ heightRatio }: Boss): number => BOSS_WIDTH * heightRatio;

/** Returns where hits land, in design pixels. */
export const getHitPoint = (boss: Boss): { x: number; y: number } => ({
  x: BOSS_LEFT + BOSS_WIDTH * boss.hitPosition[0],
  y: BOSS_BOTTOM - getBossHeight(boss) * (1 - boss.hitPosition[1]),
});
