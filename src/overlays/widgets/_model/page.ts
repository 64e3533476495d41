/*
 * Shows one model, centred and scaled to a fixed size, turning by half a radian a second before a
 * camera that stays still. The drawing starts while the model still loads, so the model's arrival
 * has to ask for a redraw.
 */
import { Box3, DirectionalLight, HemisphereLight, PerspectiveCamera, Scene, Vector3 } from 'three';
import { createModelCache } from '../../../models/modelCache.ts';
import { createModelRenderer } from '../../../models/modelRenderer.ts';
import { find, prefersReducedMotion, str } from '../../kit/kit.ts';

// An example of a widget that draws a 3D model. The URL selects the model: ?model=../room3d/puddle.glb
const scene = new Scene().add(new HemisphereLight('#ffffff', '#b9a48a', 1.6));
const camera = new PerspectiveCamera(28);
camera.position.set(0, 0.6, 4);
camera.lookAt(0, 0, 0);
const sunlight = new DirectionalLight('#fff4e0', 1.6);
sunlight.position.set(4, 8, 6);
scene.add(sunlight);

const drawing = createModelRenderer({ alpha: true })?.show(find('main'), {
  draw(renderer, { width, height, seconds }) {
    camera.aspect = width / height;
    camera.updateProjectionMatrix();
    scene.rotation.y += seconds * 0.5;
    renderer.render(scene, camera);
    // With reduced motion this is false, and the picture then relies on `redraw` to show the
    // loaded model.
    return !prefersReducedMotion();
  },
});

void createModelCache()
  .load(str('model', '../room3d/puddle.glb'))
  .then((model) => {
    if (!model) return;
    // Measured before the model joins the scene, so the turn and scale of the scene don't affect
    // the box. Moving the centre to the origin makes the model spin in place.
    const bounds = new Box3().setFromObject(model.object);
    model.object.position.sub(bounds.getCenter(new Vector3()));
    scene.add(model.object);
    // Makes the box's diagonal 1.8 units long: a diagonal of 3.6 gives a scale of 0.5.
    scene.scale.setScalar(1.8 / bounds.getSize(new Vector3()).length());
    drawing?.redraw();
  });
