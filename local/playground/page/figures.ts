/*
 * Turns a placed object of a game into a three.js group of meshes that stands on the origin.
 * `drawObject` passes the object to `shapeBodies`, which builds the meshes by shape, or from
 * `MODELS` for a named model. Meshes are new on each call, but their geometries and materials come
 * from two caches shared by the whole page. Changing or disposing of one of these therefore
 * affects all objects that use it.
 */
import {
  BoxGeometry,
  type BufferGeometry,
  ConeGeometry,
  CylinderGeometry,
  ExtrudeGeometry,
  Group,
  type Material,
  Mesh,
  MeshStandardMaterial,
  Shape as Outline,
  SphereGeometry,
} from 'three';
import { RoundedBoxGeometry } from 'three/examples/jsm/geometries/RoundedBoxGeometry.js';
import type { Vec3 } from '../../../src/shared/playground/documentSchemas.ts';
import type { Look, Placed } from '../model/gameFile.ts';

/**
 * The key must contain everything that `make` depends on, because `make` isn't called again for a
 * known key. Box keys contain the size; the other shapes have one geometry that is stretched by
 * the mesh.
 */
const geometries = new Map<string, BufferGeometry>();
const geometry = (key: string, make: () => BufferGeometry) => {
  const known = geometries.get(key) ?? make();
  geometries.set(key, known);
  return known;
};

/**
 * The key uses the look after defaults are filled in, so a color without a look and the same color
 * with `shine: 'matte'` share one material.
 */
const materials = new Map<string, Material>();
export function surface(color: string, { shine = 'matte', opacity = 1, glow = 0 }: Look = {}): Material {
  const key = `${color} ${shine} ${opacity} ${glow}`;
  // Neon overrides `glow`: it gives an emissive intensity of 0.9 even if `glow` is 0. A `glow` of
  // 0.35 without neon gives 0.315.
  const light = shine === 'neon' ? 1 : glow;
  const known =
    materials.get(key) ??
    new MeshStandardMaterial({
      color,
      roughness: shine === 'matte' ? 0.75 : shine === 'glossy' ? 0.25 : 0.3,
      metalness: shine === 'metal' ? 0.85 : 0,
      emissive: color,
      emissiveIntensity: light * 0.9,
      transparent: opacity < 1,
      opacity,
    });
  materials.set(key, known);
  return known;
}

/** Edges keep their roundness, however long a body is. */
const box = ([width, height, depth]: Vec3) =>
  geometry(`box ${width} ${height} ${depth}`, () => {
    // At most a quarter of the shortest side, so that the roundings of opposite edges can't meet.
    // A box of 4 × 1 × 0.2 gets 0.05, one of 2 × 2 × 2 gets 0.12.
    const edge = Math.min(0.12, width / 4, height / 4, depth / 4);
    return new RoundedBoxGeometry(width, height, depth, 3, edge);
  });

const wedge = () =>
  geometry('wedge', () => {
    // The outline is a triangle that rises from y = 0 to y = 1 towards +X. It is extruded along Z,
    // centred, then turned so that +X becomes +Z. This happens inside `make`, so the shared
    // geometry is moved just once.
    const side = new Outline();
    side.moveTo(-0.5, 0);
    side.lineTo(0.5, 0);
    side.lineTo(0.5, 1);
    const body = new ExtrudeGeometry(side, { depth: 1, bevelEnabled: false });
    // Its high end looks along +Z.
    return body.translate(0, 0, -0.5).rotateY(-Math.PI / 2);
  });

type Place = Vec3;
/**
 * Three.js scales a mesh before it turns it, so `scale` follows the shape's own axes, not those of
 * the world.
 */
const body = (
  shape: BufferGeometry,
  material: Material,
  at: Place,
  scale: Vec3 = [1, 1, 1],
  turn: Vec3 = [0, 0, 0],
) => {
  const mesh = new Mesh(shape, material);
  mesh.position.set(...at);
  mesh.scale.set(...scale);
  mesh.rotation.set(...turn);
  mesh.castShadow = true;
  mesh.receiveShadow = true;
  return mesh;
};
/**
 * These four shapes measure 1 along each axis and are centred on the origin. The scale of a mesh
 * is therefore its size, and a body stands on the ground if its centre is at half its height.
 */
