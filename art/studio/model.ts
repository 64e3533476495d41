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
import { type MergedMesh, mergeMeshes } from './mergeMeshes.ts';
import { isToyPart } from './solids.ts';

/** A 3D model that a page of the app shows from any side. It is written to a `.glb` file. */
export interface Model {
  /** The path of the `.glb` file, from the project's root. */
  file: string;
  /** The maximum number of triangles, 6,000 by default. Meshes with a material of their own don't count. */
  triangles?: number;
  /**
   * Creates the model. Its solids are merged into one mesh, or into one for each bone that they are attached
   * to. A mesh with a material of its own stays as it is, with its bones and morph targets. A finished file's
   * bytes are written unchanged.
   */
  model: () => Object3D | Promise<Uint8Array<ArrayBuffer>>;
}

export async function encodeModel({ model, triangles = 6000 }: Model): Promise<Uint8Array<ArrayBuffer>> {
  const createdModel = await model();
  if (createdModel instanceof Uint8Array) return createdModel;
  const root = new Group().add(createdModel);
  root.updateMatrixWorld(true);
  const parts = new Map<Object3D, Mesh[]>();
  let count = 0;
  root.traverse((node) => {
    if (!(node instanceof Mesh) || !isToyPart(node)) return;
    const holder = findBone(node, root);
    parts.set(holder, [...(parts.get(holder) ?? []), node]);
    count += node.geometry.getAttribute('position').count;
  });
  for (const [holder, meshes] of parts) {
    const share = meshes.reduce((sum, mesh) => sum + mesh.geometry.getAttribute('position').count, 0) / count;
    const merged = await mergeMeshes(meshes, holder.matrixWorld, Math.floor(triangles * share));
    for (const mesh of meshes) mesh.removeFromParent();
    holder.add(createMesh(merged));
  }
  removeEmptyGroups(root);
  const file = await new GLTFExporter().parseAsync(root, { binary: true });
  if (!(file instanceof ArrayBuffer)) throw new Error('The model was written as text');
  return new Uint8Array(file);
}

/** Returns the bone that moves this mesh, or the whole model if none does. */
function findBone(mesh: Mesh, root: Object3D): Object3D {
  for (let node = mesh.parent; node; node = node.parent) if (node instanceof Bone) return node;
  return root;
}

function removeEmptyGroups(node: Object3D): void {
  for (const child of node.children.slice()) removeEmptyGroups(child);
  if (node instanceof Group && node.children.length === 0) node.removeFromParent();
}

function createMesh({ geometry, scale, palette }: MergedMesh): Mesh {
  const colours = new DataTexture(new Uint8Array(palette.colours), palette.width, palette.height);
  // No mipmaps: they would mix neighbouring colours of the palette.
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
