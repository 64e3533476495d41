import { BufferAttribute, BufferGeometry, Color, Matrix3, Matrix4, type Mesh, Vector3 } from 'three';
import { MeshoptSimplifier } from 'three/addons/libs/meshopt_simplifier.module.js';
import { type TriangleMesh, createRayTester, getHemisphereDirections } from './rayTester.ts';
import { getPaint } from './solids.ts';

/**
 * A small picture with all colours of a model. Each column is one colour, from the deepest shade to full
 * light. The first half of the rows holds the colour itself, the second half the light that it emits.
 */
export interface PaletteTexture {
  width: number;
  height: number;
  colours: Uint8Array;
}

export interface MergedMesh {
  /** The positions range from -1 to 1. Multiply them by `scale`. */
  geometry: BufferGeometry;
  scale: number;
  palette: PaletteTexture;
}

/** A triangle mesh that also has a normal and the index of a colour for each vertex. */
interface ColouredMesh extends TriangleMesh {
  normals: Float32Array;
  colourIndexes: Uint16Array;
}

const SHADE_COUNT = 16;
/**
 * Meshes are always simplified until the surface has moved by this share of the model's size. Such a small
 * difference is invisible.
 */
const MAX_SIMPLIFY_ERROR = 0.0012;
/**
 * How much light every colour emits, from 0 to 1. In the plain light of the app's pages, white things would
 * otherwise look grey.
 */
const EMISSION_SHARE = 0.16;
/**
 * How much red, green and blue light reaches the deepest crease, from 0 to 1. Most of it is red, so that the
 * shade looks warm.
 */
const CREASE_LIGHT = [0.42, 0.34, 0.36] as const;

/**
 * Merges solids into one small mesh. First removes triangles that are hidden inside other solids. Then
 * simplifies the mesh to at most `maxTriangles`. Finally stores the shade of creases in the colours, because
 * the app's pages draw no shadows.
 */
export async function mergeMeshes(
  meshes: readonly Mesh[],
  parentMatrix: Matrix4,
  maxTriangles: number,
): Promise<MergedMesh> {
  await MeshoptSimplifier.ready;
  const { colouredMesh, paints } = collectTriangles(meshes, parentMatrix);
  const size = getLargestExtent(colouredMesh.positions);
  const simplified = simplify(removeHiddenTriangles(colouredMesh, size), maxTriangles);
  const vertexLight = computeVertexLight(simplified, size);
  return { ...createGeometry(simplified, vertexLight, paints.length), palette: createPalette(paints) };
}

interface PaletteColour {
  colour: string;
  glow: number;
}

function collectTriangles(
  meshes: readonly Mesh[],
  parentMatrix: Matrix4,
): { colouredMesh: ColouredMesh; paints: readonly PaletteColour[] } {
  const vertexIndexByKey = new Map<string, number>();
  const paletteIndexes = new Map<string, number>();
  const paints: PaletteColour[] = [];
  const [positions, normals, colourIndexes, faces]: [number[], number[], number[], number[]] = [
    [],
    [],
    [],
    [],
  ];
  const [position, normal] = [new Vector3(), new Vector3()];
  const worldToParent = parentMatrix.clone().invert();
  for (const mesh of meshes as readonly Mesh<BufferGeometry>[]) {
    const { colour: color, glow } = getPaint(mesh);
    const key = `${new Color(color).getHexString()} ${glow}`;
    const paletteIndex = paletteIndexes.get(key) ?? paints.length;
    if (paletteIndex === paints.length) paints.push({ colour: color, glow });
    paletteIndexes.set(key, paletteIndex);
    const matrix = worldToParent.clone().multiply(mesh.matrixWorld);
    const normalMatrix = new Matrix3().getNormalMatrix(matrix);
    const { position: meshPositions, normal: meshNormals } = mesh.geometry.attributes;
    if (!meshPositions || !meshNormals) continue;
    const vertexIndexes = Array.from({ length: meshPositions.count }, (_, i) => {
      position.fromBufferAttribute(meshPositions, i).applyMatrix4(matrix);
      normal.fromBufferAttribute(meshNormals, i).applyMatrix3(normalMatrix).normalize();
      // Merge vertices at almost the same position. Duplicates along a solid's seams would prevent its
      // simplification.
      const roundedPosition = position.toArray().map((x) => Math.round(x * 5000));
      const vertexKey = [
        mesh.id,
        ...roundedPosition,
        ...normal.toArray().map((x) => Math.round(x * 12)),
      ].join(' ');
      const knownIndex = vertexIndexByKey.get(vertexKey);
      if (knownIndex !== undefined) return knownIndex;
      vertexIndexByKey.set(vertexKey, colourIndexes.length);
      positions.push(...position.toArray());
      normals.push(...normal.toArray());
      return colourIndexes.push(paletteIndex) - 1;
    });
    const list = mesh.geometry.index;
    const count = list?.count ?? meshPositions.count;
    const isMirrored = matrix.determinant() < 0;
    for (let i = 0; i < count; i += 3) {
      const face = [0, 1, 2].map((corner) => vertexIndexes[list ? list.getX(i + corner) : i + corner] ?? 0);
      if (new Set(face).size === 3) faces.push(...(isMirrored ? face.toReversed() : face));
    }
  }
  const colouredMesh = {
    positions: Float32Array.from(positions),
    normals: Float32Array.from(normals),
    colourIndexes: Uint16Array.from(colourIndexes),
    faces: Uint32Array.from(faces),
  };
  return { colouredMesh, paints };
}

