import { Box3, BufferAttribute, BufferGeometry, Color, Matrix3, Mesh, type Object3D, Vector3 } from 'three';
import type { Pattern } from './paint.ts';
import { DEFAULT_VIEW } from './shot.ts';
import { getPaint } from './solids.ts';

const PATTERNS: readonly Pattern[] = ['plain', 'rows', 'columns', 'layers', 'rays', 'dots', 'checks'];

/**
 * The attributes of each vertex: their names in `shaders.ts`, and how many numbers they have. Renaming one
 * changes the shaders, so all pictures would count as changed.
 */
const ATTRIBUTE_SIZES = {
  position: 3,
  normal: 3,
  /** The colour. */
  tone: 3,
  /** The colour of the pattern. */
  second: 3,
  /** Roughness, lacquer, metal and fuzz. */
  stuff: 4,
  /** Glow, kind of pattern, size of the pattern, and a number that contains the transparency. */
  extra: 4,
  /** The position before the mesh was placed in the scene. Patterns follow it. */
  spot: 3,
} as const;
type VertexAttribute = keyof typeof ATTRIBUTE_SIZES;

export interface MergedScene {
  /**
   * All solids that throw a shadow, merged into one mesh. So the scene needs only one draw call, which is
   * fastest when a browser renders without a graphics card.
   */
  shadowCastingMesh: BufferGeometry;
  /** Glass, water, mist and everything marked with `withoutShadow`. They throw no shadow. */
  shadowlessMesh: BufferGeometry;
  /** Encloses everything that throws a shadow. */
  shadowBounds: Box3;
  /** x, y and z of every vertex of both meshes. */
  vertexPositions: Float32Array;
}

/**
 * Marks a thing as part of the backdrop: it is lit, but throws no shadow. Use it for large things such as
 * ground, water and mountains. The shadow map leaves them out, so it covers a smaller area and all other
 * shadows are sharper.
 */
export function withoutShadow<T extends Object3D>(thing: T): T {
  thing.userData['far'] = true;
  return thing;
}

function isWithoutShadow(thing: Object3D): boolean {
  for (let node: Object3D | null = thing; node; node = node.parent) if (node.userData['far']) return true;
  return false;
}

/**
 * Merges all things of a scene into two meshes. Things near `cameraPosition` come first, so that the graphics
 * card skips the pixels that they hide.
 */
export function mergeMeshesForRendering(
  things: readonly Object3D[],
  cameraPosition: readonly [number, number, number] = DEFAULT_VIEW.from,
): MergedScene {
  const meshes = { shadowCasting: [] as Mesh[], shadowless: [] as Mesh[] };
  for (const thing of things) {
    thing.updateMatrixWorld(true);
    thing.traverse((node) => {
      if (!(node instanceof Mesh)) return;
      meshes[getPaint(node).opacity < 1 || isWithoutShadow(node) ? 'shadowless' : 'shadowCasting'].push(node);
    });
  }
  const cameraVector = new Vector3(...cameraPosition);
  const distances = new Map(
    [...meshes.shadowCasting, ...meshes.shadowless].map((mesh) => [mesh, getDistance(mesh, cameraVector)]),
  );
  for (const meshList of Object.values(meshes))
    meshList.sort((a, b) => (distances.get(a) ?? 0) - (distances.get(b) ?? 0));
  const shadowCastingMesh = mergeGeometries(meshes.shadowCasting);
  const shadowlessMesh = mergeGeometries(meshes.shadowless);
  shadowCastingMesh.computeBoundingBox();
  const vertexPositions = new Float32Array(
    getPositions(shadowCastingMesh).length + getPositions(shadowlessMesh).length,
  );
  vertexPositions.set(getPositions(shadowCastingMesh));
  vertexPositions.set(getPositions(shadowlessMesh), getPositions(shadowCastingMesh).length);
  return {
    shadowCastingMesh,
    shadowlessMesh,
    shadowBounds: shadowCastingMesh.boundingBox ?? new Box3(),
    vertexPositions,
  };
}

function getDistance(mesh: Mesh, cameraPosition: Vector3): number {
  mesh.geometry.computeBoundingSphere();
  const boundingSphere = mesh.geometry.boundingSphere?.clone().applyMatrix4(mesh.matrixWorld);
  return boundingSphere ? boundingSphere.center.distanceTo(cameraPosition) - boundingSphere.radius : 0;
}

