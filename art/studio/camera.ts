import { Matrix4, PerspectiveCamera, Vector3 } from 'three';
import { VIEW, type Shot, type View } from './shot.ts';
import type { Flat, Point } from './solids.ts';

export interface Camera {
  place: Vector3;
  /** How far away the sharp part of the scene is. */
  reach: number;
  /** How wide the lens spreads a point next to it, for a sharp distance of one: in heights of the picture. */
  open: number;
  /** World to picture, moved by a part of a pixel and across the lens: [-1, 1] each. */
  matrix(pixel: readonly [number, number], lens: readonly [number, number]): Matrix4;
}

function eyeOf(shot: Shot, aspect: number): PerspectiveCamera {
  const view: View = { ...VIEW, ...shot.view };
  const eye = new PerspectiveCamera(view.lens, aspect, 0.1, 400);
  eye.position.set(...view.from);
  eye.lookAt(...view.at);
  eye.rotateZ(((view.roll ?? 0) * Math.PI) / 180);
  eye.updateMatrixWorld(true);
  return eye;
}

const worldToPicture = (eye: PerspectiveCamera) =>
  new Matrix4().multiplyMatrices(eye.projectionMatrix, eye.matrixWorldInverse);

/** Where a point of the scene lies in the picture: shares from the upper left. */
export function seenAt(shot: Shot, point: Point, aspect: number): Flat {
  const { x, y } = new Vector3(...point).applyMatrix4(worldToPicture(eyeOf(shot, aspect)));
  return [(x + 1) / 2, (1 - y) / 2];
}

export function camera(shot: Shot, corners: Float32Array, width: number, height: number): Camera {
  const view: View = { ...VIEW, ...shot.view };
  const eye = eyeOf(shot, width / height);
  const plain = worldToPicture(eye);
  const crop = cropOf(shot, plain, corners);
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
    reach: depth,
    open: open * spreadY,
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

function cropOf({ fill, frame, box }: Shot, plain: Matrix4, corners: Float32Array): Matrix4 {
  if (frame) {
    const [low, high] = [frame.from, frame.to].map(([x, y]) => new Vector3(x, y, 0).applyMatrix4(plain));
    if (low && high)
      return crop([low.x, high.x], [low.y, high.y], 2 / (high.x - low.x), 2 / (high.y - low.y));
  }
  if (!fill && !box) return new Matrix4();
  const [across, along] = spansOf(plain, corners);
  if (box) {
    const [left, top, right, bottom] = box;
    const [wide, tall] = [(right - left) * 2, (bottom - top) * 2];
    return slide(left + right - 1, 1 - top - bottom).multiply(
      crop(across, along, wide / (across[1] - across[0]), tall / (along[1] - along[0])),
    );
  }
  const scale = (fill ?? 1) * Math.min(2 / (across[1] - across[0]), 2 / (along[1] - along[0]));
  return crop(across, along, scale, scale);
}

/** From where to where the scene reaches in the picture, across and along. */
function spansOf(matrix: Matrix4, corners: Float32Array): readonly [Span, Span] {
  const across: [number, number] = [Infinity, -Infinity];
  const along: [number, number] = [Infinity, -Infinity];
  const spot = new Vector3();
  for (let i = 0; i < corners.length; i += 3) {
    spot.fromArray(corners, i).applyMatrix4(matrix);
    across[0] = Math.min(across[0], spot.x);
    across[1] = Math.max(across[1], spot.x);
    along[0] = Math.min(along[0], spot.y);
    along[1] = Math.max(along[1], spot.y);
  }
  return [across, along];
}

/** Width and height of a picture that is as wide and as high as what it shows. */
export function ownShape(shot: Shot, corners: Float32Array, longest: number): readonly [number, number] {
  const eye = eyeOf(shot, 1);
  const [across, along] = spansOf(worldToPicture(eye), corners);
  const [wide, high] = [across[1] - across[0], along[1] - along[0]];
  const scale = longest / Math.max(wide, high);
  return [Math.ceil(wide * scale), Math.ceil(high * scale)];
}

type Span = readonly [number, number];

function crop([left, right]: Span, [low, high]: Span, wide: number, tall: number): Matrix4 {
  const x = (-(left + right) / 2) * wide;
  const y = (-(low + high) / 2) * tall;
  return new Matrix4().set(wide, 0, 0, x, 0, tall, 0, y, 0, 0, 1, 0, 0, 0, 0, 1);
}
