import { DataUtils, type DataTexture, DirectionalLight } from 'three';
import { createCohostScene } from '../../src/overlays/widgets/puddle_cam/cohostScene.ts';
import { createRoomLight } from '../../src/overlays/widgets/puddle_cam/roomLight.ts';
import { clamp, mix } from './body.ts';
import type { Vector } from './human.ts';

/** Brighter than any light on the presenters' page. Colours are stored as shares of it. */
export const MAX_LIGHT = 2.4;

const lamps: DirectionalLight[] = [];
createCohostScene().scene.traverse((thing) => {
  if (thing instanceof DirectionalLight) lamps.push(thing);
});
/**
 * The light of the virtual room in which the page shows the presenters, as it reaches matt surfaces: one
 * blurred picture for each of the six directions.
 */
const roomSides = (createRoomLight().mipmaps[1] as { images: DataTexture[] }).images.map(
  ({ image }) => image,
);

function getRoomLight([x, y, z]: Vector): number {
  const [along, up, ahead] = [Math.abs(x), Math.abs(y), Math.abs(z)];
  // Finds the pixel of a cube map in the same way as a graphics card. three.js mirrors the cube map, so x is
  // swapped.
  const [side, across, down] =
    along >= up && along >= ahead
      ? [x > 0 ? 1 : 0, x > 0 ? z / along : -z / along, -y / along]
      : up >= ahead
        ? [y > 0 ? 2 : 3, -x / up, y > 0 ? z / up : -z / up]
        : [z > 0 ? 4 : 5, z > 0 ? -x / ahead : x / ahead, -y / ahead];
  const { width, data } = roomSides[side];
  const [column, row] = [across, down].map((at) => clamp(((at + 1) / 2) * width - 0.5, 0, width - 1.001));
  const [left, top] = [Math.floor(column), Math.floor(row)];
  const read = (i: number, k: number) => DataUtils.fromHalfFloat(data![4 * ((top + k) * width + left + i)]);
  return mix(
    mix(read(0, 0), read(1, 0), column - left),
    mix(read(0, 1), read(1, 1), column - left),
    row - top,
  );
}

/**
 * Returns how brightly the scene of the presenters' page, with its lamps and its room, lights a matt surface
 * with this normal: red, green and blue, as shares of `MAX_LIGHT`.
 */
export function getSceneLightOnSurface(normal: Vector): Vector {
  const roomLight = getRoomLight(normal);
  return [0, 1, 2].map((channel) => {
    const lampLights = lamps.map(({ position, color, intensity }) => {
      const [x, y, z] = position.toArray().map((value) => value / position.length());
      const facing = Math.max(0, x * normal[0] + y * normal[1] + z * normal[2]);
      return facing * intensity * color.toArray()[channel];
    });
    return (roomLight + lampLights.reduce((sum, value) => sum + value, 0) / Math.PI) / MAX_LIGHT;
  }) as unknown as Vector;
}
