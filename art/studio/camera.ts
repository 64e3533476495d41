import { Matrix4, PerspectiveCamera, Vector3 } from 'three';
import { DEFAULT_VIEW, type Shot, type View } from './shot.ts';
import type { Point2D, Point } from './solids.ts';

export interface ShotCamera {
  /** The camera's position in the scene. */
  position: Vector3;
  /** The distance from the camera at which things are sharp. */
  focusDistance: number;
  /**
   * How much the lens blurs. With a focus distance of 1, a very distant point becomes a disc of this
   * diameter, as a share of the picture's height.
   */
  aperture: number;
  /**
   * A picture is the average of many renders. Returns the matrix from the scene to the picture for one of
   * them. `pixel` shifts the picture by a part of a pixel, so that edges become smooth. `lens` moves the
   * camera a little, so that things out of focus become blurred. Both are from -1 to 1.
   */
  getMatrix(pixel: readonly [number, number], lens: readonly [number, number]): Matrix4;
}

function createPerspectiveCamera(shot: Shot, aspect: number): PerspectiveCamera {
  const view: View = { ...DEFAULT_VIEW, ...shot.view };
  const perspectiveCamera = new PerspectiveCamera(view.lens, aspect, 0.1, 400);
  perspectiveCamera.position.set(...view.from);
  perspectiveCamera.lookAt(...view.at);
  perspectiveCamera.rotateZ(((view.roll ?? 0) * Math.PI) / 180);
  perspectiveCamera.updateMatrixWorld(true);
  return perspectiveCamera;
}

const getProjection = (perspectiveCamera: PerspectiveCamera) =>
  new Matrix4().multiplyMatrices(perspectiveCamera.projectionMatrix, perspectiveCamera.matrixWorldInverse);

/**
 * Projects a point of the scene into the picture. Returns its x and y from 0 to 1, counted from the upper
 * left.
 */
export function projectToPicture(shot: Shot, point: Point, aspect: number): Point2D {
  const { x, y } = new Vector3(...point).applyMatrix4(getProjection(createPerspectiveCamera(shot, aspect)));
  return [(x + 1) / 2, (1 - y) / 2];
}

export function createCamera(
  shot: Shot,
  vertexPositions: Float32Array,
  width: number,
  height: number,
): ShotCamera {
  const view: View = { ...DEFAULT_VIEW, ...shot.view };
  const perspectiveCamera = createPerspectiveCamera(shot, width / height);
  const projection = getProjection(perspectiveCamera);
  const crop = getCrop(shot, projection, vertexPositions);
  const right = new Vector3().setFromMatrixColumn(perspectiveCamera.matrixWorld, 0);
  const up = new Vector3().setFromMatrixColumn(perspectiveCamera.matrixWorld, 1);
  const focusDistance = view.focus
    ? new Vector3(...view.focus.on).applyMatrix4(perspectiveCamera.matrixWorldInverse).z * -1
    : perspectiveCamera.position.distanceTo(new Vector3(...view.at));
  const aperture = view.focus?.blur ?? 0;
  const horizontalScale = perspectiveCamera.projectionMatrix.elements[0];
  const verticalScale = perspectiveCamera.projectionMatrix.elements[5];
  return {
    position: perspectiveCamera.position.clone(),
    focusDistance,
    aperture: aperture * verticalScale,
    getMatrix([x, y], [horizontal, vertical]) {
      const lensShift = new Matrix4().makeTranslation(
        right
          .clone()
          .multiplyScalar(-horizontal * aperture)
          .addScaledVector(up, -vertical * aperture),
      );
      // Each render is seen from a slightly different point of the lens, which shifts the whole picture.
      // Shift the picture back, so that things at the focus distance stay in place and sharp. All other
      // things move a little from render to render, so the average of the renders blurs them.
      const focusShift = createShift(
        (horizontal * aperture * horizontalScale) / focusDistance,
        (vertical * aperture * verticalScale) / focusDistance,
      );
      return createShift((x * 2) / width, (y * 2) / height)
        .multiply(crop)
        .multiply(focusShift)
        .multiply(projection)
        .multiply(lensShift);
    },
  };
}

/** Returns a matrix that shifts the projected picture. 1 is half of its width or height. */
function createShift(x: number, y: number): Matrix4 {
  return new Matrix4().set(1, 0, 0, x, 0, 1, 0, y, 0, 0, 1, 0, 0, 0, 0, 1);
}

function getCrop({ fill, frame, box }: Shot, projection: Matrix4, vertexPositions: Float32Array): Matrix4 {
  if (frame) {
    const [low, high] = [frame.from, frame.to].map(([x, y]) => new Vector3(x, y, 0).applyMatrix4(projection));
    if (low && high)
      return createCrop([low.x, high.x], [low.y, high.y], 2 / (high.x - low.x), 2 / (high.y - low.y));
  }
  if (!fill && !box) return new Matrix4();
  const [horizontal, vertical] = getPictureRanges(projection, vertexPositions);
  if (box) {
    const [left, top, right, bottom] = box;
    const [targetWidth, targetHeight] = [(right - left) * 2, (bottom - top) * 2];
    return createShift(left + right - 1, 1 - top - bottom).multiply(
      createCrop(
        horizontal,
        vertical,
        targetWidth / (horizontal[1] - horizontal[0]),
        targetHeight / (vertical[1] - vertical[0]),
      ),
    );
  }
  const scale = (fill ?? 1) * Math.min(2 / (horizontal[1] - horizontal[0]), 2 / (vertical[1] - vertical[0]));
  return createCrop(horizontal, vertical, scale, scale);
}

/** Returns the range that the scene covers in the projected picture: horizontally and vertically. */
function getPictureRanges(matrix: Matrix4, vertexPositions: Float32Array): readonly [Range, Range] {
  const horizontal: [number, number] = [Infinity, -Infinity];
  const vertical: [number, number] = [Infinity, -Infinity];
  const point = new Vector3();
  for (let i = 0; i < vertexPositions.length; i += 3) {
    point.fromArray(vertexPositions, i).applyMatrix4(matrix);
    horizontal[0] = Math.min(horizontal[0], point.x);
    horizontal[1] = Math.max(horizontal[1], point.x);
    vertical[0] = Math.min(vertical[0], point.y);
    vertical[1] = Math.max(vertical[1], point.y);
  }
  return [horizontal, vertical];
}

/**
 * Returns the width and height that the picture has after its empty border has been cut off, in pixels.
 * `longestEdge` is the longer of the two.
 */
export function getCroppedPictureSize(
  shot: Shot,
  vertexPositions: Float32Array,
  longestEdge: number,
): readonly [number, number] {
  const perspectiveCamera = createPerspectiveCamera(shot, 1);
  const [horizontal, vertical] = getPictureRanges(getProjection(perspectiveCamera), vertexPositions);
  const [visibleWidth, visibleHeight] = [horizontal[1] - horizontal[0], vertical[1] - vertical[0]];
  const scale = longestEdge / Math.max(visibleWidth, visibleHeight);
  return [Math.ceil(visibleWidth * scale), Math.ceil(visibleHeight * scale)];
}

type Range = readonly [number, number];

function createCrop([left, right]: Range, [bottom, top]: Range, scaleX: number, scaleY: number): Matrix4 {
  const x = (-(left + right) / 2) * scaleX;
  const y = (-(bottom + top) / 2) * scaleY;
  return new Matrix4().set(scaleX, 0, 0, x, 0, scaleY, 0, y, 0, 0, 1, 0, 0, 0, 0, 1);
}