function getLargestExtent(positions: Float32Array): number {
  const extents = [0, 1, 2].map((axis) => {
    let [low, high] = [Infinity, -Infinity];
    for (let i = axis; i < positions.length; i += 3) {
      low = Math.min(low, positions[i] ?? 0);
      high = Math.max(high, positions[i] ?? 0);
    }
    return high - low;
  });
  return Math.max(...extents);
}

/**
 * Removes triangles that can't be seen from outside. Toys are built from whole solids, so up to half of their
 * surface lies inside other solids.
 */
function removeHiddenTriangles(colouredMesh: ColouredMesh, size: number): ColouredMesh {
  const { positions, faces } = colouredMesh;
  const rayTester = createRayTester(colouredMesh);
  const corners = [new Vector3(), new Vector3(), new Vector3()] as const;
  const [normal, testPoint] = [new Vector3(), new Vector3()];
  const visibleFaces: number[] = [];
  const samplePoints = [
    [1 / 3, 1 / 3, 1 / 3],
    [0.96, 0.02, 0.02],
    [0.02, 0.96, 0.02],
    [0.02, 0.02, 0.96],
    [0.49, 0.49, 0.02],
    [0.49, 0.02, 0.49],
    [0.02, 0.49, 0.49],
  ] as const;
  for (let face = 0; face < faces.length; face += 3) {
    corners.forEach((corner, i) => corner.fromArray(positions, (faces[face + i] ?? 0) * 3));
    const [a, b, c] = corners;
    normal.subVectors(b, a).cross(testPoint.subVectors(c, a)).normalize();
    const sky = getHemisphereDirections(normal, 14);
    const isSeen = samplePoints.some(([one, two, three]) => {
      testPoint.set(0, 0, 0).addScaledVector(a, one).addScaledVector(b, two).addScaledVector(c, three);
      return sky.some((direction) => !rayTester.isBlocked(testPoint, direction, size * 1e-4, Infinity));
    });
    if (isSeen) visibleFaces.push(faces[face] ?? 0, faces[face + 1] ?? 0, faces[face + 2] ?? 0);
  }
  return { ...colouredMesh, faces: Uint32Array.from(visibleFaces) };
}

/** Reduces the mesh to this number of triangles. Simplifies further where nobody sees a difference. */
function simplify(colouredMesh: ColouredMesh, maxTriangles: number): ColouredMesh {
  const reduceTo = (faces: Uint32Array, triangleLimit: number, error: number) =>
    MeshoptSimplifier.simplifyWithAttributes(
      faces,
      colouredMesh.positions,
      3,
      colouredMesh.normals,
      3,
      [0.25, 0.25, 0.25],
      null,
      triangleLimit * 3,
      error,
      ['Prune'],
    )[0];
  const simplifiedFaces = reduceTo(colouredMesh.faces, 0, MAX_SIMPLIFY_ERROR);
  const faces =
    simplifiedFaces.length > maxTriangles * 3
      ? reduceTo(colouredMesh.faces, maxTriangles, 1)
      : simplifiedFaces;
  const newIndexes = new Map<number, number>();
  for (const corner of faces) if (!newIndexes.has(corner)) newIndexes.set(corner, newIndexes.size);
  const keptVertices = [...newIndexes.keys()];
  const pick = (list: Float32Array) =>
    Float32Array.from(keptVertices.flatMap((corner) => [...list.subarray(corner * 3, corner * 3 + 3)]));
  return {
    positions: pick(colouredMesh.positions),
    normals: pick(colouredMesh.normals),
    colourIndexes: Uint16Array.from(keptVertices, (corner) => colouredMesh.colourIndexes[corner] ?? 0),
    faces: Uint32Array.from(faces, (corner) => newIndexes.get(corner) ?? 0),
  };
}

