import { DataUtils, type DataTexture, DirectionalLight } from 'three';
import { createCameraView } from '../../src/overlays/widgets/puddle_cam/camera.ts';
import { createRoomLight } from '../../src/overlays/widgets/puddle_cam/roomLight.ts';
import { clamp, mix } from './body.ts';
import type { Place } from './human.ts';

/** More light than falls on anything: colours are stored as shares of it. */
export const FULL_LIGHT = 2.4;

const lamps: DirectionalLight[] = [];
createCameraView().scene.traverse((thing) => {
  if (thing instanceof DirectionalLight) lamps.push(thing);
});
/** The room as matte things see it */
const sides = (createRoomLight().mipmaps[1] as { images: DataTexture[] }).images.map(({ image }) => image);

function roomTowards([x, y, z]: Place): number {
  const [along, up, ahead] = [Math.abs(x), Math.abs(y), Math.abs(z)];
  // As a graphics card looks a direction up; three.js mirrors the room for it.
  const [side, across, down] =
    along >= up && along >= ahead
      ? [x > 0 ? 1 : 0, x > 0 ? z / along : -z / along, -y / along]
      : up >= ahead
        ? [y > 0 ? 2 : 3, -x / up, y > 0 ? z / up : -z / up]
        : [z > 0 ? 4 : 5, z > 0 ? -x / ahead : x / ahead, -y / ahead];
  const { width, data } = sides[side];
  const [column, row] = [across, down].map((at) => clamp(((at + 1) / 2) * width - 0.5, 0, width - 1.001));
  const [left, top] = [Math.floor(column), Math.floor(row)];
  const read = (i: number, k: number) => DataUtils.fromHalfFloat(data![4 * ((top + k) * width + left + i)]);
  return mix(
    mix(read(0, 0), read(1, 0), column - left),
    mix(read(0, 1), read(1, 1), column - left),
    row - top,
  );
}

/** What the camera page's lamps and room throw on a matte thing that faces this way: red, green and blue */
export function lightTowards(normal: Place): Place {
  const room = roomTowards(normal);
  return [0, 1, 2].map((channel) => {
    const direct = lamps.map(({ position, color, intensity }) => {
      const [x, y, z] = position.toArray().map((value) => value / position.length());
      const facing = Math.max(0, x * normal[0] + y * normal[1] + z * normal[2]);
      return facing * intensity * color.toArray()[channel];
    });
    return (room + direct.reduce((sum, value) => sum + value, 0) / Math.PI) / FULL_LIGHT;
  }) as unknown as Place;
}
