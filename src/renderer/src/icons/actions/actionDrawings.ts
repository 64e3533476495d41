import { CHASES } from './chases.ts';
import { CHORES } from './chores.ts';
import { FLOCKS } from './flocks.ts';
import { HEIGHTS } from './heights.ts';
import type { Drawings } from './shapes.tsx';
import { RIDDLES } from './riddles.ts';
import { TOWERS } from './towers.ts';
import { TOWNS } from './towns.ts';

/** The files with drawings. No two of them may use the same key. */
export const DRAWING_FILES: readonly Drawings[] = [TOWERS, CHASES, TOWNS, RIDDLES, HEIGHTS, CHORES, FLOCKS];

/**
 * The icons of the games' actions, by the key of the action's animation. Each is a flat drawing, 24 units
 * wide and high.
 */
export const ACTION_DRAWINGS: Drawings = Object.assign({}, ...DRAWING_FILES);
