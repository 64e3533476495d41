import { type Material, Mesh, type Object3D, SkinnedMesh, Texture } from 'three';

/**
 * Gives back what a thing holds on the graphics card, which no garbage collector ever does: shapes, materials and
 * pictures. The light of the room (`envMap`) belongs to the page, which goes on using it.
 */
export function disposeModel(thing: Object3D): void {
  thing.traverse((part) => {
    if (!(part instanceof Mesh)) return;
    part.geometry.dispose();
    if (part instanceof SkinnedMesh) part.skeleton.dispose();
    for (const material of [part.material].flat() as Material[]) freeMaterial(material);
  });
}

function freeMaterial(material: Material): void {
  for (const [name, value] of Object.entries(material)) {
    if (name === 'envMap' || !(value instanceof Texture)) continue;
    value.dispose();
    // Decoded pictures lie outside the script's memory: they would wait long for its collector.
    const picture: unknown = value.source.data;
    if (typeof ImageBitmap !== 'undefined' && picture instanceof ImageBitmap) picture.close();
  }
  material.dispose();
}
