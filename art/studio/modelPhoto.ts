/*
 * Parses GLB bytes, centres the model on a turntable and draws it twice with one shared renderer,
 * copying each view into one half of a sheet that becomes the PNG. Camera and lights stay fixed;
 * only the table turns.
 */
import {
  Box3,
  Color,
  DirectionalLight,
  Group,
  HemisphereLight,
  Mesh,
  MeshLambertMaterial,
  MeshStandardMaterial,
  OrthographicCamera,
  Scene,
  Vector3,
  WebGLRenderer,
} from 'three';
import { GLTFLoader } from 'three/addons/loaders/GLTFLoader.js';

/**
 * Kept between calls, so only one WebGL context is created. Nothing awaits between `setSize` and
 * the last `drawImage`, so overlapping calls can't mix their pictures.
 */
let renderer: WebGLRenderer | undefined;

/**
 * Renders a finished model from two sides, in plain light as on the app's pages. Returns a PNG for contact
 * sheets.
 */
export async function photographModel(bytes: Uint8Array<ArrayBuffer>, width: number): Promise<Uint8Array> {
  renderer ??= new WebGLRenderer({ antialias: true, alpha: true, preserveDrawingBuffer: true });
  const { scene: model } = await new GLTFLoader().parseAsync(bytes.buffer, '');
  model.traverse((part) => {
    if (!(part instanceof Mesh) || !(part.material instanceof MeshStandardMaterial)) return;
    const { map, color, emissive, emissiveMap } = part.material;
    part.material = new MeshLambertMaterial({ map, color, emissive, emissiveMap });
  });
  const box = new Box3().setFromObject(model);
  const size = box.getSize(new Vector3()).length();
  // Puts the box's centre on the table's axis, so turning doesn't shift the model out of view.
  model.position.sub(box.getCenter(new Vector3()));
  const table = new Group().add(model);
  const sun = new DirectionalLight('#fff4e0', 1.6);
  sun.position.set(4, 8, 6);
  const scene = new Scene().add(table, sun, new HemisphereLight('#ffffff', '#b9a48a', 1.6));
  // `size` is the box's diagonal, so the model fits at any turn. The camera stands about 1.5 ×
  // `size` away, which keeps depths between 1 and 2 × `size`, within the far plane.
  const camera = new OrthographicCamera(-size / 2, size / 2, size / 2, -size / 2, 0, size * 4);
  camera.position.set(0, size * 0.75, size * 1.3);
  camera.lookAt(0, 0, 0);
  const edge = Math.round(width / 2);
  renderer.setSize(edge, edge);
  renderer.setClearColor(new Color('#c9b89a'));
  const sheet = new OffscreenCanvas(edge * 2, edge);
  // Radians: about -34° and 126°, so the views are 160° apart.
  for (const [i, turn] of [-0.6, 2.2].entries()) {
    table.rotation.y = turn;
    renderer.render(scene, camera);
    sheet.getContext('2d')?.drawImage(renderer.domElement, i * edge, 0);
  }
  return new Uint8Array(await (await sheet.convertToBlob({ type: 'image/png' })).arrayBuffer());
}
