/*
 * Collects the contents of a binary glTF file and packs them into one byte array. Numbers and
 * images go to `byteParts`, while `json` describes them in lists whose entries refer to each other
 * by index. Each method that adds an entry returns its index, so whatever an entry refers to has
 * to be added first. `length` is the running size of all byte parts and gives each new part its
 * offset. `finish` comes last: it closes the data and writes the header, the JSON and the bytes
 * one after the other.
 */
import { MAX_LIGHT } from './sceneLight.ts';

interface Sizes {
  SCALAR: 1;
  VEC2: 2;
  VEC3: 3;
  VEC4: 4;
  MAT4: 16;
}
/**
 * How many numbers make up one element; `addList` divides by this to get an accessor's count.
 */
const SIZES: Sizes = { SCALAR: 1, VEC2: 2, VEC3: 3, VEC4: 4, MAT4: 16 };
type Numbers = Float32Array | Uint16Array | Int16Array | Uint8Array | Int8Array;
/**
 * glTF's codes for number types, looked up by the constructor of the array that is stored.
 */
const COMPONENT_TYPES = new Map<unknown, number>([
  [Int8Array, 5120],
  [Uint8Array, 5121],
  [Int16Array, 5122],
  [Uint16Array, 5123],
  [Float32Array, 5126],
]);
/**
 * Normalized 16-bit integers are divided by this when they are read, so it stands for 1.
 */
const MAX_SHORT = 32767;

/** What a material looks like. */
export interface MaterialOptions {
  colour?: readonly number[];
  alpha?: number;
  /** The index that `addTexture` has returned. */
  texture?: number;
  /** How often the texture is repeated in each direction. */
  repeat?: number;
  /** A normal map, which makes the surface look uneven. */
  bumps?: { texture: number; repeat?: number; strength: number };
  /**
   * Without a mode the material is opaque, which is glTF's default, and `alpha` has no visible
   * effect.
   */
  mode?: 'MASK' | 'BLEND';
  cutoff?: number;
  isTwoSided?: boolean;
  /** The light is already stored in the vertex colours, so the page doesn't light this material. */
  hasBakedLight?: boolean;
}

/**
 * Without a repeat count this returns a falsy value, and spreading that into the texture entry
 * adds nothing.
 */
const createTextureTransform = (repeatCount?: number) =>
  repeatCount && { extensions: { KHR_texture_transform: { scale: [repeatCount, repeatCount] } } };

/**
 * Creates a `.glb` file. three.js has an exporter too, but this one makes smaller files: it stores morph
 * targets only for the points that they move, and as 16-bit integers.
 */
