// The baseline for the co-host's picture: a page that draws a ball.
import {
  DirectionalLight,
  Mesh,
  MeshStandardMaterial,
  PerspectiveCamera,
  Scene,
  SphereGeometry,
  WebGLRenderer,
} from 'three';

const scene = new Scene().add(
  new DirectionalLight('#ffffff', 3),
  new Mesh(new SphereGeometry(1), new MeshStandardMaterial({ color: '#2ee6d6' })),
);
const camera = new PerspectiveCamera(28);
camera.position.z = 5;
const renderer = new WebGLRenderer({ antialias: true, alpha: true });
renderer.setSize(400, 400);
document.body.append(renderer.domElement);
requestAnimationFrame(() => renderer.render(scene, camera));
