import { audience } from '../figure/audience.ts';
import { headOf } from '../figure/figure.ts';
import type { Picture, Pictures } from '../studio/shot.ts';

/**
 * The background of each viewer's profile picture. Trailers use these pictures, and screenshots of widgets
 * that show who has sent a gift.
 */
const SKIES: Record<keyof typeof audience, readonly [string, string]> = {
  mia: ['#ff8fc7', '#ffd0e6'],
  lou: ['#4fc3ff', '#c2ecff'],
  fox: ['#5fd36b', '#d4f7c4'],
  kai: ['#ffd23f', '#fff0b3'],
  cat: ['#a87bff', '#e0d0ff'],
  bear: ['#ff6b5a', '#ffc8b8'],
  zoe: ['#2fd0b8', '#c0fff0'],
  frog: ['#ff9f3f', '#ffe0b0'],
  sam: ['#6f8cff', '#d0daff'],
  bunny: ['#8fe0ff', '#ffffff'],
};
const NAMES = Object.keys(SKIES) as (keyof typeof audience)[];

export const pictures: Pictures = Object.fromEntries(
  NAMES.map((name): [string, Picture] => [
    name,
    {
      file: `tests/overlays/viewers/${name}.webp`,
      size: [128, 128],
      draw: () => ({
        things: [headOf(audience[name])],
        sky: SKIES[name],
        view: { from: [0, 0.3, 12], at: [0, 0.12, 0], lens: 13.5 },
      }),
    },
  ]),
);
