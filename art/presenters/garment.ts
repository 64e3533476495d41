import { bellCurve, type Body, mix, smoothstep } from './body.ts';
import { measureUpperBodySurface, readPoint } from './cloth.ts';
import type { PointValues, BaseModel, Vector, Points } from './human.ts';
import {
  clipMesh,
  findNeighbours,
  computeNormals,
  smoothPoints,
  type Surface,
  createSurface,
  type Triangle,
  toTriangles,
} from './mesh.ts';
import type { PresenterModel } from './model.ts';
import { createNormalMap, parseHex, convertSrgbToLinear, noise } from './paint.ts';
import type { Garment, NecklineShape } from './people.ts';
import { getSceneLightOnSurface } from './sceneLight.ts';
import { subdivide } from './subdivide.ts';
import { TRIMS } from './trims.ts';

/** The distance between cloth and skin, in decimetres. */
const CLOTH_DISTANCE = 0.055;

/**
 * Returns how far a point lies above the neckline, in decimetres. Below the neckline, where cloth covers the
 * body, the number is negative.
 */
export type GetHeightAboveNeckline = (x: number, y: number, z: number) => number;

export function createNecklineHeightFunction({ joints }: Body, shape: NecklineShape): GetHeightAboveNeckline {
  const frontHeight = joints['clavicle.L'][1] + shape.heightAboveCollarBones;
  const backHeight = joints.neck01[1] + shape.heightAboveNape;
  return (x, y, z) =>
    y -
    mix(backHeight, frontHeight, smoothstep(-0.45, 0.6, z)) -
    shape.vShapeStrength * Math.abs(x) -
    shape.uShapeStrength * x * x;
}

/** A part of a garment, with its own colour. */
export interface GarmentPart extends Surface {
  name: string;
  colour: string;
  /**
   * Texture coordinates: the position of each point on a flat piece of cloth, in decimetres. The texture
   * shows the threads of this piece.
   */
  clothCoordinates: readonly (readonly [number, number])[];
  /** How bright each point is, from 0 (deep in a crease or seam) to 1. */
  foldBrightness?: PointValues;
}
export interface GarmentMesh extends Surface {
  parts: GarmentPart[];
}

/**
 * Creates a garment in the shape of the body, cut along the neckline. `hemHeight` is the height of its lower
 * edge.
 */
export function buildGarment(
  baseModel: BaseModel,
  body: Body,
  garment: Garment,
  hemHeight: number,
): GarmentMesh {
  const { points, joints } = body;
  const cloth = createClothOverBody(baseModel, points, hemHeight);
  const shoulder = baseModel.getJoint('upperarm01.L', points);
  const getCreaseDepth = createCreases(shoulder);
  const foldedPoints = cloth.points.map((value, i) => {
    const [x, y, z] = readPoint(cloth.points, Math.floor(i / 3));
    return value - cloth.normals[i] * getCreaseDepth(x, y, z);
  });
  const getHeightAboveNeckline = createNecklineHeightFunction(
    body,
    garment.outerNeckline ?? garment.innerNeckline,
  );
  /** Positive on the sleeve, negative on the chest, and 0 at the seam from the shoulder to the armpit. */
  const getSeamDistance = (x: number, y: number) =>
    Math.abs(x) -
    shoulder[0] +
    0.25 -
    0.23 * smoothstep(-0.3, 0.15, y - shoulder[1]) +
    0.19 * Math.min(0, y - shoulder[1] + 0.3);
  const createPart = (
    name: string,
    side: 1 | -1,
    getClothCoordinates: (point: Vector) => [number, number],
  ): GarmentPart => {
    const cut = clipMesh(foldedPoints, cloth.triangles, (x, y, z) =>
      Math.max(getHeightAboveNeckline(x, y, z), hemHeight - y, side * getSeamDistance(x, y)),
    );
    // Pull the cloth in along the seam.
    const sewn = cut.points.map((value, i) => {
      if (i % 3 !== 2) return value;
      return (
        value -
        0.015 *
          bellCurve(getSeamDistance(cut.points[i - 2], cut.points[i - 1]), 0.03) *
          smoothstep(0.3, 0.5, value)
      );
    });
    const clothCoordinates = Array.from({ length: sewn.length / 3 }, (_, i) =>
      getClothCoordinates(readPoint(sewn, i)),
    );
    const foldBrightness = Float64Array.from(clothCoordinates, (_, i) => {
      const [x, y, z] = readPoint(sewn, i);
      return (
        (1 - 6 * Math.max(0, getCreaseDepth(x, y, z))) *
        (1 - 0.4 * bellCurve(getSeamDistance(x, y), 0.02) * smoothstep(0.1, 0.3, z))
      );
    });
    return {
      name,
      colour: garment.colour,
      ...createSurface(sewn, cut.triangles),
      clothCoordinates,
      foldBrightness,
    };
  };
  const neckSurface = measureUpperBodySurface(cloth, [
    0,
    joints['clavicle.L'][1] + 0.15,
    joints.neck01[2] + 0.12,
  ]);
  const parts: GarmentPart[] = [
    createPart('top', 1, getChestClothCoordinates),
    createPart('sleeves', -1, getSleeveClothCoordinates),
    ...TRIMS[garment.style](
      garment,
      neckSurface,
      getHeightAboveNeckline,
      createNecklineHeightFunction(body, garment.innerNeckline),
    ),
  ];
  return { ...joinParts(parts), parts };
}

