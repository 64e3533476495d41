import {
  Box3,
  Color,
  DirectionalLight,
  Group,
  HemisphereLight,
  OrthographicCamera,
  Scene,
  Vector3,
} from 'three';
import { createModelCache } from '../../../models/modelCache.ts';
import { modelRenderer } from '../ui/modelRenderer3d.ts';

const shelf = createModelCache();
/** A whole turn takes this many seconds. */
const TURN = 12;

/** Shows a model on its own, turning unless `isStill`. Answers what ends it. */
export function showModel(place: HTMLElement, address: string, isStill: boolean): () => void {
  const sun = new DirectionalLight('#fff4e0', 1.6);
  sun.position.set(4, 8, 6);
  const table = new Group();
  table.rotation.y = -1;
  const scene = new Scene().add(table, sun, new HemisphereLight('#ffffff', '#b9a48a', 1.6));
  scene.background = new Color('#e8d6b4');
  const camera = new OrthographicCamera();
  camera.position.set(0, 3, 5);
  camera.lookAt(0, 0, 0);

  const showing = modelRenderer?.show(place, {
    draw(renderer, { width, height, seconds }) {
      table.rotation.y += (seconds / TURN) * Math.PI * 2;
      const wide = width / height;
      Object.assign(camera, { left: -wide, right: wide, top: 1, bottom: -1 });
      camera.updateProjectionMatrix();
      renderer.render(scene, camera);
      return !isStill && table.children.length > 0;
    },
  });
  const taking = shelf.load(address);
  void taking.then((taken) => {
    if (!taken) return;
    const box = new Box3().setFromObject(taken.object);
    const size = 2 / box.getSize(new Vector3()).length();
    taken.object.position.sub(box.getCenter(new Vector3()));
    table.add(taken.object);
    table.scale.setScalar(size);
    showing?.redraw();
  });
  return () => {
    showing?.remove();
    void taking.then((taken) => taken?.dispose());
  };
}
