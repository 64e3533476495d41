import { type Box3, Color, Matrix4, OrthographicCamera, Vector3 } from 'three';
import type { Light } from './shot.ts';

/** A light with parallel rays, like the sun. */
export interface Lamp {
  /** Points from the scene to the lamp. */
  direction: Vector3;
  colour: Vector3;
  /** From the scene to the lamp's shadow map. */
  matrix: Matrix4;
}

const GOLDEN_ANGLE = Math.PI * (3 - Math.sqrt(5));

export const toVector = (colour: string, power = 1): Vector3 => {
  const { r, g, b } = new Color(colour);
  return new Vector3(r, g, b).multiplyScalar(power);
};

/**
 * Returns the two lamps of one of the averaged renders: the sun, moved a little, and light from one point of
 * the sky. Each render gets other positions. Averaged, they give soft shadows. `turn` is the render's index,
 * `turns` the number of renders.
 */
export function createLamps(light: Light, box: Box3, turn: number, turns: number): [Lamp, Lamp] {
  const sun = new Vector3(...light.sun).normalize();
  const side = new Vector3(0, 1, 0).cross(sun).normalize();
  const up = new Vector3().crossVectors(sun, side);
  const offset = light.softness * Math.sqrt((turn + 0.5) / turns);
  sun.addScaledVector(side, Math.cos(turn * GOLDEN_ANGLE) * offset);
  sun.addScaledVector(up, Math.sin(turn * GOLDEN_ANGLE) * offset);
  const createLamp = (from: Vector3, colour: Vector3): Lamp => {
    const direction = from.normalize();
    return { direction, colour, matrix: createLampMatrix(direction, box) };
  };
  // The directions are spread evenly over a whole sphere. Those from below stand for light that the ground
  // reflects.
  const share = ((turn * 0.61803399 + 0.25) % 1) * 2 - 1;
  const around = turn * GOLDEN_ANGLE * 1.7;
  const horizontal = Math.sqrt(1 - share * share);
  const skyDirection = new Vector3(Math.cos(around) * horizontal, share, Math.sin(around) * horizontal);
  const height = Math.min(1, Math.max(0, share * 0.8 + 0.45));
  const colour = toVector(light.ground).lerp(toVector(light.sky), height);
  // The light from the sky is multiplied by 4: on average, a surface receives only a quarter of it.
  return [
    createLamp(sun, toVector(light.sunColour, light.sunPower)),
    createLamp(skyDirection, colour.multiplyScalar(light.skyPower * 4)),
  ];
}

function createLampMatrix(from: Vector3, box: Box3): Matrix4 {
  const middle = box.getCenter(new Vector3());
  const camera = new OrthographicCamera();
  camera.position.copy(middle).add(from);
  camera.up.set(0, Math.abs(from.y) > 0.95 ? 0 : 1, Math.abs(from.y) > 0.95 ? 1 : 0);
  camera.lookAt(middle);
  camera.updateMatrixWorld(true);
  const bounds = box.clone().applyMatrix4(camera.matrixWorldInverse).expandByScalar(0.05);
  camera.left = bounds.min.x;
  camera.right = bounds.max.x;
  camera.bottom = bounds.min.y;
  camera.top = bounds.max.y;
  camera.near = -bounds.max.z;
  camera.far = -bounds.min.z;
  camera.updateProjectionMatrix();
  return new Matrix4().multiplyMatrices(camera.projectionMatrix, camera.matrixWorldInverse);
}
