import { Box3, DirectionalLight, HemisphereLight, PerspectiveCamera, Scene, Vector3 } from 'three';
import { createModelCache } from '../../../models/modelCache.ts';
import { createModelRenderer } from '../../../models/modelRenderer.ts';
import { find, prefersReducedMotion, str } from '../../kit/kit.ts';

// A widget that draws a model, for those who make one: ?model=../room3d/puddle.glb
const scene = new Scene().add(new HemisphereLight('#ffffff', '#b9a48a', 1.6));
const camera = new PerspectiveCamera(28);
camera.position.set(0, 0.6, 4);
camera.lookAt(0, 0, 0);
const sun = new DirectionalLight('#fff4e0', 1.6);
sun.position.set(4, 8, 6);
scene.add(sun);

const showing = createModelRenderer({ alpha: true })?.show(find('main'), {
  draw(renderer, { width, height, seconds }) {
    camera.aspect = width / height;
    camera.updateProjectionMatrix();
    scene.rotation.y += seconds * 0.5;
    renderer.render(scene, camera);
    return !prefersReducedMotion();
  },
});

void createModelCache()
  .load(str('model', '../room3d/puddle.glb'))
  .then((taken) => {
    if (!taken) return;
    const box = new Box3().setFromObject(taken.object);
    taken.object.position.sub(box.getCenter(new Vector3()));
    scene.add(taken.object);
    scene.scale.setScalar(1.8 / box.getSize(new Vector3()).length());
    showing?.redraw();
  });
