/** Returns a file's content in base64. `scripts/art.mjs` adds this function to the page. */
declare const readFile: (file: string) => Promise<string>;

/** x, y and z of each point in one list, in decimetres: point 2 is at the indexes 6, 7 and 8. */
export type Points = Float64Array;
export type Vector = readonly [x: number, y: number, z: number];
/** One number for each point. */
export type PointValues = Float64Array;

/**
 * A polygon with four corners. `corners` has the indexes of its points, `uv` their positions on the texture,
 * from 0 to 1, counted from the lower left. For a triangle, two corners are the same.
 */
export interface Quad {
  corners: readonly number[];
  uv: readonly (readonly [number, number])[];
}

/**
 * A mesh that fits every body, such as the tongue. Each of its points follows three points of the body: its
 * position is their weighted average, plus an offset.
 */
export interface MeshAttachedToBody {
  quads: Quad[];
  pointCount: number;
  /** Three numbers for each point: the points of the body that it follows, and their weights. */
  followedPointIndexes: ArrayLike<number>;
  followedPointWeights: ArrayLike<number>;
  offsetsFromBody: ArrayLike<number>;
}

/** The first part of `human.bin`: the position of each list of numbers in the file. */
interface HumanFileIndex {
  joints: Record<string, number[]>;
  entries: Record<string, { type: keyof typeof ARRAY_TYPES; at: number; length: number }>;
}
const ARRAY_TYPES = { Float32Array, Uint16Array, Int16Array, Uint8Array };
const FOLDER = 'art/presenters/human';

const readBytes = async (name: string) =>
  Uint8Array.from(atob(await readFile(`${FOLDER}/${name}`)), (letter) => letter.charCodeAt(0));

/**
 * Loads the base model: the free 3D model of a human from which all presenters are made. README.md describes
 * its origin.
 */
export async function loadHuman() {
  const file = await readBytes('human.bin');
  const headerSize = new DataView(file.buffer).getUint32(0, true);
  const { joints, entries } = JSON.parse(
    new TextDecoder().decode(file.subarray(4, 4 + headerSize)),
  ) as HumanFileIndex;
  const readEntry = (name: string): ArrayLike<number> => {
    const entry = entries[name];
    if (!entry) throw new Error(`human.bin lacks ${name}: gather it anew`);
    const ArrayType = ARRAY_TYPES[entry.type];
    const start = 4 + headerSize + entry.at;
    return new ArrayType(file.buffer.slice(start, start + entry.length * ArrayType.BYTES_PER_ELEMENT));
  };
  const getQuads = (name: string): Quad[] => {
    const [pointIndexes, uvs] = [readEntry(`${name}/points`), readEntry(`${name}/uvs`)];
    return Array.from({ length: pointIndexes.length / 4 }, (_, quadIndex) => ({
      corners: [0, 1, 2, 3].map((k) => pointIndexes[4 * quadIndex + k]),
      uv: [0, 1, 2, 3].map(
        (k) => [uvs[8 * quadIndex + 2 * k] / 65535, uvs[8 * quadIndex + 2 * k + 1] / 65535] as const,
      ),
    }));
  };
  const points: Points = Float64Array.from(readEntry('points'));
  const oppositePoints = findOppositePoints(points);

  return {
    points,
    count: points.length / 3,
    getQuads,
    /** Returns how much a group of bones moves each point, from 0 to 1. `needs.ts` lists the groups. */
    getBoneWeights: (name: string): PointValues =>
      Float64Array.from(readEntry(`share/${name}`), (share) => share / 255),
    /** Returns the position of a joint in a body: the average of the points around it. */
    getJoint: (name: string, body: Points): Vector => {
      const pointsAround = joints[name];
      const mean = (axis: number) =>
        pointsAround.reduce((sum, at) => sum + body[3 * at + axis], 0) / pointsAround.length;
      return [mean(0), mean(1), mean(2)];
    },
    /**
     * Moves the points by morph targets, each by its weight. For the right eye, the left eye's morph targets
     * are mirrored, because the right ones are crooked.
     */
    applyMorphTargets(points: Points, targets: Iterable<readonly [name: string, weight: number]>): Points {
      for (const [name, weight] of targets) {
        const isRight = name.includes('/eye-right-');
        const left = name.replace('/eye-right-', '/eye-left-');
        const [movedPoints, offsets] = [readEntry(`target/${left}/at`), readEntry(`target/${left}/by`)];
        for (let i = 0; i < movedPoints.length; i++)
          for (let k = 0; k < 3; k++)
            points[3 * (isRight ? oppositePoints[movedPoints[i]] : movedPoints[i]) + k] +=
              (weight * (isRight && k === 0 ? -1 : 1) * offsets[3 * i + k]) / 1000;
      }
      return points;
    },
    getMeshAttachedToBody(name: string): MeshAttachedToBody {
      const followedPointIndexes = readEntry(`proxy/${name}/refs`);
      return {
        quads: getQuads(`proxy/${name}`),
        pointCount: followedPointIndexes.length / 3,
        followedPointIndexes,
        followedPointWeights: readEntry(`proxy/${name}/weights`),
        offsetsFromBody: readEntry(`proxy/${name}/offsets`),
      };
    },
    async loadPhoto(name: string): Promise<ImageData> {
      const image = await createImageBitmap(new Blob([await readBytes(`${name}.png`)]), {
        premultiplyAlpha: 'none',
        colorSpaceConversion: 'none',
      });
      const context = new OffscreenCanvas(image.width, image.height).getContext('2d');
      if (!context) throw new Error('No canvas can be had');
      context.drawImage(image, 0, 0);
      return context.getImageData(0, 0, image.width, image.height);
    },
  };
}
export type BaseModel = Awaited<ReturnType<typeof loadHuman>>;

/** Returns for each point the index of its mirrored point on the other side of the body. */
function findOppositePoints(points: Points): Int32Array {
  const getPositionKey = (i: number, sign: number) =>
    [sign * points[3 * i], points[3 * i + 1], points[3 * i + 2]]
      .map((value) => Math.round(500 * value))
      .join();
  const indexByPosition = new Map<string, number>();
  for (let i = 0; i < points.length / 3; i++) indexByPosition.set(getPositionKey(i, 1), i);
  return Int32Array.from(
    { length: points.length / 3 },
    (_, i) => indexByPosition.get(getPositionKey(i, -1)) ?? i,
  );
}

/**
 * Computes the points of a fitted mesh on a body. `scale` is the head's size on each axis, compared with the
 * head that the mesh was made for.
 */
export function getAttachedMeshPoints(
  { followedPointIndexes, followedPointWeights, offsetsFromBody, pointCount }: MeshAttachedToBody,
  body: Points,
  scale: Vector,
): Points {
  const points = new Float64Array(pointCount * 3);
  for (let i = 0; i < pointCount; i++)
    for (let k = 0; k < 3; k++) {
      let sum = offsetsFromBody[3 * i + k] * scale[k];
      for (let corner = 0; corner < 3; corner++)
        sum += followedPointWeights[3 * i + corner] * body[3 * followedPointIndexes[3 * i + corner] + k];
      points[3 * i + k] = sum;
    }
  return points;
}
