import {
  ACESFilmicToneMapping,
  Box3,
  type CubeTexture,
  DirectionalLight,
  Group,
  NoToneMapping,
  type Object3D,
  PerspectiveCamera,
  Scene,
  type WebGLRenderer,
} from 'three';
import { createRoomLight } from './roomLight.ts';

const PERSON_VIEW = { view: 0.74, fov: 24 };

/**
 * The 3D scene of the co-host, and its camera. The character Puddle needs no lamps, because its materials
 * contain their own light. All other characters are persons. They are lit by two lamps, and by the light of a
 * room, see `createRoomLight`.
 */
export function createCohostScene() {
  const scene = new Scene();
  const camera = new PerspectiveCamera(28, 1, 0.1, 30);
  const lights = new Group();
  const keyLight = new DirectionalLight('#fff1e4', 1.5);
  const rimLight = new DirectionalLight('#bfd4ff', 0.7);
  keyLight.position.set(-1, 1.4, 2);
  rimLight.position.set(1.5, 1, -1.5);
  scene.add(lights.add(keyLight, rimLight));
  let isHumanCharacter = false;
  let roomLight: CubeTexture | null = null;

  return {
    scene,
    showPuddleCharacter(): void {
      isHumanCharacter = false;
      camera.fov = 28;
      camera.position.set(0, 1.05, 4.4);
      camera.lookAt(0, 0.9, 0);
    },
    /** Shows a person like a webcam does: the head in the upper two thirds, the shoulders below. */
    showHumanCharacter(humanModel: Object3D): void {
      isHumanCharacter = true;
      const { view, fov } = PERSON_VIEW;
      const aimY = new Box3().setFromObject(humanModel).max.y - 0.47 * view;
      const distance = view / (2 * Math.tan((fov / 2) * (Math.PI / 180))) + 0.25;
      camera.fov = fov;
      camera.position.set(0, aimY + 0.03, distance);
      camera.lookAt(0, aimY, 0);
    },
    draw(renderer: WebGLRenderer, aspect: number): void {
      if (isHumanCharacter) roomLight ??= createRoomLight();
      scene.environment = isHumanCharacter ? roomLight : null;
      lights.visible = isHumanCharacter;
      renderer.toneMapping = isHumanCharacter ? ACESFilmicToneMapping : NoToneMapping;
      camera.aspect = aspect;
      camera.updateProjectionMatrix();
      renderer.render(scene, camera);
    },
  };
}
