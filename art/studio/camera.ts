import { Matrix4, PerspectiveCamera, Vector3 } from 'three';
import { VIEW, type Shot, type View } from './shot.ts';

export interface Camera {
  place: Vector3;
  /** World to picture, moved by a part of a pixel and across the lens: [-1, 1] each. */
  matrix(pixel: readonly [number, number], lens: readonly [number, number]): Matrix4;
}

export function camera(shot: Shot, corners: Float32Array, width: number, height: number): Camera {
  const view: View = { ...VIEW, ...shot.view };
  const eye = new PerspectiveCamera(view.lens, width / height, 0.1, 400);
  eye.position.set(...view.from);
  eye.lookAt(...view.at);
  eye.rotateZ(((view.roll ?? 0) * Math.PI) / 180);
  eye.updateMatrixWorld(true);
  const plain = new Matrix4().multiplyMatrices(eye.projectionMatrix, eye.matrixWorldInverse);
  const crop = shot.fill ? fit(plain, corners, shot.fill) : new Matrix4();
  const right = new Vector3().setFromMatrixColumn(eye.matrixWorld, 0);
  const up = new Vector3().setFromMatrixColumn(eye.matrixWorld, 1);
  const depth = view.focus
    ? new Vector3(...view.focus.on).applyMatrix4(eye.matrixWorldInverse).z * -1
    : eye.position.distanceTo(new Vector3(...view.at));
  const open = view.focus?.blur ?? 0;
  const spreadX = eye.projectionMatrix.elements[0];
  const spreadY = eye.projectionMatrix.elements[5];
  return {
    place: eye.position.clone(),
    matrix([x, y], [across, along]) {
      const shift = new Matrix4().makeTranslation(
        right
          .clone()
          .multiplyScalar(-across * open)
          .addScaledVector(up, -along * open),
      );
      // Everything at the sharp depth is moved back to where it was seen from the middle of the lens.
      const sharp = slide((across * open * spreadX) / depth, (along * open * spreadY) / depth);
      return slide((x * 2) / width, (y * 2) / height)
        .multiply(crop)
        .multiply(sharp)
        .multiply(plain)
        .multiply(shift);
    },
  };
}

/** Moves the finished picture: shares of half its width and height. */
function slide(x: number, y: number): Matrix4 {
  return new Matrix4().set(1, 0, 0, x, 0, 1, 0, y, 0, 0, 1, 0, 0, 0, 0, 1);
}

function fit(plain: Matrix4, corners: Float32Array, fill: number): Matrix4 {
  let [left, right, low, high] = [Infinity, -Infinity, Infinity, -Infinity];
  const spot = new Vector3();
  for (let i = 0; i < corners.length; i += 3) {
    spot.fromArray(corners, i).applyMatrix4(plain);
    left = Math.min(left, spot.x);
    right = Math.max(right, spot.x);
    low = Math.min(low, spot.y);
    high = Math.max(high, spot.y);
  }
  const scale = fill * Math.min(2 / (right - left), 2 / (high - low));
  const x = (-(left + right) / 2) * scale;
  const y = (-(low + high) / 2) * scale;
  return new Matrix4().set(scale, 0, 0, x, 0, scale, 0, y, 0, 0, 1, 0, 0, 0, 0, 1);
}
