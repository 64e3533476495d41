import { CHASES } from './chases.ts';
import { CHORES } from './chores.ts';
import { FLOCKS } from './flocks.ts';
import { HEIGHTS } from './heights.ts';
import type { Drawings } from './kit.tsx';
import { RIDDLES } from './riddles.ts';
import { TOWERS } from './towers.ts';
import { TOWNS } from './towns.ts';

/** What stands for an animation, by its key: one flat picture each in a 24-unit box. */
export const ACTION_DRAWINGS: Drawings = {
  ...TOWERS,
  ...CHASES,
  ...TOWNS,
  ...RIDDLES,
  ...HEIGHTS,
  ...CHORES,
  ...FLOCKS,
};
