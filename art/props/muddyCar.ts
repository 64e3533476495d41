import { chance } from '../studio/chance.ts';
import { gloss, matte } from '../studio/paint.ts';
import { ball, group, type Point, type Where } from '../studio/solids.ts';
import { car } from './things.ts';

export const MUD = '#8a5a34';
/** A car dirty from the back up to `clean` (a place along its length, -1.6 to 1.6). */
export const dirty = (colour: string, clean: number, seed: string, where: Where = {}) => {
  const any = chance(seed);
  return group(
    [
      car(gloss(colour), 'car'),
      ...Array.from({ length: 46 }, () => {
        const x = any(-1.55, clean);
        const top = Math.abs(x + 0.15) < 0.8;
        const roof = any() > 0.5;
        const z = any(-0.7, 0.78);
        const at: Point = roof
          ? [x, top ? 1.78 : 1.2, z]
          : [x, any(0.55, top ? 1.6 : 1.15), top && any() > 0.5 ? 0.68 : 0.78];
        return ball(
          matte(any() > 0.5 ? MUD : '#a06a40'),
          roof ? [any(0.18, 0.42), 0.1, any(0.15, 0.32)] : [any(0.16, 0.4), any(0.12, 0.3), 0.09],
          { at },
        );
      }),
    ],
    where,
  );
};