const ball = () => geometry('ball', () => new SphereGeometry(0.5, 24, 18));
const rod = () => geometry('rod', () => new CylinderGeometry(0.5, 0.5, 1, 24));
const cone = () => geometry('cone', () => new ConeGeometry(0.5, 1, 16));
const cube = () => geometry('cube', () => new BoxGeometry(1, 1, 1));

const DARK = '#2a1838';
/**
 * The pupil is half as wide as the white and moved forward just enough to stick out. With a size
 * of 0.2, the white ends 0.1 in front of its centre and the pupil 0.114.
 */
const eyes = (height: number, front: number, apart = 0.22, size = 0.2) =>
  [-apart, apart].flatMap((x) => [
    body(ball(), surface('#ffffff', { shine: 'glossy' }), [x, height, front], [size, size, size]),
    body(
      ball(),
      surface(DARK, { shine: 'glossy' }),
      [x, height, front + size * 0.32],
      [size / 2, size / 2, size / 2],
    ),
  ]);

/** Each in a space of one metre, standing on the ground; the object's size does the rest. */
const MODELS: Readonly<Record<string, (color: string, look: Look) => Mesh[]>> = {
  'playground.puddle': (color, look) => [
    body(ball(), surface(color, look), [0, 0.42, 0], [0.95, 0.84, 0.9]),
    ...[-0.24, 0.24].map((x) => body(ball(), surface(color, look), [x, 0.82, 0.08], [0.34, 0.34, 0.34])),
    ...eyes(0.85, 0.2, 0.24, 0.2),
    ...[-0.24, 0.24].map((x) => body(ball(), surface('#6fc22a', look), [x, 0.06, 0.22], [0.36, 0.12, 0.42])),
  ],
  'playground.robot': (color, look) => [
    body(cube(), surface(color, { shine: 'metal', ...look }), [0, 0.42, 0], [0.7, 0.46, 0.6]),
    body(cube(), surface(color, { shine: 'metal', ...look }), [0, 0.82, 0], [0.56, 0.3, 0.56]),
    ...eyes(0.84, 0.28, 0.13, 0.14),
    ...[-0.2, 0.2].map((x) => body(rod(), surface(DARK), [x, 0.1, 0], [0.18, 0.2, 0.24])),
  ],
  'playground.ghost': (color, look) => [
    body(ball(), surface(color, look), [0, 0.62, 0], [0.9, 0.76, 0.9]),
    body(rod(), surface(color, look), [0, 0.36, 0], [0.9, 0.5, 0.9]),
    ...eyes(0.66, 0.36, 0.17, 0.18),
  ],
  'playground.car': (color, look) => [
    body(cube(), surface(color, { shine: 'glossy', ...look }), [0, 0.38, 0], [0.94, 0.4, 1]),
    body(cube(), surface('#cfe8ff', { shine: 'glossy' }), [0, 0.74, -0.06], [0.8, 0.36, 0.5]),
    ...[-0.4, 0.4].flatMap((x) =>
      [-0.3, 0.3].map((z) => body(rod(), surface(DARK), [x, 0.2, z], [0.36, 0.16, 0.2], [0, 0, Math.PI / 2])),
    ),
  ],
  'playground.cloud': (color, look) =>
    [
      [0, 0.5, 0, 0.62],
      [-0.28, 0.4, 0.1, 0.44],
      [0.28, 0.42, -0.06, 0.46],
      [0.05, 0.4, 0.3, 0.4],
      [-0.05, 0.4, -0.3, 0.4],
    ].map(([x = 0, y = 0, z = 0, size = 1]) =>
      body(ball(), surface(color, look), [x, y, z], [size, 0.9, size]),
    ),
  'playground.house': (color, look) => [
    body(cube(), surface(color, look), [0, 0.3, 0], [0.8, 0.6, 0.8]),
    body(cone(), surface('#c5533d'), [0, 0.8, 0], [1.35, 0.4, 1.35], [0, Math.PI / 4, 0]),
    body(cube(), surface('#7a4a2a'), [0, 0.18, 0.4], [0.2, 0.36, 0.04]),
  ],
  'playground.tree': (color, look) => [
    body(rod(), surface('#8a5a35'), [0, 0.18, 0], [0.16, 0.36, 0.16]),
    body(cone(), surface(color, look), [0, 0.5, 0], [0.95, 0.46, 0.95]),
    body(cone(), surface(color, look), [0, 0.78, 0], [0.7, 0.44, 0.7]),
  ],
  'playground.rock': (color, look) => [
    body(ball(), surface(color, look), [-0.1, 0.42, 0], [0.8, 0.84, 0.95]),
    body(ball(), surface(color, look), [0.26, 0.26, 0.1], [0.48, 0.52, 0.6]),
  ],
  'playground.cactus': (color, look) => [
    body(rod(), surface(color, look), [0, 0.46, 0], [0.34, 0.92, 0.34]),
    body(ball(), surface(color, look), [0, 0.92, 0], [0.34, 0.16, 0.34]),
    body(rod(), surface(color, look), [0.28, 0.5, 0], [0.18, 0.36, 0.18]),
    body(rod(), surface(color, look), [-0.28, 0.62, 0], [0.18, 0.3, 0.18]),
  ],
  'playground.crate': (color, look) => [
    body(cube(), surface(color, look), [0, 0.5, 0], [0.94, 0.94, 0.94]),
    ...[0.05, 0.95].map((y) => body(cube(), surface('#8a5a35'), [0, y, 0], [1, 0.1, 1])),
  ],
  'playground.lamp': (color, look) => [
    body(rod(), surface(DARK), [0, 0.45, 0], [0.14, 0.9, 0.14]),
    body(ball(), surface(color, { glow: 1, ...look }), [0, 0.93, 0], [0.6, 0.14, 0.6]),
  ],
};

