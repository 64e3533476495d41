import { FULL_LIGHT } from './room.ts';

interface Sizes {
  SCALAR: 1;
  VEC2: 2;
  VEC3: 3;
  VEC4: 4;
  MAT4: 16;
}
const SIZES: Sizes = { SCALAR: 1, VEC2: 2, VEC3: 3, VEC4: 4, MAT4: 16 };
type Numbers = Float32Array | Uint16Array | Int16Array | Uint8Array | Int8Array;
const KINDS = new Map<unknown, number>([
  [Int8Array, 5120],
  [Uint8Array, 5121],
  [Int16Array, 5122],
  [Uint16Array, 5123],
  [Float32Array, 5126],
]);
const SHORT = 32767;

export interface Look {
  colour?: readonly number[];
  alpha?: number;
  /** A picture's index, from `picture` */
  picture?: number;
  /** How often the picture stands beside itself */
  repeat?: number;
  bumps?: { picture: number; repeat?: number; strength: number };
  mode?: 'MASK' | 'BLEND';
  cutoff?: number;
  isTwoSided?: boolean;
  /** The light is in the colours of its points. */
  isLit?: boolean;
}

const repeated = (times?: number) =>
  times && { extensions: { KHR_texture_transform: { scale: [times, times] } } };

/**
 * Writes a `.glb` file by hand: the moves of a face are stored only where they are, and in short numbers, which
 * three.js reads and doesn't write.
 */
