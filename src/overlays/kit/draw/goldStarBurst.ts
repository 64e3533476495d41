import { loadImage } from './loadImage.ts';
import type { Burst, ParticleField, ValueRange } from './particles.ts';

export const GOLD_COLORS: readonly string[] = ['#fff6d8', '#ffd75e', '#ffffff'];

/** Converts the size of a picture, which is its width, to that of a drawn star, which is its radius. */
const toRadius = (width: ValueRange): ValueRange =>
  typeof width === 'number' ? 0.4 * width : [0.4 * width[0], 0.4 * width[1]];

/**
 * Returns a function that throws gold stars, for a record, a crown or a large gift. Until the picture of a
 * star has loaded, it draws simple stars.
 */
export const createGoldStarBurst = (
  particleField: ParticleField,
): ((x: number, y: number, burst?: Burst) => void) => {
  let picture: HTMLImageElement | null = null;
  void loadImage('art/slots/star.png').then((image) => {
    picture = image;
  });

  return (x, y, burst = {}) => {
    const size = burst.size ?? ([10, 18] as const);
    particleField.burst(x, y, {
      speed: [120, 300],
      gravity: 420,
      drag: 0.94,
      life: [600, 1100],
      spin: [2, 7],
      fade: 0.4,
      colors: GOLD_COLORS,
      ...burst,
      kind: picture ? 'image' : 'star',
      img: picture,
      size: picture ? size : toRadius(size),
    });
  };
};
