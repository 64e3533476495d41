import {
  Bone,
  DataTexture,
  Group,
  LinearFilter,
  Mesh,
  MeshStandardMaterial,
  type Object3D,
  SRGBColorSpace,
} from 'three';
import { GLTFExporter } from 'three/addons/exporters/GLTFExporter.js';
import { type Moulded, mould } from './mould.ts';
import { isToyPart } from './solids.ts';

/** A thing that pages draw themselves, from any side. */
export interface Model {
  /** Where the result is committed: a `.glb` file. */
  file: string;
  /** Most triangles of what is made of solids; 6,000 by default. */
  triangles?: number;
  /**
   * Solids become one mesh, or one for each bone that they hang on. A mesh with a material of its own goes out as it
   * is, with its bones and morphs. Or the finished file's bytes.
   */
  model: () => Object3D | Promise<Uint8Array<ArrayBuffer>>;
}

export async function encodeModel({ model, triangles = 6000 }: Model): Promise<Uint8Array<ArrayBuffer>> {
  const made = await model();
  if (made instanceof Uint8Array) return made;
  const whole = new Group().add(made);
  whole.updateMatrixWorld(true);
  const parts = new Map<Object3D, Mesh[]>();
  let count = 0;
  whole.traverse((node) => {
    if (!(node instanceof Mesh) || !isToyPart(node)) return;
    const holder = holderOf(node, whole);
    parts.set(holder, [...(parts.get(holder) ?? []), node]);
    count += node.geometry.getAttribute('position').count;
  });
  for (const [holder, meshes] of parts) {
    const share = meshes.reduce((sum, mesh) => sum + mesh.geometry.getAttribute('position').count, 0) / count;
    const moulded = await mould(meshes, holder.matrixWorld, Math.floor(triangles * share));
    for (const mesh of meshes) mesh.removeFromParent();
    holder.add(meshOf(moulded));
  }
  dropEmpty(whole);
  const file = await new GLTFExporter().parseAsync(whole, { binary: true });
  if (!(file instanceof ArrayBuffer)) throw new Error('The model was written as text');
  return new Uint8Array(file);
}

/** What moves with a bone stays with it. */
function holderOf(mesh: Mesh, whole: Object3D): Object3D {
  for (let node = mesh.parent; node; node = node.parent) if (node instanceof Bone) return node;
  return whole;
}

function dropEmpty(node: Object3D): void {
  for (const child of node.children.slice()) dropEmpty(child);
  if (node instanceof Group && node.children.length === 0) node.removeFromParent();
}

function meshOf({ geometry, scale, palette }: Moulded): Mesh {
  const colours = new DataTexture(new Uint8Array(palette.colours), palette.width, palette.height);
  // Smaller copies of a palette would mix neighbours.
  Object.assign(colours, { magFilter: LinearFilter, minFilter: LinearFilter, colorSpace: SRGBColorSpace });
  const glow = colours.clone();
  glow.offset.y = 0.5;
  const material = new MeshStandardMaterial({
    map: colours,
    emissive: '#ffffff',
    emissiveMap: glow,
    roughness: 0.6,
  });
  const mesh = new Mesh(geometry, material);
  mesh.scale.setScalar(scale);
  return mesh;
}