export function createGlb() {
  const byteParts: Uint8Array[] = [];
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
    // The first sampler repeats the texture, the second one ends at its edges.
    samplers: [10497, 33071].map((wrap) => ({ magFilter: 9729, minFilter: 9987, wrapS: wrap, wrapT: wrap })),
    buffers: [] as unknown[],
  };
  // `push` returns the new length, so one less is the index of the new entry.
  const addEntry = (list: unknown[], entry: unknown) => list.push(entry) - 1;
  const align = () => {
    // The outer remainder turns a padding of 4 into 0: a length of 6 gets 2 bytes, a length of 8
    // gets none.
    const paddingLength = (4 - (length % 4)) % 4;
    byteParts.push(new Uint8Array(paddingLength));
    length += paddingLength;
  };
  const addBufferView = (data: Numbers, extraFields: object = {}) => {
    align();
    // This is a view, not a copy, so the caller must leave the array unchanged until `finish`. The
    // offset and length matter for arrays that cover only a part of their buffer.
    const bytes = new Uint8Array(data.buffer, data.byteOffset, data.byteLength);
    byteParts.push(bytes);
    const index = addEntry(json.bufferViews, {
      buffer: 0,
      byteOffset: length,
      byteLength: bytes.length,
      ...extraFields,
    });
    // Grows only after the entry above has used the old length as its offset.
    length += bytes.length;
    return index;
  };
  // Finds the smallest and largest x, y and z separately. glTF demands these for positions.
  const getRange = (data: ArrayLike<number>) => {
    const [min, max] = [Array(3).fill(Infinity), Array(3).fill(-Infinity)] as [number[], number[]];
    for (let i = 0; i < data.length; i++) {
      min[i % 3] = Math.min(min[i % 3], data[i]);
      max[i % 3] = Math.max(max[i % 3], data[i]);
    }
    return { min, max };
  };
  const addList = (data: Numbers, type: keyof Sizes, extraFields: object = {}, target?: number) =>
    addEntry(json.accessors, {
      bufferView: addBufferView(data, target ? { target } : {}),
      componentType: COMPONENT_TYPES.get(data.constructor),
      count: data.length / SIZES[type],
      type,
      ...extraFields,
    });

  // Indices have to stay below 65535: `Uint16Array` wraps larger numbers, so 65536 would become 0,
  // and glTF reserves 65535 itself.
  const addIndices = (data: readonly number[]) => addList(Uint16Array.from(data), 'SCALAR', {}, 34963);

  return {
    addList,
    addIndices,
    /** Stores numbers between 0 and 1 as single bytes. */
    addNormalizedBytes: (data: readonly number[], type: keyof Sizes) =>
      addList(Uint8Array.from(data), type, { normalized: true }, 34962),
    /**
     * Stores positions on a texture. Two bytes are enough for numbers between 0 and 1, others need floats.
     */
    addUvs: (data: readonly number[]) =>
      data.some((mark) => mark < 0 || mark > 1)
        ? addList(Float32Array.from(data), 'VEC2', {}, 34962)
        : addList(
            Uint16Array.from(data, (mark) => mark * 65535),
            'VEC2',
            { normalized: true },
            34962,
          ),
    addMesh: (entry: object) => addEntry(json.meshes, entry),
    // The joints are node indices, so their nodes come first. The first joint serves as the
    // skeleton's root, and the matrices need the same order as the joints.
    addSkin: (joints: number[], inverse: Float32Array) =>
      addEntry(json.skins, { joints, skeleton: joints[0], inverseBindMatrices: addList(inverse, 'MAT4') }),
    addPoints: (data: Float32Array) => addList(data, 'VEC3', getRange(data), 34962),
    /** Stores normals as bytes. Every fourth byte is empty, because the format wants multiples of four. */
    addNormals(data: ArrayLike<number>) {
      const bytes = new Int8Array((data.length / 3) * 4);
      // Skips the fourth byte of each group: value 4, the y of the second normal, goes to byte 5.
      // The components must lie between -1 and 1, or they would wrap around.
      for (let i = 0; i < data.length; i++)
        bytes[4 * Math.floor(i / 3) + (i % 3)] = Math.round(127 * data[i]);
      return addEntry(json.accessors, {
        bufferView: addBufferView(bytes, { byteStride: 4, target: 34962 }),
        componentType: 5120,
        normalized: true,
        count: data.length / 3,
        type: 'VEC3',
      });
    },
    /**
     * Stores the offsets of a morph target, without those shorter than `minLength`. Offsets between -1 and 1
     * need only two bytes.
     */
    addOffsets(data: ArrayLike<number>, minLength: number) {
      const movedPoints: number[] = [];
      // Goes through the points in order, because glTF wants the indices of a sparse accessor to
      // increase strictly.
      for (let i = 0; i < data.length / 3; i++)
        if (Math.hypot(data[3 * i], data[3 * i + 1], data[3 * i + 2]) > minLength) movedPoints.push(i);
      const offsets = movedPoints.flatMap((i) => [data[3 * i], data[3 * i + 1], data[3 * i + 2]]);
      // A single value beyond 1 makes the whole target use floats, since an accessor has one
      // number type.
      const isShort = offsets.every((value) => Math.abs(value) <= 1);
      const storedOffsets = isShort
        ? Int16Array.from(offsets, (value) => Math.round(MAX_SHORT * value))
        : Float32Array.from(offsets);
      // `count` covers all points of the mesh, not just the moved ones. Points that aren't listed
      // count as zero, so the range has to include a zero offset; this also keeps it finite when
      // nothing moves. The range is in stored units: an offset of 0.5 counts as 16384. If no point
      // moves, `sparse` is left out and the accessor consists of zeros.
      return addEntry(json.accessors, {
        ...(isShort ? { componentType: 5122, normalized: true } : { componentType: 5126 }),
        count: data.length / 3,
        type: 'VEC3',
        ...getRange([0, 0, 0, ...storedOffsets]),
        ...(movedPoints.length > 0 && {
          sparse: {
            count: movedPoints.length,
            indices: { bufferView: addBufferView(Uint16Array.from(movedPoints)), componentType: 5123 },
            values: { bufferView: addBufferView(storedOffsets) },
          },
        }),
      });
    },
    async addTexture(image: ImageData, quality: number, hasEdges = false) {
      const canvas = new OffscreenCanvas(image.width, image.height);
      canvas.getContext('2d')?.putImageData(image, 0, 0);
      const file = await canvas.convertToBlob({ type: 'image/webp', quality });
      // Both waits are over before `addBufferView` runs, so textures that are encoded at the same
      // time can't mix up their offsets. Their indices then follow the order in which they finish.
      const source = addEntry(json.images, {
        bufferView: addBufferView(new Uint8Array(await file.arrayBuffer())),
        mimeType: 'image/webp',
      });
      // False selects sampler 0, which repeats, and true selects sampler 1, which stops at the
      // edges.
      return addEntry(json.textures, {
        sampler: Number(hasEdges),
        extensions: { EXT_texture_webp: { source } },
      });
    },
    addMaterial(name: string, look: MaterialOptions) {
      const { colour = [1, 1, 1], alpha = 1, texture, bumps, mode, cutoff } = look;
      // Optional fields are spread in only when they are set, so that glTF's defaults apply
      // otherwise. The texture is compared with `undefined` because 0 is a valid index.
      // `metallicFactor` has to be written, since its default is 1, which means metal.
      return addEntry(json.materials, {
        name,
        ...(mode && { alphaMode: mode }),
        ...(cutoff && { alphaCutoff: cutoff }),
        ...(look.isTwoSided && { doubleSided: true }),
        pbrMetallicRoughness: {
          baseColorFactor: [...colour.map((value) => (look.hasBakedLight ? MAX_LIGHT : 1) * value), alpha],
          ...(texture !== undefined && {
            baseColorTexture: { index: texture, ...createTextureTransform(look.repeat) },
          }),
          metallicFactor: 0,
        },
        ...(bumps && {
          normalTexture: {
            index: bumps.texture,
            scale: bumps.strength,
            ...createTextureTransform(bumps.repeat),
          },
        }),
        ...(look.hasBakedLight && { extensions: { KHR_materials_unlit: {} } }),
      });
    },
    /** Adds a node and returns its index. */
    addNode(entry: Record<string, unknown>, parent?: number) {
      // A node without a parent becomes a root of the scene. Otherwise the parent must have been
      // added already, and its entry gets a `children` list with its first child.
      const index = addEntry(json.nodes, entry);
      if (parent === undefined) json.scenes[0]?.nodes.push(index);
      else ((json.nodes[parent].children ??= []) as number[]).push(index);
      return index;
    },
    finish(): Uint8Array<ArrayBuffer> {
      // Pads the data before its length is written, because a chunk's length must be a multiple of
      // four.
      align();
      json.buffers = [{ byteLength: length }];
      const text = new TextEncoder().encode(JSON.stringify(json));
      // Fills up with spaces (32), which JSON ignores. The size is counted in encoded bytes, as
      // characters beyond ASCII take more than one.
      const padded = new Uint8Array(Math.ceil(text.length / 4) * 4).fill(32);
      padded.set(text);
      // The 28 bytes are the file header (12) and the heads of the two chunks (8 each).
      const file = new Uint8Array(28 + padded.length + length);
      const words = new DataView(file.buffer);
      // The first five words, in little-endian order: the file header, then the length and type of
      // the JSON chunk. They fill 20 bytes, so the text starts there.
      const HEAD = [0x46546c67, 2, file.length, padded.length, 0x4e4f534a];
      HEAD.forEach((word, i) => words.setUint32(4 * i, word, true));
      file.set(padded, 20);
      // With 1001 bytes of text, padded to 1004, the length of the binary chunk is at 1024, its
      // type at 1028 and its data at 1032.
      words.setUint32(20 + padded.length, length, true);
      words.setUint32(24 + padded.length, 0x004e4942, true);
      let at = 28 + padded.length;
      // The padding is among the parts, so writing them in order puts each one at the offset that
      // its buffer view has recorded.
      for (const part of byteParts) {
        file.set(part, at);
        at += part.length;
      }
      return file;
    },
  };
}
export type Glb = ReturnType<typeof createGlb>;
