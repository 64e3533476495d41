import { Box3, BufferAttribute, BufferGeometry, Color, Matrix3, Mesh, type Object3D, Vector3 } from 'three';
import type { Pattern } from './paint.ts';
import { VIEW } from './shot.ts';
import { paintOf } from './solids.ts';

const PATTERNS: readonly Pattern[] = ['plain', 'rows', 'columns', 'layers', 'rays', 'dots', 'checks'];

/** Floats per corner, in the order in which the G-buffer shader names them. */
const LAYOUT = { position: 3, normal: 3, tone: 3, second: 3, stuff: 4, extra: 4, spot: 3 } as const;
type Part = keyof typeof LAYOUT;

export interface Baked {
  /** Everything that throws a shadow, in one mesh: one draw call, which is what a software renderer likes. */
  solid: BufferGeometry;
  /** Glass, water, mist, and what stands too far away for shadows. */
  clear: BufferGeometry;
  /** Around what throws shadows. */
  box: Box3;
  corners: Float32Array;
}

/** Things marked so are part of the backdrop: lit, but without a shadow of their own. */
export function far<T extends Object3D>(thing: T): T {
  thing.userData['far'] = true;
  return thing;
}

function isFar(thing: Object3D): boolean {
  for (let node: Object3D | null = thing; node; node = node.parent) if (node.userData['far']) return true;
  return false;
}

/** `from` is the camera: near things are drawn first, which spares the work on what they hide. */
export function bake(
  things: readonly Object3D[],
  from: readonly [number, number, number] = VIEW.from,
): Baked {
  const meshes = { solid: [] as Mesh[], clear: [] as Mesh[] };
  for (const thing of things) {
    thing.updateMatrixWorld(true);
    thing.traverse((node) => {
      if (!(node instanceof Mesh)) return;
      meshes[paintOf(node).solid < 1 || isFar(node) ? 'clear' : 'solid'].push(node);
    });
  }
  const eye = new Vector3(...from);
  const away = new Map([...meshes.solid, ...meshes.clear].map((mesh) => [mesh, distance(mesh, eye)]));
  for (const list of Object.values(meshes)) list.sort((a, b) => (away.get(a) ?? 0) - (away.get(b) ?? 0));
  const solid = merge(meshes.solid);
  const clear = merge(meshes.clear);
  solid.computeBoundingBox();
  const corners = new Float32Array(places(solid).length + places(clear).length);
  corners.set(places(solid));
  corners.set(places(clear), places(solid).length);
  return { solid, clear, box: solid.boundingBox ?? new Box3(), corners };
}

function distance(mesh: Mesh, eye: Vector3): number {
  mesh.geometry.computeBoundingSphere();
  const ball = mesh.geometry.boundingSphere?.clone().applyMatrix4(mesh.matrixWorld);
  return ball ? ball.center.distanceTo(eye) - ball.radius : 0;
}

const places = (geometry: BufferGeometry) => (geometry.getAttribute('position') as BufferAttribute).array;

function merge(meshes: readonly Mesh[]): BufferGeometry {
  let corners = 0;
  let faces = 0;
  for (const { geometry } of meshes as readonly Mesh<BufferGeometry>[]) {
    const count = geometry.getAttribute('position').count;
    corners += count;
    faces += geometry.index?.count ?? count;
  }
  const parts = Object.fromEntries(
    Object.entries(LAYOUT).map(([part, size]) => [part, new Float32Array(corners * size)]),
  ) as Record<Part, Float32Array>;
  const index = new Uint32Array(faces);
  const spot = new Vector3();
  const turn = new Matrix3();
  let start = 0;
  let face = 0;
  meshes.forEach((mesh, number) => {
    const { geometry } = mesh as Mesh<BufferGeometry>;
    const paint = paintOf(mesh);
    const position = geometry.getAttribute('position');
    const normal = geometry.getAttribute('normal');
    const tone = new Color(paint.color);
    const second = new Color(paint.second);
    const stuff = [paint.rough, paint.coat, paint.metal, paint.fuzz];
    // The whole part of `solid` numbers the mesh, so that two panes of glass don't hide the same pixels.
    const extra = [
      paint.glow,
      PATTERNS.indexOf(paint.pattern),
      paint.step,
      (number % 97) + 1 - paint.solid * 0.999,
    ];
    turn.getNormalMatrix(mesh.matrixWorld);
    for (let i = 0; i < position.count; i++) {
      const at = start + i;
      spot.fromBufferAttribute(position, i);
      parts.spot.set([spot.x, spot.y, spot.z], at * 3);
      spot.applyMatrix4(mesh.matrixWorld);
      parts.position.set([spot.x, spot.y, spot.z], at * 3);
      spot.fromBufferAttribute(normal, i).applyMatrix3(turn).normalize();
      parts.normal.set([spot.x, spot.y, spot.z], at * 3);
      parts.tone.set([tone.r, tone.g, tone.b], at * 3);
      parts.second.set([second.r, second.g, second.b], at * 3);
      parts.stuff.set(stuff, at * 4);
      parts.extra.set(extra, at * 4);
    }
    const list = geometry.index;
    const count = list?.count ?? position.count;
    for (let i = 0; i < count; i++) index[face + i] = start + (list ? list.getX(i) : i);
    start += position.count;
    face += count;
  });
  const whole = new BufferGeometry();
  for (const [part, size] of Object.entries(LAYOUT)) {
    whole.setAttribute(part, new BufferAttribute(parts[part as Part], size));
  }
  return whole.setIndex(new BufferAttribute(index, 1));
}

/** A short print of the whole scene: unchanged geometry, paints and settings give the same one. */
export function fingerprint(baked: Baked, settings: unknown): string {
  let a = 0x811c9dc5;
  let b = 0x1b873593;
  const eat = (word: number) => {
    a = Math.imul(a ^ word, 0x01000193);
    b = Math.imul(b ^ word, 0x85ebca6b);
    b ^= b >>> 15;
  };
  for (const geometry of [baked.solid, baked.clear]) {
    for (const part of Object.keys(LAYOUT)) {
      const { array } = geometry.getAttribute(part) as BufferAttribute;
      // Rounded, because another machine's sine may differ in the last digit.
      for (let i = 0; i < array.length; i++) eat(Math.round((array[i] ?? 0) * 4096));
    }
  }
  for (const letter of JSON.stringify(settings)) eat(letter.charCodeAt(0));
  return [a, b].map((word) => (word >>> 0).toString(16).padStart(8, '0')).join('');
}
