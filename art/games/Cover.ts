import { Box3, type Object3D, Vector3 } from 'three';
import { lighter } from '../studio/paint.ts';
import { type Shot, DEFAULT_VIEW, type View } from '../studio/shot.ts';
import type { Point } from '../studio/solids.ts';
import type { GameFactSheet } from './GameFactSheet.ts';

/**
 * A game's two cover pictures, wide and tall. If they have no `sky`, they get the sky colours of the game's
 * fact sheet.
 */
export interface Cover {
  landscape: () => Shot;
  portrait: () => Shot;
}

/**
 * A camera for wide covers: low, close and a little tilted. It shows 12 by 6.5 units; a figure with a size of
 * 1.35 fills two thirds of the height.
 */
export const WIDE: View = { from: [1.2, 1.1, 14], at: [0, 2.4, 0], lens: 27, roll: -2.5 };
/** A camera for tall covers. It shows 6.5 by 9 units. */
export const TALL: View = { from: [-0.9, 1.7, 16], at: [0, 3.3, 0], lens: 31, roll: 2 };

/** Returns the point to focus on: the largest face. If a nearer face is nearly as large, that one. */
function findFocusPoint({ things, view }: Shot): Point {
  const cameraPosition = new Vector3(...(view?.from ?? DEFAULT_VIEW.from));
  const faces: { centre: Vector3; distance: number; apparentSize: number }[] = [];
  const collectFace = (thing: Object3D) => {
    if (!thing.userData['face']) return;
    const box = new Box3().setFromObject(thing);
    const centre = box.getCenter(new Vector3());
    const distance = centre.distanceTo(cameraPosition);
    faces.push({ centre, distance, apparentSize: box.getSize(new Vector3()).length() / distance });
  };
  for (const thing of things) {
    thing.updateMatrixWorld(true);
    thing.traverse(collectFace);
  }
  const largestSize = Math.max(...faces.map(({ apparentSize }) => apparentSize));
  const prominentFaces = faces
    .filter(({ apparentSize }) => apparentSize > 0.7 * largestSize)
    .toSorted((a, b) => a.distance - b.distance);
  return prominentFaces[0]?.centre.toArray() ?? [0, 2, 1];
}

/**
 * Adds the light and the lens of a film poster, wherever the cover doesn't set them itself: a blurred
 * background, a glow behind the hero, and a bright edge around it.
 */
export function addPosterLook({ skyColours: sky }: GameFactSheet, shot: Shot): Shot {
  const colours = shot.sky ?? sky;
  const horizon = colours.at(-1) ?? '#ffffff';
  return {
    halo: { at: [0.5, 0.5], colour: lighter(horizon, 0.35), size: 0.55 },
    haze: { colour: horizon, from: 17, to: 48, most: 0.55 },
    ...shot,
    sky: colours,
    light: {
      sunPower: 1.5,
      skyPower: 0.42,
      rim: '#ffb25e',
      rimFrom: [-0.8, 0.55, -0.75],
      rimPower: 2.2,
      ...shot.light,
    },
    view: { focus: { on: findFocusPoint(shot), blur: 0.16 }, roll: -2, ...shot.view },
  };
}
