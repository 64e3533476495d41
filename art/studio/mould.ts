import { BufferAttribute, BufferGeometry, Color, Matrix3, Matrix4, type Mesh, Vector3 } from 'three';
import { MeshoptSimplifier } from 'three/addons/libs/meshopt_simplifier.module.js';
import { type Shape, sightOf, skyAbove } from './sight.ts';
import { paintOf } from './solids.ts';

/**
 * Colours from left to right; each from deep shade down to full light. The lower half of the picture says in the same
 * order what shines by itself.
 */
export interface Palette {
  width: number;
  height: number;
  colours: Uint8Array;
}

export interface Moulded {
  /** Places fill the cube from -1 to 1. */
  geometry: BufferGeometry;
  scale: number;
  palette: Palette;
}

/** A shape whose corners know their direction and the number of their colour. */
interface Toy extends Shape {
  normals: Float32Array;
  tones: Uint16Array;
}

const SHADES = 16;
/** A share of the whole size. */
const UNSEEN = 0.0012;
/** How much every colour shines by itself: plain lights leave white things grey. */
const SHINE = 0.16;
/** How much light reaches the deepest crease, red, green and blue: shade on a toy is warm. */
const DEEP = [0.42, 0.34, 0.36] as const;

/**
 * Melts solids into one mesh of at most so many triangles: what nobody can see is left out, soft bends become coarser,
 * and creases keep their shade, so that it looks like a photo in the plainest light.
 */
export async function mould(meshes: readonly Mesh[], within: Matrix4, triangles: number): Promise<Moulded> {
  await MeshoptSimplifier.ready;
  const { toy, paints } = melt(meshes, within);
  const size = sizeOf(toy.places);
  const coarse = coarser(dropHidden(toy, size), triangles);
  const light = lightOn(coarse, size);
  return { ...shapeOf(coarse, light, paints.length), palette: paletteOf(paints) };
}

interface Tone {
  colour: string;
  glow: number;
}

function melt(meshes: readonly Mesh[], within: Matrix4): { toy: Toy; paints: readonly Tone[] } {
  const corners = new Map<string, number>();
  const tones = new Map<string, number>();
  const paints: Tone[] = [];
  const [places, normals, colours, faces]: [number[], number[], number[], number[]] = [[], [], [], []];
  const [place, normal] = [new Vector3(), new Vector3()];
  const inside = within.clone().invert();
  for (const mesh of meshes as readonly Mesh<BufferGeometry>[]) {
    const { color, glow } = paintOf(mesh);
    const key = `${new Color(color).getHexString()} ${glow}`;
    const tone = tones.get(key) ?? paints.length;
    if (tone === paints.length) paints.push({ colour: color, glow });
    tones.set(key, tone);
    const matrix = inside.clone().multiply(mesh.matrixWorld);
    const turn = new Matrix3().getNormalMatrix(matrix);
    const { position, normal: direction } = mesh.geometry.attributes;
    if (!position || !direction) continue;
    const own = Array.from({ length: position.count }, (_, i) => {
      place.fromBufferAttribute(position, i).applyMatrix4(matrix);
      normal.fromBufferAttribute(direction, i).applyMatrix3(turn).normalize();
      // Seams of a solid, where its corners lie twice, would keep it from becoming coarser.
      const spot = place.toArray().map((x) => Math.round(x * 5000));
      const name = [mesh.id, ...spot, ...normal.toArray().map((x) => Math.round(x * 12))].join(' ');
      const known = corners.get(name);
      if (known !== undefined) return known;
      corners.set(name, colours.length);
      places.push(...place.toArray());
      normals.push(...normal.toArray());
      return colours.push(tone) - 1;
    });
    const list = mesh.geometry.index;
    const count = list?.count ?? position.count;
    const isMirrored = matrix.determinant() < 0;
    for (let i = 0; i < count; i += 3) {
      const face = [0, 1, 2].map((corner) => own[list ? list.getX(i + corner) : i + corner] ?? 0);
      if (new Set(face).size === 3) faces.push(...(isMirrored ? face.toReversed() : face));
    }
  }
  const toy = {
    places: Float32Array.from(places),
    normals: Float32Array.from(normals),
    tones: Uint16Array.from(colours),
    faces: Uint32Array.from(faces),
  };
  return { toy, paints };
}

