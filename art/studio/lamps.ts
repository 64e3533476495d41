import { type Box3, Color, Matrix4, OrthographicCamera, Vector3 } from 'three';
import type { Light } from './shot.ts';

/** A light with parallel rays, like the sun. */
export interface DirectionalLamp {
  /** The direction from the scene to the lamp. */
  direction: Vector3;
  colour: Vector3;
  /** From the scene to the lamp's shadow map. */
  shadowMapMatrix: Matrix4;
}

const GOLDEN_ANGLE = Math.PI * (3 - Math.sqrt(5));

export const colourToVector = (colour: string, strength = 1): Vector3 => {
  const { r, g, b } = new Color(colour);
  return new Vector3(r, g, b).multiplyScalar(strength);
};

/**
 * Returns the two lamps of one of the averaged renders: the sun, moved a little, and light from one point of
 * the sky. In each render, the lamps have other positions, so that the average of all renders has soft
 * shadows.
 */
export function createLampsForRender(
  light: Light,
  sceneBounds: Box3,
  renderIndex: number,
  averagedRenderCount: number,
): [sun: DirectionalLamp, sky: DirectionalLamp] {
  const sun = new Vector3(...light.sun).normalize();
  const sideways = new Vector3(0, 1, 0).cross(sun).normalize();
  const up = new Vector3().crossVectors(sun, sideways);
  const sunOffset = light.softness * Math.sqrt((renderIndex + 0.5) / averagedRenderCount);
  sun.addScaledVector(sideways, Math.cos(renderIndex * GOLDEN_ANGLE) * sunOffset);
  sun.addScaledVector(up, Math.sin(renderIndex * GOLDEN_ANGLE) * sunOffset);
  const createLamp = (position: Vector3, colour: Vector3): DirectionalLamp => {
    const direction = position.normalize();
    return { direction, colour, shadowMapMatrix: createShadowMapMatrix(direction, sceneBounds) };
  };
  // The directions are spread evenly over a whole sphere. Those from below stand for light that the ground
  // reflects.
  const skyHeight = ((renderIndex * 0.61803399 + 0.25) % 1) * 2 - 1;
  const skyAngle = renderIndex * GOLDEN_ANGLE * 1.7;
  const horizontal = Math.sqrt(1 - skyHeight * skyHeight);
  const skyDirection = new Vector3(
    Math.cos(skyAngle) * horizontal,
    skyHeight,
    Math.sin(skyAngle) * horizontal,
  );
  const skyShare = Math.min(1, Math.max(0, skyHeight * 0.8 + 0.45));
  const colour = colourToVector(light.ground).lerp(colourToVector(light.sky), skyShare);
  // The light from the sky is multiplied by 4: on average, a surface receives only a quarter of it.
  return [
    createLamp(sun, colourToVector(light.sunColour, light.sunPower)),
    createLamp(skyDirection, colour.multiplyScalar(light.skyPower * 4)),
  ];
}

function createShadowMapMatrix(direction: Vector3, sceneBounds: Box3): Matrix4 {
  const centre = sceneBounds.getCenter(new Vector3());
  const camera = new OrthographicCamera();
  camera.position.copy(centre).add(direction);
  camera.up.set(0, Math.abs(direction.y) > 0.95 ? 0 : 1, Math.abs(direction.y) > 0.95 ? 1 : 0);
  camera.lookAt(centre);
  camera.updateMatrixWorld(true);
  const bounds = sceneBounds.clone().applyMatrix4(camera.matrixWorldInverse).expandByScalar(0.05);
  camera.left = bounds.min.x;
  camera.right = bounds.max.x;
  camera.bottom = bounds.min.y;
  camera.top = bounds.max.y;
  camera.near = -bounds.max.z;
  camera.far = -bounds.min.z;
  camera.updateProjectionMatrix();
  return new Matrix4().multiplyMatrices(camera.projectionMatrix, camera.matrixWorldInverse);
}