function shapeBodies({ shape, model = '', size, color, look }: Placed): Mesh[] {
  const [width, height, depth] = size;
  const paint = surface(color, look);
  switch (shape) {
    case 'ramp':
      // The wedge already has its base at y = 0, so unlike the centred shapes it isn't raised by
      // half its height.
      return [body(wedge(), paint, [0, 0, 0], size)];
    case 'pillar':
      return [body(rod(), paint, [0, height / 2, 0], size)];
    case 'ball':
      return [body(ball(), paint, [0, height / 2, 0], size)];
    case 'coin':
      // A quarter turn around X makes the rod's axis point along Z, so that the coin stands
      // upright. Depth and height are swapped in the scale for this reason: a size of 1 × 1 × 0.2
      // becomes the scale [1, 0.2, 1]. `look` is spread last, so the object's own look wins over
      // metal and glow.
      return [
        body(
          rod(),
          surface(color, { shine: 'metal', glow: 0.35, ...look }),
          [0, height / 2, 0],
          [width, depth, height],
          [Math.PI / 2, 0, 0],
        ),
      ];
    case 'spikes':
      // Four cones, each half as wide and deep as the object, fill its area without overlapping.
      // With a width of 2, their centres are at x = -0.5 and 0.5.
      return [-0.25, 0.25].flatMap((x) =>
        [-0.25, 0.25].map((z) =>
          body(cone(), paint, [x * width, height / 2, z * depth], [width / 2, height, depth / 2]),
        ),
      );
    case 'flag':
      // The pole stands on the origin and the cloth extends from it towards +X. At a height of 2,
      // the cloth reaches from 1.34 to 1.94.
      return [
        body(rod(), surface('#f4efe6'), [0, height / 2, 0], [0.1, height, 0.1]),
        body(cube(), paint, [width / 2, height * 0.82, 0], [width, height * 0.3, 0.06]),
      ];
    case 'model': {
      // A model that isn't in `MODELS` gives no bodies, so the object is drawn as an empty group.
      const bodies = MODELS[model]?.(color, look) ?? [];
      // This group is temporary: it applies the object's size to positions and scales together.
      // With a height of 3, a body centred at 0.5 moves up to 1.5.
      const group = new Group();
      group.add(...bodies);
      group.scale.set(...size);
      // Without this, `matrixWorld` would not contain the scale yet.
      group.updateMatrixWorld(true);
      // Loops over `bodies` rather than `group.children`, which shrinks as meshes are removed.
      for (const mesh of bodies) {
        mesh.applyMatrix4(group.matrixWorld);
        mesh.removeFromParent();
      }
      return bodies;
    }
    default:
      // The box is built in its final size instead of being scaled, because scaling would stretch
      // its rounded edges.
      return [body(box(size), paint, [0, height / 2, 0])];
  }
}

/** An object's body, standing on the origin. */
export function drawObject(object: Placed): Group {
  const group = new Group();
  group.add(...shapeBodies(object));
  return group;
}