function sizeOf(places: Float32Array): number {
  const reach = [0, 1, 2].map((axis) => {
    let [low, high] = [Infinity, -Infinity];
    for (let i = axis; i < places.length; i += 3) {
      low = Math.min(low, places[i] ?? 0);
      high = Math.max(high, places[i] ?? 0);
    }
    return high - low;
  });
  return Math.max(...reach);
}

/** Toys are put together from whole solids: up to half of their skin lies inside another one. */
function dropHidden(toy: Toy, size: number): Toy {
  const { places, faces } = toy;
  const sight = sightOf(toy);
  const corners = [new Vector3(), new Vector3(), new Vector3()] as const;
  const [normal, spot] = [new Vector3(), new Vector3()];
  const kept: number[] = [];
  const spots = [
    [1 / 3, 1 / 3, 1 / 3],
    [0.96, 0.02, 0.02],
    [0.02, 0.96, 0.02],
    [0.02, 0.02, 0.96],
    [0.49, 0.49, 0.02],
    [0.49, 0.02, 0.49],
    [0.02, 0.49, 0.49],
  ] as const;
  for (let face = 0; face < faces.length; face += 3) {
    corners.forEach((corner, i) => corner.fromArray(places, (faces[face + i] ?? 0) * 3));
    const [a, b, c] = corners;
    normal.subVectors(b, a).cross(spot.subVectors(c, a)).normalize();
    const sky = skyAbove(normal, 14);
    const isSeen = spots.some(([one, two, three]) => {
      spot.set(0, 0, 0).addScaledVector(a, one).addScaledVector(b, two).addScaledVector(c, three);
      return sky.some((way) => !sight.isBlocked(spot, way, size * 1e-4, Infinity));
    });
    if (isSeen) kept.push(faces[face] ?? 0, faces[face + 1] ?? 0, faces[face + 2] ?? 0);
  }
  return { ...toy, faces: Uint32Array.from(kept) };
}

/** Until so many triangles are left, and on where that moves the skin by less than anybody sees. */
function coarser(toy: Toy, triangles: number): Toy {
  const cut = (faces: Uint32Array, most: number, error: number) =>
    MeshoptSimplifier.simplifyWithAttributes(
      faces,
      toy.places,
      3,
      toy.normals,
      3,
      [0.25, 0.25, 0.25],
      null,
      most * 3,
      error,
      ['Prune'],
    )[0];
  const fine = cut(toy.faces, 0, UNSEEN);
  const faces = fine.length > triangles * 3 ? cut(toy.faces, triangles, 1) : fine;
  const numbers = new Map<number, number>();
  for (const corner of faces) if (!numbers.has(corner)) numbers.set(corner, numbers.size);
  const kept = [...numbers.keys()];
  const pick = (list: Float32Array) =>
    Float32Array.from(kept.flatMap((corner) => [...list.subarray(corner * 3, corner * 3 + 3)]));
  return {
    places: pick(toy.places),
    normals: pick(toy.normals),
    tones: Uint16Array.from(kept, (corner) => toy.tones[corner] ?? 0),
    faces: Uint32Array.from(faces, (corner) => numbers.get(corner) ?? 0),
  };
}