/**
 * Creates a layer of cloth over the body. It spans hollows and never lies inside the body. It extends below
 * the garment's lower edge, because that edge is cut later.
 */
function createClothOverBody(baseModel: BaseModel, points: Points, hemHeight: number): Surface {
  const baseModelPoints = baseModel.points;
  const quads = baseModel
    .getQuads('body')
    .filter(({ corners }) =>
      corners.every((i) => baseModelPoints[3 * i + 1] < 6.45 && points[3 * i + 1] > hemHeight - 0.85),
    );
  const neighbours = findNeighbours(quads, baseModel.count);
  // Shoulders and arms keep their shape on the outside: smoothing would make them round.
  const [jx, jy] = baseModel.getJoint('upperarm01.L', baseModelPoints);
  const isOutside = (i: number) => {
    const [x, y] = [Math.abs(baseModelPoints[3 * i]) - jx, baseModelPoints[3 * i + 1] - jy];
    return smoothstep(-0.2, 0.2, x + y) * smoothstep(-0.5, -0.1, x);
  };
  const getSmoothing = (i: number) =>
    0.6 * smoothstep(6.2, 5.7, baseModelPoints[3 * i + 1]) * mix(1, 0.15, isOutside(i));
  const smoothedPoints = smoothPoints(points, neighbours, 14, getSmoothing);
  const bodyNormals = computeNormals(points, toTriangles(quads));
  for (let i = 0; i < points.length; i += 3) {
    const sunkDistance = [0, 1, 2].reduce(
      (sum, k) => sum + (points[i + k] - smoothedPoints[i + k]) * bodyNormals[i + k],
      0,
    );
    for (let k = 0; k < 3; k++) smoothedPoints[i + k] += Math.max(0, sunkDistance) * bodyNormals[i + k];
  }
  const subdividedMesh = subdivide(quads);
  // Smooth the cloth in the armpits, where it would crumple.
  const getArmpitShare = (i: number) =>
    bellCurve(Math.abs(baseModelPoints[3 * i]) - jx + 0.3, 0.35) *
    bellCurve(baseModelPoints[3 * i + 1] - jy + 0.55, 0.35);
  const finerPoints = subdividedMesh.interpolate(
    smoothPoints(smoothPoints(smoothedPoints, neighbours, 10, getSmoothing), neighbours, 30, getArmpitShare),
  );
  const triangles = toTriangles(subdividedMesh.quads);
  const normals = computeNormals(finerPoints, triangles);
  return createSurface(
    finerPoints.map((value, i) => value + CLOTH_DISTANCE * normals[i]),
    triangles,
  );
}

/**
 * Returns a function that gives the depth of the creases at a point. They start in the armpits, where cloth
 * is pinched. Beside a crease the depth is negative.
 */
function createCreases([sx, sy]: Vector) {
  const [px, py] = [sx - 0.3, sy - 0.3];
  /** For each crease: x and y of its start, its direction, how much it bends, its length, width and depth. */
  const CREASES = [
    [px, py, 2.5, 0.3, 0.75, 0.08, 0.06],
    [px, py - 0.12, 2.95, 0.3, 0.6, 0.07, 0.05],
    [px + 0.05, py + 0.05, 1.15, 0.4, 0.45, 0.07, 0.05],
    [px + 0.1, py - 0.15, 0.1, 0.5, 0.45, 0.07, 0.05],
  ] as const;
  return (x: number, y: number, z: number) =>
    smoothstep(0.1, 0.45, z) *
    CREASES.reduce((sum, [cx, cy, turn, bend, long, wide, deep]) => {
      const [dx, dy] = [Math.abs(x) - cx, y - cy];
      const along = dx * Math.cos(turn) + dy * Math.sin(turn);
      const across = (dy * Math.cos(turn) - dx * Math.sin(turn) - bend * along * along) / wide;
      return (
        sum +
        deep *
          (1 - across * across) *
          bellCurve(across, 1.2) *
          smoothstep(-0.1, 0.1, along) *
          smoothstep(long, 0.3 * long, along)
      );
    }, 0);
}

/**
 * Returns the texture coordinates for a point of the garment: its position on a flat piece of cloth, on which
 * the threads run horizontally and vertically.
 */
const getChestClothCoordinates = ([x, y, z]: Vector): [number, number] => [x, y - 0.8 * z];
const getSleeveClothCoordinates = ([x, y, z]: Vector): [number, number] => {
  const round = Math.abs(x) - z;
  return [Math.sign(x) * (0.98 * round + 0.2 * y), 0.98 * y - 0.2 * round];
};

