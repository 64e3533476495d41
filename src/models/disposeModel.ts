import { type Material, Mesh, type Object3D, SkinnedMesh, Texture } from 'three';

/**
 * Frees the graphics memory of a model: its geometries, materials and textures. JavaScript's garbage
 * collector doesn't do this. The shared environment light (`envMap`) isn't freed, because other models use
 * it, too.
 */
export function disposeModel(model: Object3D): void {
  model.traverse((part) => {
    if (!(part instanceof Mesh)) return;
    part.geometry.dispose();
    if (part instanceof SkinnedMesh) part.skeleton.dispose();
    for (const material of [part.material].flat() as Material[]) disposeMaterial(material);
  });
}

function disposeMaterial(material: Material): void {
  for (const [name, value] of Object.entries(material)) {
    if (name === 'envMap' || !(value instanceof Texture)) continue;
    value.dispose();
    // Decoded pictures are large, but the garbage collector doesn't see their size, and frees them late.
    const picture: unknown = value.source.data;
    if (typeof ImageBitmap !== 'undefined' && picture instanceof ImageBitmap) picture.close();
  }
  material.dispose();
}