const getPositions = (geometry: BufferGeometry) =>
  (geometry.getAttribute('position') as BufferAttribute).array;

function mergeGeometries(meshes: readonly Mesh[]): BufferGeometry {
  let vertexCount = 0;
  let indexCount = 0;
  for (const { geometry } of meshes as readonly Mesh<BufferGeometry>[]) {
    const count = geometry.getAttribute('position').count;
    vertexCount += count;
    indexCount += geometry.index?.count ?? count;
  }
  const attributes = Object.fromEntries(
    Object.entries(ATTRIBUTE_SIZES).map(([name, size]) => [name, new Float32Array(vertexCount * size)]),
  ) as Record<VertexAttribute, Float32Array>;
  const mergedIndices = new Uint32Array(indexCount);
  const vector = new Vector3();
  const normalMatrix = new Matrix3();
  let firstVertex = 0;
  let firstIndex = 0;
  meshes.forEach((mesh, meshNumber) => {
    const { geometry } = mesh as Mesh<BufferGeometry>;
    const paint = getPaint(mesh);
    const position = geometry.getAttribute('position');
    const normal = geometry.getAttribute('normal');
    const colour = new Color(paint.colour);
    const patternColour = new Color(paint.patternColour);
    const materialValues = [paint.roughness, paint.lacquer, paint.metal, paint.fuzz];
    // The whole part of the last value identifies the mesh, its fraction is the transparency (1 - opacity).
    // The shader uses both to make each pane of glass cover different pixels.
    const extraValues = [
      paint.glow,
      PATTERNS.indexOf(paint.pattern),
      paint.patternSize,
      (meshNumber % 97) + 1 - paint.opacity * 0.999,
    ];
    normalMatrix.getNormalMatrix(mesh.matrixWorld);
    for (let i = 0; i < position.count; i++) {
      const vertex = firstVertex + i;
      vector.fromBufferAttribute(position, i);
      attributes.spot.set([vector.x, vector.y, vector.z], vertex * 3);
      vector.applyMatrix4(mesh.matrixWorld);
      attributes.position.set([vector.x, vector.y, vector.z], vertex * 3);
      vector.fromBufferAttribute(normal, i).applyMatrix3(normalMatrix).normalize();
      attributes.normal.set([vector.x, vector.y, vector.z], vertex * 3);
      attributes.tone.set([colour.r, colour.g, colour.b], vertex * 3);
      attributes.second.set([patternColour.r, patternColour.g, patternColour.b], vertex * 3);
      attributes.stuff.set(materialValues, vertex * 4);
      attributes.extra.set(extraValues, vertex * 4);
    }
    const indices = geometry.index;
    const count = indices?.count ?? position.count;
    for (let i = 0; i < count; i++)
      mergedIndices[firstIndex + i] = firstVertex + (indices ? indices.getX(i) : i);
    firstVertex += position.count;
    firstIndex += count;
  });
  const merged = new BufferGeometry();
  for (const [name, size] of Object.entries(ATTRIBUTE_SIZES)) {
    merged.setAttribute(name, new BufferAttribute(attributes[name as VertexAttribute], size));
  }
  return merged.setIndex(new BufferAttribute(mergedIndices, 1));
}

/**
 * Returns 16 hex digits that change with the scene's geometry, paints and settings. `art/prints` stores them,
 * so that only changed pictures are rendered again. `settings` is written as JSON: renaming a field in it
 * makes all pictures count as changed.
 */
export function computeFingerprint(mergedScene: MergedScene, settings: unknown): string {
  let firstHash = 0x811c9dc5;
  let secondHash = 0x1b873593;
  const addWord = (word: number) => {
    firstHash = Math.imul(firstHash ^ word, 0x01000193);
    secondHash = Math.imul(secondHash ^ word, 0x85ebca6b);
    secondHash ^= secondHash >>> 15;
  };
  for (const geometry of [mergedScene.shadowCastingMesh, mergedScene.shadowlessMesh]) {
    for (const name of Object.keys(ATTRIBUTE_SIZES)) {
      const { array } = geometry.getAttribute(name) as BufferAttribute;
      // Round the values: `Math.sin` may return a different last digit on another computer.
      for (let i = 0; i < array.length; i++) addWord(Math.round((array[i] ?? 0) * 4096));
    }
  }
  for (const character of JSON.stringify(settings)) addWord(character.charCodeAt(0));
  return [firstHash, secondHash].map((word) => (word >>> 0).toString(16).padStart(8, '0')).join('');
}