function joinParts(parts: readonly Surface[]): Surface {
  let pointCount = 0;
  const triangles = parts.flatMap((part) => {
    const firstPoint = pointCount;
    pointCount += part.points.length / 3;
    return part.triangles.map((triangle) => triangle.map((i) => i + firstPoint) as unknown as Triangle);
  });
  return {
    points: Float64Array.from(parts.flatMap(({ points }) => [...points])),
    normals: Float64Array.from(parts.flatMap(({ normals }) => [...normals])),
    triangles,
  };
}

/** The texture of the threads covers a square of this many decimetres of cloth. */
const YARN_TEXTURE_SPAN = 16;

export async function addGarment(
  presenterModel: PresenterModel,
  body: Body,
  { style, stitchDensity = 1 }: Garment,
  { parts }: GarmentMesh,
  light: PointValues,
) {
  // All parts use the same shader, because each further one would delay the page's first picture.
  const look = {
    texture: await presenterModel.addTexture(paintYarn(style === 'jumper'), 0.8),
    repeat: YARN_TEXTURE_SPAN * 1.25 * stitchDensity,
    isTwoSided: true,
    hasBakedLight: true,
  };
  // Leave out the triangles at the back, which nobody sees. Keep those at the nape, because an open neckline
  // shows the inside of the garment's back.
  const nape = body.joints.neck01[1] - 0.9;
  let firstPoint = 0;
  for (const { name, colour, clothCoordinates, foldBrightness, ...part } of parts) {
    const pointCount = part.points.length / 3;
    const partLight = light.subarray(firstPoint, firstPoint + pointCount);
    firstPoint += pointCount;
    const isVisible = (i: number) =>
      part.normals[3 * i + 2] > -0.35 ||
      (part.points[3 * i + 1] > nape && Math.abs(part.points[3 * i]) < 0.9);
    const visibleTriangles = part.triangles.filter((triangle) => triangle.some(isVisible));
    presenterModel.addMesh(name, {
      ...part,
      normals: part.normals.map((value, i) => (part.normals[i - (i % 3) + 2] < 0 ? -value : value)),
      hasBakedLight: true,
      triangles: visibleTriangles,
      uvs: visibleTriangles.map((triangle) =>
        triangle.map((i) => [
          0.5 + clothCoordinates[i][0] / YARN_TEXTURE_SPAN,
          0.5 - clothCoordinates[i][1] / YARN_TEXTURE_SPAN,
        ]),
      ),
      receivedLight: partLight.map(
        (value, i) => mix(name === 'tee' ? 0.75 : 0.2, 1, value ** 1.5) * (foldBrightness?.[i] ?? 1),
      ),
      materials: [
        // Brighten all colours a little: the ends of the threads reflect white light.
        presenterModel.addMaterial(name, {
          ...look,
          colour: convertSrgbToLinear(parseHex(colour)).map((value) => value * 0.49 + 0.04),
        }),
      ],
    });
  }
}

/** The height of a knitted stitch at a point, from 0 to 1: two strands that form a V. */
function getStitchHeight(x: number, y: number) {
  const aside = Math.abs((x % 1) - 0.5) * 2;
  return Math.sin(Math.PI * aside) ** 0.7 * (0.5 + 0.5 * Math.cos(2 * Math.PI * (y + 0.55 * aside)));
}

/**
 * Paints the threads with their light and shade: the stitches of a jumper, or soft cotton. Their colour
 * varies a little.
 */
function paintYarn(isKnitted: boolean): ImageData {
  const SIZE = 128;
  const image = new ImageData(SIZE, SIZE);
  const relief = createNormalMap(SIZE, (x, y) =>
    isKnitted ? 2.2 * getStitchHeight(x / 16, y / 12.8) : noise(x / 2, y / 2, SIZE / 2),
  );
  const strength = isKnitted ? 0.6 : 0.25;
  const [plain] = getSceneLightOnSurface([0, 0, 1]);
  for (let pixel = 0; pixel < SIZE * SIZE; pixel++) {
    const [x, y] = [pixel % SIZE, Math.floor(pixel / SIZE)];
    const [right, up, out] = [0, 1, 2].map((k) => relief.data[4 * pixel + k] / 127.5 - 1);
    const length = Math.hypot(strength * right, strength * up, out);
    const [light] = getSceneLightOnSurface([
      (strength * right) / length,
      (strength * up) / length,
      out / length,
    ]);
    const thread = isKnitted ? 46 * (getStitchHeight(x / 16, y / 12.8) - 0.6) : 12 * noise(x, y / 2, SIZE);
    const yarn = 205 + thread + 12 * noise(x, y, SIZE) + 14 * noise(x / 4, y / 4, SIZE / 4);
    const value = yarn * (light / plain) ** (1 / 2.2);
    image.data.set([value, value, value, 255], 4 * pixel);
  }
  return image;
}
