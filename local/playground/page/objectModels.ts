/*
 * Turns a placed object into a group of Three.js meshes that stand on the plane y = 0. The
 * object's shape decides whether the meshes are primitives stretched to its size, or the parts of
 * a unit-sized entry of `MODELS` that are scaled together afterwards. Geometries and materials
 * come from two caches that last as long as the module, so many meshes share them: changing or
 * disposing one affects every mesh that uses it.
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
import type { Look, PlacedObject } from '../model/gameFile.ts';

/**
 * The key must contain every value that `create` depends on, because `create` isn't called when
 * the key is already known. Fixed shapes need only a name, while boxes put their three sides into
 * the key. Entries are never removed, so each new box size adds a geometry.
 */
const geometries = new Map<string, BufferGeometry>();
const getGeometry = (key: string, create: () => BufferGeometry) => {
  const geometry = geometries.get(key) ?? create();
  geometries.set(key, geometry);
  return geometry;
};

/**
 * The key is built after the defaults are filled in, so a missing look and an explicit matte look
 * share one material. Any further property that influences the material must also become part of
 * the key, or objects with different looks would get the same material.
 */
const materials = new Map<string, Material>();
export function getMaterial(color: string, { shine = 'matte', opacity = 1, glow = 0 }: Look = {}): Material {
  const key = `${color} ${shine} ${opacity} ${glow}`;
  // Neon overrides the glow setting: it gives an intensity of 1 * 0.9 = 0.9, whereas a matte
  // object with a glow of 0.35 gets 0.315. With a glow of 0, the emissive colour adds no light.
  const glowStrength = shine === 'neon' ? 1 : glow;
  const material =
    materials.get(key) ??
    new MeshStandardMaterial({
      color,
      roughness: shine === 'matte' ? 0.75 : shine === 'glossy' ? 0.25 : 0.3,
      metalness: shine === 'metal' ? 0.85 : 0,
      emissive: color,
      emissiveIntensity: glowStrength * 0.9,
      transparent: opacity < 1,
      opacity,
    });
  materials.set(key, material);
  return material;
}

/** All boxes have edges of the same roundness, except very thin ones, whose edges are less round. */
const getBoxGeometry = ([width, height, depth]: Vec3) =>
  getGeometry(`box ${width} ${height} ${depth}`, () => {
    // The radius is at most a quarter of the thinnest side, so two rounded edges never meet. A box
    // of 1 x 1 x 0.2 gets 0.05, and the limit of 0.12 applies once all sides are at least 0.48.
    const radius = Math.min(0.12, width / 4, height / 4, depth / 4);
    return new RoundedBoxGeometry(width, height, depth, 3, radius);
  });

/**
 * Unlike the other unit shapes, the wedge has its base at y = 0 instead of its centre. A ramp
 * therefore needs no lift by half its height.
 */
const getWedgeGeometry = () =>
  getGeometry('wedge', () => {
    // The outline is a right triangle that rises from x = -0.5 to a height of 1 at x = 0.5. The
    // shape closes itself, so the sloping side needs no line of its own.
    const side = new Outline();
    side.moveTo(-0.5, 0);
    side.lineTo(0.5, 0);
    side.lineTo(0.5, 1);
    // Extruding runs from z = 0 to z = 1, hence the shift by half a unit. The rotation then maps x
    // to z, which moves the high edge from x = 0.5 to z = 0.5. Both calls change the geometry in
    // place, which is fine here because the cache runs this function only once.
    const body = new ExtrudeGeometry(side, { depth: 1, bevelEnabled: false });
    // Center the wedge, and turn its high end to +Z.
    return body.translate(0, 0, -0.5).rotateY(-Math.PI / 2);
  });

type Position = Vec3;
/**
 * The scale applies along the mesh's own axes, before the rotation, which is in radians. A part
 * that is turned on its side must therefore list its sizes in the order of the unturned shape.
 */
const createMesh = (
  shape: BufferGeometry,
  material: Material,
  position: Position,
  scale: Vec3 = [1, 1, 1],
  rotation: Vec3 = [0, 0, 0],
) => {
  const mesh = new Mesh(shape, material);
  mesh.position.set(...position);
  mesh.scale.set(...scale);
  mesh.rotation.set(...rotation);
  mesh.castShadow = true;
  mesh.receiveShadow = true;
  return mesh;
};
/**
 * These four shapes are centred on the origin and measure 1 along each axis. A mesh's scale is
 * thus its size in metres, and a y position of half its height puts it on the ground. Changing
 * these dimensions would change every model below.
 */
const getBallGeometry = () => getGeometry('ball', () => new SphereGeometry(0.5, 24, 18));
const getRodGeometry = () => getGeometry('rod', () => new CylinderGeometry(0.5, 0.5, 1, 24));
const getConeGeometry = () => getGeometry('cone', () => new ConeGeometry(0.5, 1, 16));
const getCubeGeometry = () => getGeometry('cube', () => new BoxGeometry(1, 1, 1));