export function createGlb() {
  const parts: Uint8Array[] = [];
  let length = 0;
  const json = {
    asset: { version: '2.0', generator: 'Zanderloop art' },
    extensionsUsed: [
      'KHR_mesh_quantization',
      'KHR_materials_unlit',
      'EXT_texture_webp',
      'KHR_texture_transform',
    ],
    extensionsRequired: ['KHR_mesh_quantization', 'EXT_texture_webp'],
    scene: 0,
    scenes: [{ nodes: [] as number[] }],
    nodes: [] as Record<string, unknown>[],
    meshes: [] as unknown[],
    materials: [] as unknown[],
    accessors: [] as unknown[],
    bufferViews: [] as unknown[],
    skins: [] as unknown[],
    images: [] as unknown[],
    textures: [] as unknown[],
    // Pictures are repeated, or end at their edges.
    samplers: [10497, 33071].map((wrap) => ({ magFilter: 9729, minFilter: 9987, wrapS: wrap, wrapT: wrap })),
    buffers: [] as unknown[],
  };
  const push = (list: unknown[], entry: unknown) => list.push(entry) - 1;
  const align = () => {
    const gap = (4 - (length % 4)) % 4;
    parts.push(new Uint8Array(gap));
    length += gap;
  };
  const view = (data: Numbers, more: object = {}) => {
    align();
    const bytes = new Uint8Array(data.buffer, data.byteOffset, data.byteLength);
    parts.push(bytes);
    const at = push(json.bufferViews, { buffer: 0, byteOffset: length, byteLength: bytes.length, ...more });
    length += bytes.length;
    return at;
  };
  const range = (data: ArrayLike<number>) => {
    const [min, max] = [Array(3).fill(Infinity), Array(3).fill(-Infinity)] as [number[], number[]];
    for (let i = 0; i < data.length; i++) {
      min[i % 3] = Math.min(min[i % 3], data[i]);
      max[i % 3] = Math.max(max[i % 3], data[i]);
    }
    return { min, max };
  };
  const list = (data: Numbers, type: keyof Sizes, more: object = {}, target?: number) =>
    push(json.accessors, {
      bufferView: view(data, target ? { target } : {}),
      componentType: KINDS.get(data.constructor),
      count: data.length / SIZES[type],
      type,
      ...more,
    });

  const indices = (data: readonly number[]) => list(Uint16Array.from(data), 'SCALAR', {}, 34963);

  return {
    list,
    indices,
    /** Bytes that stand for 0 to 1 */
    shares: (data: readonly number[], type: keyof Sizes) =>
      list(Uint8Array.from(data), type, { normalized: true }, 34962),
    /** Places on a picture. Short numbers go from 0 to 1 only. */
    marks: (data: readonly number[]) =>
      data.some((mark) => mark < 0 || mark > 1)
        ? list(Float32Array.from(data), 'VEC2', {}, 34962)
        : list(
            Uint16Array.from(data, (mark) => mark * 65535),
            'VEC2',
            { normalized: true },
            34962,
          ),
    mesh: (entry: object) => push(json.meshes, entry),
    skin: (joints: number[], inverse: Float32Array) =>
      push(json.skins, { joints, skeleton: joints[0], inverseBindMatrices: list(inverse, 'MAT4') }),
    points: (data: Float32Array) => list(data, 'VEC3', range(data), 34962),
    /** Directions, in bytes of which every fourth is empty */
    directions(data: ArrayLike<number>) {
      const bytes = new Int8Array((data.length / 3) * 4);
      for (let i = 0; i < data.length; i++)
        bytes[4 * Math.floor(i / 3) + (i % 3)] = Math.round(127 * data[i]);
      return push(json.accessors, {
        bufferView: view(bytes, { byteStride: 4, target: 34962 }),
        componentType: 5120,
        normalized: true,
        count: data.length / 3,
        type: 'VEC3',
      });
    },
    /** Only those longer than `least`; in short numbers, if they lie between -1 and 1 */
    moves(data: ArrayLike<number>, least: number) {
      const at: number[] = [];
      for (let i = 0; i < data.length / 3; i++)
        if (Math.hypot(data[3 * i], data[3 * i + 1], data[3 * i + 2]) > least) at.push(i);
      const long = at.flatMap((i) => [data[3 * i], data[3 * i + 1], data[3 * i + 2]]);
      const isShort = long.every((value) => Math.abs(value) <= 1);
      const by = isShort
        ? Int16Array.from(long, (value) => Math.round(SHORT * value))
        : Float32Array.from(long);
      return push(json.accessors, {
        ...(isShort ? { componentType: 5122, normalized: true } : { componentType: 5126 }),
        count: data.length / 3,
        type: 'VEC3',
        ...range([0, 0, 0, ...by]),
        ...(at.length > 0 && {
          sparse: {
            count: at.length,
            indices: { bufferView: view(Uint16Array.from(at)), componentType: 5123 },
            values: { bufferView: view(by) },
          },
        }),
      });
    },
    async picture(image: ImageData, quality: number, hasEdges = false) {
      const canvas = new OffscreenCanvas(image.width, image.height);
      canvas.getContext('2d')?.putImageData(image, 0, 0);
      const file = await canvas.convertToBlob({ type: 'image/webp', quality });
      const source = push(json.images, {
        bufferView: view(new Uint8Array(await file.arrayBuffer())),
        mimeType: 'image/webp',
      });
      return push(json.textures, { sampler: Number(hasEdges), extensions: { EXT_texture_webp: { source } } });
    },
    material(name: string, look: Look) {
      const { colour = [1, 1, 1], alpha = 1, picture, bumps, mode, cutoff } = look;
      return push(json.materials, {
        name,
        ...(mode && { alphaMode: mode }),
        ...(cutoff && { alphaCutoff: cutoff }),
        ...(look.isTwoSided && { doubleSided: true }),
        pbrMetallicRoughness: {
          baseColorFactor: [...colour.map((value) => (look.isLit ? FULL_LIGHT : 1) * value), alpha],
          ...(picture !== undefined && { baseColorTexture: { index: picture, ...repeated(look.repeat) } }),
          metallicFactor: 0,
        },
        ...(bumps && {
          normalTexture: {
            index: bumps.picture,
            scale: bumps.strength,
            ...repeated(bumps.repeat),
          },
        }),
        ...(look.isLit && { extensions: { KHR_materials_unlit: {} } }),
      });
    },
    /** Answers its index. */
    node(entry: Record<string, unknown>, parent?: number) {
      const at = push(json.nodes, entry);
      if (parent === undefined) json.scenes[0]?.nodes.push(at);
      else ((json.nodes[parent].children ??= []) as number[]).push(at);
      return at;
    },
    finish(): Uint8Array<ArrayBuffer> {
      align();
      json.buffers = [{ byteLength: length }];
      const text = new TextEncoder().encode(JSON.stringify(json));
      const padded = new Uint8Array(Math.ceil(text.length / 4) * 4).fill(32);
      padded.set(text);
      const file = new Uint8Array(28 + padded.length + length);
      const words = new DataView(file.buffer);
      const HEAD = [0x46546c67, 2, file.length, padded.length, 0x4e4f534a];
      HEAD.forEach((word, i) => words.setUint32(4 * i, word, true));
      file.set(padded, 20);
      words.setUint32(20 + padded.length, length, true);
      words.setUint32(24 + padded.length, 0x004e4942, true);
      let at = 28 + padded.length;
      for (const part of parts) {
        file.set(part, at);
        at += part.length;
      }
      return file;
    },
  };
}
export type Glb = ReturnType<typeof createGlb>;
