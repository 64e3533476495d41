declare const readFile: (file: string) => Promise<string>;

/** x, y and z of one point after the other, in decimetres */
export type Points = Float64Array;
export type Place = readonly [x: number, y: number, z: number];
/** One number a point */
export type Field = Float64Array;

/** Four corners, with their places on the picture: from 0 to 1, upwards */
export interface Face {
  at: readonly number[];
  uv: readonly (readonly [number, number])[];
}

/** What hangs on a body: hair, teeth, clothes. Each point follows three of the body's. */
export interface Follower {
  faces: Face[];
  count: number;
  refs: ArrayLike<number>;
  weights: ArrayLike<number>;
  offsets: ArrayLike<number>;
}

interface Contents {
  joints: Record<string, number[]>;
  entries: Record<string, { type: keyof typeof TYPES; at: number; length: number }>;
}
const TYPES = { Float32Array, Uint16Array, Int16Array, Uint8Array };
const FOLDER = 'art/presenters/human';

const bytesOf = async (name: string) =>
  Uint8Array.from(atob(await readFile(`${FOLDER}/${name}`)), (letter) => letter.charCodeAt(0));

/** The free model that all presenters are made from: see README.md. */
export async function openHuman() {
  const file = await bytesOf('human.bin');
  const size = new DataView(file.buffer).getUint32(0, true);
  const { joints, entries } = JSON.parse(new TextDecoder().decode(file.subarray(4, 4 + size))) as Contents;
  const read = (name: string): ArrayLike<number> => {
    const entry = entries[name];
    if (!entry) throw new Error(`human.bin lacks ${name}: gather it anew`);
    const Type = TYPES[entry.type];
    const start = 4 + size + entry.at;
    return new Type(file.buffer.slice(start, start + entry.length * Type.BYTES_PER_ELEMENT));
  };
  const faces = (name: string): Face[] => {
    const [at, uvs] = [read(`${name}/points`), read(`${name}/uvs`)];
    return Array.from({ length: at.length / 4 }, (_, face) => ({
      at: [0, 1, 2, 3].map((k) => at[4 * face + k]),
      uv: [0, 1, 2, 3].map(
        (k) => [uvs[8 * face + 2 * k] / 65535, uvs[8 * face + 2 * k + 1] / 65535] as const,
      ),
    }));
  };
  const points: Points = Float64Array.from(read('points'));
  const opposite = oppositeOf(points);

  return {
    points,
    count: points.length / 3,
    faces,
    /** How much certain bones have in each point, 0 to 1 */
    share: (name: string): Field => Float64Array.from(read(`share/${name}`), (share) => share / 255),
    joint: (name: string, body: Points): Place => {
      const around = joints[name];
      const mean = (axis: number) => around.reduce((sum, at) => sum + body[3 * at + axis], 0) / around.length;
      return [mean(0), mean(1), mean(2)];
    },
    /** Adds a target's moves, each by its weight. Right eyes do what left ones do: their own targets are crooked. */
    move(to: Points, targets: Iterable<readonly [name: string, weight: number]>): Points {
      for (const [name, weight] of targets) {
        const isRight = name.includes('/eye-right-');
        const left = name.replace('/eye-right-', '/eye-left-');
        const [at, by] = [read(`target/${left}/at`), read(`target/${left}/by`)];
        for (let i = 0; i < at.length; i++)
          for (let k = 0; k < 3; k++)
            to[3 * (isRight ? opposite[at[i]] : at[i]) + k] +=
              (weight * (isRight && k === 0 ? -1 : 1) * by[3 * i + k]) / 1000;
      }
      return to;
    },
    follower(name: string): Follower {
      const refs = read(`proxy/${name}/refs`);
      return {
        faces: faces(`proxy/${name}`),
        count: refs.length / 3,
        refs,
        weights: read(`proxy/${name}/weights`),
        offsets: read(`proxy/${name}/offsets`),
      };
    },
    async picture(name: string): Promise<ImageData> {
      const image = await createImageBitmap(new Blob([await bytesOf(`${name}.png`)]), {
        premultiplyAlpha: 'none',
        colorSpaceConversion: 'none',
      });
      const pen = new OffscreenCanvas(image.width, image.height).getContext('2d');
      if (!pen) throw new Error('No canvas can be had');
      pen.drawImage(image, 0, 0);
      return pen.getImageData(0, 0, image.width, image.height);
    },
  };
}
export type Human = Awaited<ReturnType<typeof openHuman>>;

/** The point on the other side, for each */
function oppositeOf(points: Points): Int32Array {
  const idOf = (i: number, side: number) =>
    [side * points[3 * i], points[3 * i + 1], points[3 * i + 2]]
      .map((value) => Math.round(500 * value))
      .join();
  const known = new Map<string, number>();
  for (let i = 0; i < points.length / 3; i++) known.set(idOf(i, 1), i);
  return Int32Array.from({ length: points.length / 3 }, (_, i) => known.get(idOf(i, -1)) ?? i);
}

/** Offsets grow with the head: `scale` for each axis. */
export function follow({ refs, weights, offsets, count }: Follower, body: Points, scale: Place): Points {
  const points = new Float64Array(count * 3);
  for (let i = 0; i < count; i++)
    for (let k = 0; k < 3; k++) {
      let sum = offsets[3 * i + k] * scale[k];
      for (let r = 0; r < 3; r++) sum += weights[3 * i + r] * body[3 * refs[3 * i + r] + k];
      points[3 * i + k] = sum;
    }
  return points;
}