const DARK_COLOR = '#2a1838';
/**
 * `distance` is measured from the middle to each eye, so the eyes are twice that far apart. The
 * pupil is half as large as the white and moved towards +Z, so that it sticks out: with a size of
 * 0.2, its front is at 0.064 + 0.05 = 0.114, just beyond the white's 0.1.
 */
const createEyes = (height: number, front: number, distance = 0.22, size = 0.2) =>
  [-distance, distance].flatMap((x) => [
    createMesh(
      getBallGeometry(),
      getMaterial('#ffffff', { shine: 'glossy' }),
      [x, height, front],
      [size, size, size],
    ),
    createMesh(
      getBallGeometry(),
      getMaterial(DARK_COLOR, { shine: 'glossy' }),
      [x, height, front + size * 0.32],
      [size / 2, size / 2, size / 2],
    ),
  ]);

/**
 * The models of the Library. Each stands on the ground and is one metre large. It is scaled to the object's
 * size.
 */
const MODELS: Readonly<Record<string, (color: string, look: Look) => Mesh[]>> = {
  'playground.puddle': (color, look) => [
    createMesh(getBallGeometry(), getMaterial(color, look), [0, 0.42, 0], [0.95, 0.84, 0.9]),
    ...[-0.24, 0.24].map((x) =>
      createMesh(getBallGeometry(), getMaterial(color, look), [x, 0.82, 0.08], [0.34, 0.34, 0.34]),
    ),
    ...createEyes(0.85, 0.2, 0.24, 0.2),
    ...[-0.24, 0.24].map((x) =>
      createMesh(getBallGeometry(), getMaterial('#6fc22a', look), [x, 0.06, 0.22], [0.36, 0.12, 0.42]),
    ),
  ],
  'playground.robot': (color, look) => [
    createMesh(
      getCubeGeometry(),
      getMaterial(color, { shine: 'metal', ...look }),
      [0, 0.42, 0],
      [0.7, 0.46, 0.6],
    ),
    createMesh(
      getCubeGeometry(),
      getMaterial(color, { shine: 'metal', ...look }),
      [0, 0.82, 0],
      [0.56, 0.3, 0.56],
    ),
    ...createEyes(0.84, 0.28, 0.13, 0.14),
    ...[-0.2, 0.2].map((x) =>
      createMesh(getRodGeometry(), getMaterial(DARK_COLOR), [x, 0.1, 0], [0.18, 0.2, 0.24]),
    ),
  ],
  'playground.ghost': (color, look) => [
    createMesh(getBallGeometry(), getMaterial(color, look), [0, 0.62, 0], [0.9, 0.76, 0.9]),
    createMesh(getRodGeometry(), getMaterial(color, look), [0, 0.36, 0], [0.9, 0.5, 0.9]),
    ...createEyes(0.66, 0.36, 0.17, 0.18),
  ],
  'playground.car': (color, look) => [
    createMesh(
      getCubeGeometry(),
      getMaterial(color, { shine: 'glossy', ...look }),
      [0, 0.38, 0],
      [0.94, 0.4, 1],
    ),
    createMesh(
      getCubeGeometry(),
      getMaterial('#cfe8ff', { shine: 'glossy' }),
      [0, 0.74, -0.06],
      [0.8, 0.36, 0.5],
    ),
    ...[-0.4, 0.4].flatMap((x) =>
      [-0.3, 0.3].map((z) =>
        createMesh(
          getRodGeometry(),
          getMaterial(DARK_COLOR),
          [x, 0.2, z],
          [0.36, 0.16, 0.2],
          [0, 0, Math.PI / 2],
        ),
      ),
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
      createMesh(getBallGeometry(), getMaterial(color, look), [x, y, z], [size, 0.9, size]),
    ),
  'playground.house': (color, look) => [
    createMesh(getCubeGeometry(), getMaterial(color, look), [0, 0.3, 0], [0.8, 0.6, 0.8]),
    createMesh(
      getConeGeometry(),
      getMaterial('#c5533d'),
      [0, 0.8, 0],
      [1.35, 0.4, 1.35],
      [0, Math.PI / 4, 0],
    ),
    createMesh(getCubeGeometry(), getMaterial('#7a4a2a'), [0, 0.18, 0.4], [0.2, 0.36, 0.04]),
  ],
  'playground.tree': (color, look) => [
    createMesh(getRodGeometry(), getMaterial('#8a5a35'), [0, 0.18, 0], [0.16, 0.36, 0.16]),
    createMesh(getConeGeometry(), getMaterial(color, look), [0, 0.5, 0], [0.95, 0.46, 0.95]),
    createMesh(getConeGeometry(), getMaterial(color, look), [0, 0.78, 0], [0.7, 0.44, 0.7]),
  ],
  'playground.rock': (color, look) => [
    createMesh(getBallGeometry(), getMaterial(color, look), [-0.1, 0.42, 0], [0.8, 0.84, 0.95]),
    createMesh(getBallGeometry(), getMaterial(color, look), [0.26, 0.26, 0.1], [0.48, 0.52, 0.6]),
  ],
  'playground.cactus': (color, look) => [
    createMesh(getRodGeometry(), getMaterial(color, look), [0, 0.46, 0], [0.34, 0.92, 0.34]),
    createMesh(getBallGeometry(), getMaterial(color, look), [0, 0.92, 0], [0.34, 0.16, 0.34]),
    createMesh(getRodGeometry(), getMaterial(color, look), [0.28, 0.5, 0], [0.18, 0.36, 0.18]),
    createMesh(getRodGeometry(), getMaterial(color, look), [-0.28, 0.62, 0], [0.18, 0.3, 0.18]),
  ],
  'playground.crate': (color, look) => [
    createMesh(getCubeGeometry(), getMaterial(color, look), [0, 0.5, 0], [0.94, 0.94, 0.94]),
    ...[0.05, 0.95].map((y) => createMesh(getCubeGeometry(), getMaterial('#8a5a35'), [0, y, 0], [1, 0.1, 1])),
  ],
  'playground.lamp': (color, look) => [
    createMesh(getRodGeometry(), getMaterial(DARK_COLOR), [0, 0.45, 0], [0.14, 0.9, 0.14]),
    createMesh(getBallGeometry(), getMaterial(color, { glow: 1, ...look }), [0, 0.93, 0], [0.6, 0.14, 0.6]),
  ],
};

function createMeshes({ shape, model = '', size, color, look }: PlacedObject): Mesh[] {
  const [width, height, depth] = size;
  const material = getMaterial(color, look);
  switch (shape) {
    case 'ramp':
      return [createMesh(getWedgeGeometry(), material, [0, 0, 0], size)];
    case 'pillar':
      return [createMesh(getRodGeometry(), material, [0, height / 2, 0], size)];
    case 'ball':
      return [createMesh(getBallGeometry(), material, [0, height / 2, 0], size)];
    case 'coin':
      // The rod lies along Y, so its thickness is the object's depth and its third scale is the
      // height. The quarter turn around X then stands the coin up with its flat faces towards +Z
      // and -Z. The object's own look is spread last and wins over the metallic default.
      return [
        createMesh(
          getRodGeometry(),
          getMaterial(color, { shine: 'metal', glow: 0.35, ...look }),
          [0, height / 2, 0],
          [width, depth, height],
          [Math.PI / 2, 0, 0],
        ),
      ];
    case 'spikes':
      // Four cones, each half as wide and deep as the object, fill its footprint. With a width of
      // 4, their centres are at x = -1 and 1 and their diameter is 2, so they reach from -2 to 2.
      return [-0.25, 0.25].flatMap((x) =>
        [-0.25, 0.25].map((z) =>
          createMesh(
            getConeGeometry(),
            material,
            [x * width, height / 2, z * depth],
            [width / 2, height, depth / 2],
          ),
        ),
      );
    case 'flag':
      // The pole stands at the origin with a fixed thickness, and the cloth extends from it to x =
      // width. The cloth covers 67% to 97% of the height. The object's depth isn't used.
      return [
        createMesh(getRodGeometry(), getMaterial('#f4efe6'), [0, height / 2, 0], [0.1, height, 0.1]),
        createMesh(getCubeGeometry(), material, [width / 2, height * 0.82, 0], [width, height * 0.3, 0.06]),
      ];
    case 'model': {
      const bodies = MODELS[model]?.(color, look) ?? [];
      // This group exists only to scale all parts about the origin, so that their distances grow
      // along with their sizes. Its matrix must be updated by hand, since setting the scale
      // doesn't do that by itself.
      const group = new Group();
      group.add(...bodies);
      group.scale.set(...size);
      group.updateMatrixWorld(true);
      // Each part takes over the group's scale and then leaves the group, so that the caller can
      // add it to another one without scaling it twice. The loop runs over `bodies` because
      // removing a part changes the group's list of children.
      for (const mesh of bodies) {
        mesh.applyMatrix4(group.matrixWorld);
        mesh.removeFromParent();
      }
      return bodies;
    }
    // Any other shape becomes a box. Its size is built into the geometry instead of the scale, as
    // stretching a unit box would distort its rounded edges.
    default:
      return [createMesh(getBoxGeometry(size), material, [0, height / 2, 0])];
  }
}

/** Creates the 3D model of an object. It stands at the origin. */
export function createObjectModel(object: PlacedObject): Group {
  const group = new Group();
  group.add(...createMeshes(object));
  return group;
}
