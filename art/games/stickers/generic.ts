/*
 * Builds a single tilted star with a face, keeping the star in a variable because face() needs the
 * same object that is shown.
 */
import { star } from '../../props/shapes.ts';
import { face } from '../../studio/face.ts';
import { gloss } from '../../studio/paint.ts';
import { group } from '../../studio/solids.ts';
import type { Stickers } from '../Stickers.ts';

export const stickers: Stickers = {
  star: () => {
    const toy = group([star(gloss('#ffcf1a'))]);
    return group([toy, face(toy, { mood: 'glad', size: 0.62, eyesCentre: [0, 0.02] })], {
      turn: [0, -14, 10],
    });
  },
};
