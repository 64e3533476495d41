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
import { hasPaint } from './solids.ts';

/** A 3D model that a page of the app shows from any side. It is written to a `.glb` file. */
export interface ModelFile {
  /** The path of the `.glb` file, from the project's root. */
  file: string;
  /** The maximum number of triangles, 6,000 by default. Meshes with a material of their own don't count. */
  maxTriangles?: number;
  /**
   * Creates the model, or returns the bytes of a finished `.glb` file, which are written unchanged. The
   * model's solids are merged into one mesh, or into one for each bone that they are attached to. A mesh with
   * a material of its own stays as it is, with its bones and morph targets.
   */
  createModel: () => Object3D | Promise<Uint8Array<ArrayBuffer>>;
}

export async function encodeAsGlb({
  createModel,
  maxTriangles = 6000,
}: ModelFile): Promise<Uint8Array<ArrayBuffer>> {
  const createdModel = await createModel();
  if (createdModel instanceof Uint8Array) return createdModel;
  const root = new Group().add(createdModel);
  root.updateMatrixWorld(true);
  const meshesByBone = new Map<Object3D, Mesh[]>();
  let vertexCount = 0;
  root.traverse((node) => {
    if (!(node instanceof Mesh) || !hasPaint(node)) return;
    const bone = findBone(node, root);
    meshesByBone.set(bone, [...(meshesByBone.get(bone) ?? []), node]);
    vertexCount += node.geometry.getAttribute('position').count;
  });
  for (const [bone, meshes] of meshesByBone) {
    const vertexShare =
      meshes.reduce((sum, mesh) => sum + mesh.geometry.getAttribute('position').count, 0) / vertexCount;
    const mergedMesh = await mergeMeshes(meshes, bone.matrixWorld, Math.floor(maxTriangles * vertexShare));
    for (const mesh of meshes) mesh.removeFromParent();
    bone.add(createMesh(mergedMesh));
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