/** The share of light that reaches each corner, 0 to 1: little in creases, and near the ground. */
function lightOn(toy: Toy, size: number): Float32Array {
  const { places, normals, faces } = toy;
  const sight = sightOf(toy);
  let ground = Infinity;
  for (let i = 1; i < places.length; i += 3) ground = Math.min(ground, places[i] ?? 0);
  const reach = size * 0.3;
  const [spot, normal, other] = [new Vector3(), new Vector3(), new Vector3()];
  const sums = new Float32Array(toy.tones.length);
  const counts = new Float32Array(toy.tones.length);
  for (let i = 0; i < faces.length; i++) {
    const corner = faces[i] ?? 0;
    const first = i - (i % 3);
    // A little way into each face: the ends of a long rod lie hidden in what it joins, and would darken all of it.
    spot.set(0, 0, 0);
    for (let at = first; at < first + 3; at++) {
      spot.addScaledVector(other.fromArray(places, (faces[at] ?? 0) * 3), at === i ? 0.7 : 0.15);
    }
    normal.fromArray(normals, corner * 3);
    // From above the skin: what is painted on it, such as a face, throws no shadow.
    spot.addScaledVector(normal, size * 0.012);
    const sky = skyAbove(normal, 40);
    const open = sky.filter(
      (way) => !(way.y < 0 && (ground - spot.y) / way.y < reach) && !sight.isBlocked(spot, way, 0, reach),
    ).length;
    if (open === 0) continue;
    sums[corner] = (sums[corner] ?? 0) + open / sky.length;
    counts[corner] = (counts[corner] ?? 0) + 1;
  }
  return sums.map((sum, i) => sum / (counts[i] || 1));
}

function shapeOf(toy: Toy, light: Float32Array, columns: number): Omit<Moulded, 'palette'> {
  const scale = toy.places.reduce((most, place) => Math.max(most, Math.abs(place)), 1e-6);
  const geometry = new BufferGeometry();
  // Whole numbers of two bytes and one: half the size of the file, and of what lies on the graphics card.
  const add = (
    name: string,
    list: ArrayLike<number>,
    into: Int16Array | Int8Array | Uint16Array,
    size: number,
  ) => {
    const most = into instanceof Int8Array ? 127 : into instanceof Int16Array ? 32767 : 65535;
    for (let i = 0; i < list.length; i++) into[i] = Math.round((list[i] ?? 0) * most);
    geometry.setAttribute(name, new BufferAttribute(into, size, true));
  };
  const count = toy.tones.length;
  add(
    'position',
    toy.places.map((place) => place / scale),
    new Int16Array(count * 3),
    3,
  );
  add('normal', toy.normals, new Int8Array(count * 3), 3);
  const spots = Array.from(toy.tones, (tone, i) => [
    (tone + 0.5) / columns,
    (0.5 + (light[i] ?? 1) * (SHADES - 1)) / (SHADES * 2),
  ]).flat();
  add('uv', spots, new Uint16Array(count * 2), 2);
  geometry.setIndex(new BufferAttribute(Uint16Array.from(toy.faces), 1));
  return { geometry, scale };
}

function paletteOf(paints: readonly Tone[]): Palette {
  const colours = new Uint8Array(paints.length * SHADES * 2 * 4).fill(255);
  paints.forEach(({ colour, glow: strength }, column) => {
    const full = new Color(colour);
    for (let row = 0; row < SHADES; row++) {
      const light = row / (SHADES - 1);
      const spot = (row * paints.length + column) * 4;
      const shaded = full.clone();
      shaded.r *= DEEP[0] + (1 - DEEP[0]) * light;
      shaded.g *= DEEP[1] + (1 - DEEP[1]) * light;
      shaded.b *= DEEP[2] + (1 - DEEP[2]) * light;
      colours.set(bytesOf(strength > 0 ? full : shaded), spot);
      const own =
        strength > 0
          ? full.clone().multiplyScalar(Math.min(1, strength))
          : shaded.clone().multiplyScalar(SHINE);
      colours.set(bytesOf(own), spot + paints.length * SHADES * 4);
    }
  });
  return { width: paints.length, height: SHADES * 2, colours };
}

const bytesOf = (colour: Color) =>
  (colour.getHexString().match(/../g) ?? []).map((pair) => Number.parseInt(pair, 16));
