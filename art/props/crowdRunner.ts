/*
 * Wraps `figure` with one violet outfit and a yellow bandana, so that runners differ just in mood,
 * pose and placement.
 */
import { figure } from '../figure/figure.ts';
import type { Mood } from '../studio/face.ts';
import { gloss } from '../studio/paint.ts';
import type { Placement } from '../studio/solids.ts';

export const VIOLET = '#7a45f0';
export const crowdRunner = (mood: Mood, pose: 'run' | 'jump' | 'fall' = 'run', where: Placement = {}) =>
  figure(
    {
      colour: gloss(VIOLET),
      wears: 'bandana',
      wearsColour: '#ffd21f',
      bellyColour: '#b79aff',
      pose,
      face: { mood },
    },
    where,
  );
