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

const modelCache = createModelCache();
/** How long the model takes to turn once, in seconds. */
const TURN_SECONDS = 12;

/** Shows a 3D model, which turns unless `isStatic` is set. Returns a function that removes the model. */
export function showModel(container: HTMLElement, modelUrl: string, isStatic: boolean): () => void {
  const light = new DirectionalLight('#fff4e0', 1.6);
  light.position.set(4, 8, 6);
  const pivot = new Group();
  pivot.rotation.y = -1;
  const scene = new Scene().add(pivot, light, new HemisphereLight('#ffffff', '#b9a48a', 1.6));
  scene.background = new Color('#e8d6b4');
  const camera = new OrthographicCamera();
  camera.position.set(0, 3, 5);
  camera.lookAt(0, 0, 0);

  const view = modelRenderer?.show(container, {
    draw(renderer, { width, height, seconds }) {
      pivot.rotation.y += (seconds / TURN_SECONDS) * Math.PI * 2;
      const aspectRatio = width / height;
      Object.assign(camera, { left: -aspectRatio, right: aspectRatio, top: 1, bottom: -1 });
      camera.updateProjectionMatrix();
      renderer.render(scene, camera);
      return !isStatic && pivot.children.length > 0;
    },
  });
  const loading = modelCache.load(modelUrl);
  void loading.then((model) => {
    if (!model) return;
    const box = new Box3().setFromObject(model.object);
    const size = 2 / box.getSize(new Vector3()).length();
    model.object.position.sub(box.getCenter(new Vector3()));
    pivot.add(model.object);
    pivot.scale.setScalar(size);
    view?.redraw();
  });
  return () => {
    view?.remove();
    void loading.then((model) => model?.dispose());
  };
}
