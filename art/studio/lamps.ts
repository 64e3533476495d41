import { type Box3, Color, Matrix4, OrthographicCamera, Vector3 } from 'three';
import type { Light } from './shot.ts';

export interface Lamp {
  from: Vector3;
  colour: Vector3;
  matrix: Matrix4;
}

const GOLDEN = Math.PI * (3 - Math.sqrt(5));

export const rgb = (colour: string, power = 1): Vector3 => {
  const { r, g, b } = new Color(colour);
  return new Vector3(r, g, b).multiplyScalar(power);
};

/**
 * The two lights of render `turn` out of `turns`: the sun, somewhat moved,
 * and one spot of the sky.
 */
export function lamps(light: Light, box: Box3, turn: number, turns: number): [Lamp, Lamp] {
  const sun = new Vector3(...light.sun).normalize();
  const side = new Vector3(0, 1, 0).cross(sun).normalize();
  const up = new Vector3().crossVectors(sun, side);
  const reach = light.softness * Math.sqrt((turn + 0.5) / turns);
  sun.addScaledVector(side, Math.cos(turn * GOLDEN) * reach);
  sun.addScaledVector(up, Math.sin(turn * GOLDEN) * reach);
  const lamp = (from: Vector3, colour: Vector3): Lamp => {
    const direction = from.normalize();
    return { from: direction, colour, matrix: lampMatrix(direction, box) };
  };
  // A spiral over the whole ball of directions; the lower half is light thrown back by the ground.
  const share = ((turn * 0.61803399 + 0.25) % 1) * 2 - 1;
  const around = turn * GOLDEN * 1.7;
  const flat = Math.sqrt(1 - share * share);
  const spot = new Vector3(Math.cos(around) * flat, share, Math.sin(around) * flat);
  const height = Math.min(1, Math.max(0, share * 0.8 + 0.45));
  const colour = rgb(light.ground).lerp(rgb(light.sky), height);
  // Only a quarter of all directions lights a surface on average.
  return [
    lamp(sun, rgb(light.sunColour, light.sunPower)),
    lamp(spot, colour.multiplyScalar(light.skyPower * 4)),
  ];
}

function lampMatrix(from: Vector3, box: Box3): Matrix4 {
  const middle = box.getCenter(new Vector3());
  const eye = new OrthographicCamera();
  eye.position.copy(middle).add(from);
  eye.up.set(0, Math.abs(from.y) > 0.95 ? 0 : 1, Math.abs(from.y) > 0.95 ? 1 : 0);
  eye.lookAt(middle);
  eye.updateMatrixWorld(true);
  const seen = box.clone().applyMatrix4(eye.matrixWorldInverse).expandByScalar(0.05);
  eye.left = seen.min.x;
  eye.right = seen.max.x;
  eye.bottom = seen.min.y;
  eye.top = seen.max.y;
  eye.near = -seen.max.z;
  eye.far = -seen.min.z;
  eye.updateProjectionMatrix();
  return new Matrix4().multiplyMatrices(eye.projectionMatrix, eye.matrixWorldInverse);
}