/** Returns how much light reaches each vertex, from 0 to 1. Creases and places near the ground get little. */
function computeVertexLight(colouredMesh: ColouredMesh, size: number): Float32Array {
  const { positions, normals, faces } = colouredMesh;
  const rayTester = createRayTester(colouredMesh);
  let ground = Infinity;
  for (let i = 1; i < positions.length; i += 3) ground = Math.min(ground, positions[i] ?? 0);
  const maxDistance = size * 0.3;
  const [testPoint, normal, vertex] = [new Vector3(), new Vector3(), new Vector3()];
  const sums = new Float32Array(colouredMesh.colourIndexes.length);
  const counts = new Float32Array(colouredMesh.colourIndexes.length);
  for (let i = 0; i < faces.length; i++) {
    const corner = faces[i] ?? 0;
    const first = i - (i % 3);
    // Measure a little inside the triangle, not at the vertex. The ends of a long rod are hidden in other
    // solids: measured there, the whole rod would be dark.
    testPoint.set(0, 0, 0);
    for (let at = first; at < first + 3; at++) {
      testPoint.addScaledVector(vertex.fromArray(positions, (faces[at] ?? 0) * 3), at === i ? 0.7 : 0.15);
    }
    normal.fromArray(normals, corner * 3);
    // Start a little above the surface. Otherwise thin things that lie on it, such as a face, would throw a
    // shadow.
    testPoint.addScaledVector(normal, size * 0.012);
    const sky = getHemisphereDirections(normal, 40);
    const openDirections = sky.filter(
      (direction) =>
        !(direction.y < 0 && (ground - testPoint.y) / direction.y < maxDistance) &&
        !rayTester.isBlocked(testPoint, direction, 0, maxDistance),
    ).length;
    if (openDirections === 0) continue;
    sums[corner] = (sums[corner] ?? 0) + openDirections / sky.length;
    counts[corner] = (counts[corner] ?? 0) + 1;
  }
  return sums.map((sum, i) => sum / (counts[i] || 1));
}

function createGeometry(
  colouredMesh: ColouredMesh,
  light: Float32Array,
  colourCount: number,
): Omit<MergedMesh, 'palette'> {
  const scale = colouredMesh.positions.reduce(
    (maxValue, coordinate) => Math.max(maxValue, Math.abs(coordinate)),
    1e-6,
  );
  const geometry = new BufferGeometry();
  // Store numbers as one or two bytes instead of floats: this halves the file and the memory on the graphics
  // card.
  const add = (
    name: string,
    list: ArrayLike<number>,
    target: Int16Array | Int8Array | Uint16Array,
    size: number,
  ) => {
    const maxValue = target instanceof Int8Array ? 127 : target instanceof Int16Array ? 32767 : 65535;
    for (let i = 0; i < list.length; i++) target[i] = Math.round((list[i] ?? 0) * maxValue);
    geometry.setAttribute(name, new BufferAttribute(target, size, true));
  };
  const count = colouredMesh.colourIndexes.length;
  add(
    'position',
    colouredMesh.positions.map((place) => place / scale),
    new Int16Array(count * 3),
    3,
  );
  add('normal', colouredMesh.normals, new Int8Array(count * 3), 3);
  const uvs = Array.from(colouredMesh.colourIndexes, (colourIndex, i) => [
    (colourIndex + 0.5) / colourCount,
    (0.5 + (light[i] ?? 1) * (SHADE_COUNT - 1)) / (SHADE_COUNT * 2),
  ]).flat();
  add('uv', uvs, new Uint16Array(count * 2), 2);
  geometry.setIndex(new BufferAttribute(Uint16Array.from(colouredMesh.faces), 1));
  return { geometry, scale };
}

function createPalette(paints: readonly PaletteColour[]): PaletteTexture {
  const colours = new Uint8Array(paints.length * SHADE_COUNT * 2 * 4).fill(255);
  paints.forEach(({ colour, glow: strength }, column) => {
    const fullColour = new Color(colour);
    for (let row = 0; row < SHADE_COUNT; row++) {
      const light = row / (SHADE_COUNT - 1);
      const pixelOffset = (row * paints.length + column) * 4;
      const shadedColour = fullColour.clone();
      shadedColour.r *= CREASE_LIGHT[0] + (1 - CREASE_LIGHT[0]) * light;
      shadedColour.g *= CREASE_LIGHT[1] + (1 - CREASE_LIGHT[1]) * light;
      shadedColour.b *= CREASE_LIGHT[2] + (1 - CREASE_LIGHT[2]) * light;
      colours.set(toBytes(strength > 0 ? fullColour : shadedColour), pixelOffset);
      const emittedColour =
        strength > 0
          ? fullColour.clone().multiplyScalar(Math.min(1, strength))
          : shadedColour.clone().multiplyScalar(EMISSION_SHARE);
      colours.set(toBytes(emittedColour), pixelOffset + paints.length * SHADE_COUNT * 4);
    }
  });
  return { width: paints.length, height: SHADE_COUNT * 2, colours };
}

const toBytes = (colour: Color) =>
  (colour.getHexString().match(/../g) ?? []).map((pair) => Number.parseInt(pair, 16));
