import {
  Bone,
  BufferGeometry,
  CircleGeometry,
  Color,
  CylinderGeometry,
  DoubleSide,
  Float32BufferAttribute,
  Group,
  type Material,
  Mesh,
  MeshStandardMaterial,
  type Object3D,
  Skeleton,
  SkinnedMesh,
  SphereGeometry,
  TorusGeometry,
  Uint16BufferAttribute,
  Vector3,
} from 'three';
import { mergeGeometries } from 'three/addons/utils/BufferGeometryUtils.js';
import { MORPHS } from '../../src/overlays/widgets/puddle_cam/presenterMoves.ts';
import type { Features } from './features.ts';
import type { HairStyle } from './hair.ts';
import { buildCage, type Cage, step } from './head.ts';
import { BROWS, EYES } from './landmarks.ts';
import { lockOf, roundOf, skinOver } from './loft.ts';
import { type Eye, eyeOf, type Field, morphFields } from './morphs.ts';
import { subdivide } from './subdivide.ts';

export interface Person extends Features {
  hair: { style: HairStyle; colour: string };
  top: { colour: string; collar: string };
}

const BOTTOM = -31;
const TOP = 12.6;
/** Of bones, in cm. The jaw hangs far back: the page turns it by little, and its lips must be seen to speak. */
const JOINTS = {
  root: [0, BOTTOM, -4],
  neck: [0, -13, -4.4],
  head: [0, -6, -3.4],
  jaw: [0, 0.3, -8],
} as const;

const bell = (value: number, width: number) => Math.exp(-((value / width) ** 2));

function skinColour({ skin, lipColour, blush, beard }: Features, place: Vector3, lip: number): Color {
  const colour = new Color(skin);
  const side = Math.sign(place.x);
  const warm =
    bell(place.x - side * 5, 2) * bell(place.y + 1, 1.8) + 0.6 * bell(place.x, 1.1) * bell(place.y + 1.2, 1);
  colour.lerp(new Color(lipColour), 0.32 * blush * warm);
  colour.multiplyScalar(1 - 0.1 * bell(place.x - side * 3.1, 1.9) * bell(place.y - 2.6, 1.5));
  const cheekLine = step(6.9, 5.2, Math.abs(place.x) + place.y * 0.25);
  const stubble =
    beard *
    (1 - lip) *
    Math.max(
      step(-3.2, -5.4, place.y + 0.16 * Math.abs(place.x) - 0.6 * (1 - cheekLine)) * step(-8, -2, place.z),
      bell(place.x, 2.5) * bell(place.y + 2.9, 0.55),
    );
  colour.lerp(new Color('#2a1d18'), 0.8 * stubble);
  return colour.lerp(new Color(lipColour), step(0.3, 0.75, lip));
}

function faceOf(cage: Cage, person: Features, fields: ReturnType<typeof morphFields>) {
  const { places, triangles, half, lip, jaw } = cage;
  const { triangles: finer, spread } = subdivide(triangles, places.length);
  const flatten = (all: readonly Vector3[]) => all.flatMap(({ x, y, z }) => [x, y, z]);
  const positions = spread(flatten(places), 3);
  const [lips, jaws] = [spread(lip, 1), spread(jaw, 1)];
  const count = positions.length / 3;

  const geometry = new BufferGeometry();
  geometry.setAttribute('position', new Float32BufferAttribute(positions, 3));
  geometry.setIndex(finer.flat());
  geometry.computeVertexNormals();
  const colours = Array.from({ length: count }, (_, at) =>
    skinColour(person, new Vector3().fromArray(positions, at * 3), lips[at] ?? 0).toArray(),
  );
  geometry.setAttribute('color', new Float32BufferAttribute(colours.flat(), 3));
  // Bones 2 and 3: head and jaw
  geometry.setAttribute(
    'skinIndex',
    new Uint16BufferAttribute(Array.from({ length: count }, () => [2, 3, 0, 0]).flat(), 4),
  );
  geometry.setAttribute(
    'skinWeight',
    new Float32BufferAttribute(
      jaws.flatMap((share) => [1 - share, share, 0, 0]),
      4,
    ),
  );
  addMorphs(
    geometry,
    (field) => spread(flatten(places.map((place, at) => field(place, half[at] ?? 0))), 3),
    fields,
  );
  return geometry;
}

/** `moveBy`: how far each point goes, one after the other. */
function addMorphs(
  geometry: BufferGeometry,
  moveBy: (field: Field) => number[],
  fields: ReturnType<typeof morphFields>,
) {
  const rest = geometry.getAttribute('position');
  const normals = geometry.getAttribute('normal');
  geometry.morphTargetsRelative = true;
  geometry.morphAttributes.position = [];
  geometry.morphAttributes.normal = [];
  for (const name of MORPHS) {
    const moves = moveBy(fields[name]);
    const moved = geometry.clone();
    moved.morphAttributes = {};
    moved.setAttribute(
      'position',
      new Float32BufferAttribute(
        moves.map((move, at) => move + (rest.array[at] ?? 0)),
        3,
      ),
    );
    moved.computeVertexNormals();
    const turned = Array.from(
      moved.getAttribute('normal').array,
      (value, at) => value - (normals.array[at] ?? 0),
    );
    const change = new Float32BufferAttribute(moves, 3);
    change.name = name;
    geometry.morphAttributes.position.push(change);
    geometry.morphAttributes.normal.push(new Float32BufferAttribute(turned, 3));
  }
}

const material = (name: string, colour: string, more: object = {}) =>
  Object.assign(new MeshStandardMaterial({ color: colour, roughness: 0.7, metalness: 0, ...more }), { name });

/** Moves with the face, without being a part of its skin. */
function onFace(
  parts: readonly ReturnType<typeof lockOf>[],
  look: Material,
  fields: ReturnType<typeof morphFields>,
): Mesh {
  const geometry = mergeGeometries(parts.map((part) => part.geometry));
  const anchors = parts.flatMap((part) => part.anchors);
  addMorphs(geometry, (field) => anchors.flatMap((anchor) => field(anchor, 1).toArray()), fields);
  return nameMorphs(new Mesh(geometry, look));
}
function nameMorphs<Kind extends Mesh>(mesh: Kind): Kind {
  mesh.morphTargetDictionary = Object.fromEntries(MORPHS.map((name, at) => [name, at]));
  mesh.morphTargetInfluences = MORPHS.map(() => 0);
  return mesh;
}

const forwards = () => new Vector3(0, 0, 1);
/** Away from the middle of the head */
const offFace = (place: Vector3) =>
  place
    .clone()
    .sub(new Vector3(0, 2, -5))
    .normalize();

function browsAndLashes(
  { places }: Cage,
  eyes: readonly Eye[],
  person: Features,
  fields: ReturnType<typeof morphFields>,
) {
  const { colour, weight } = person.brow;
  const placeOf = (point: number) => (places[point] ?? new Vector3()).clone();
  const hairs = material('brows', colour, { roughness: 0.9, side: DoubleSide });
  const ends = (at: number) => Math.min(1, 0.1 + at * 9, 0.1 + (1 - at) * 9);
  const brows = BROWS.map(([upper, lower]) =>
    lockOf({
      path: upper
        .map((point, at) =>
          placeOf(point)
            .lerp(placeOf(lower[at] ?? 0), 0.45)
            .add(new Vector3(0, -0.15, 0)),
        )
        .map((place) => place.addScaledVector(offFace(place), 0.3)),
      up: offFace,
      width: (at) => weight * 0.42 * ends(at) * (0.35 + 0.65 * Math.sin(Math.PI * (0.12 + at * 0.75))),
      thick: (at) => 0.32 * ends(at),
      steps: 18,
    }),
  );
  const lashes = EYES.map((loop, index) => {
    const edge = [...loop.slice(9), loop[0]].map((point) =>
      placeOf(point ?? 0).add(new Vector3(0, 0.02, 0.1)),
    );
    const side = eyes[index]?.side ?? 1;
    const [beforeLast, last] = edge.slice(-2);
    if (beforeLast && last) {
      edge.push(last.clone().add(new Vector3(side * 0.34 * person.lashes, 0.2 * person.lashes, -0.1)));
    }
    return lockOf({
      path: edge,
      up: forwards,
      width: (at) => 0.05 + 0.1 * person.lashes * Math.sin(Math.PI * (0.1 + 0.75 * at)),
      thick: () => 0.07,
      steps: 16,
      sides: 6,
    });
  });
  return [
    onFace(brows, hairs, fields),
    onFace(lashes, material('lashes', '#1a1210', { roughness: 0.9, side: DoubleSide }), fields),
  ];
}

function eyeballs(eyes: readonly Eye[], iris: string) {
  const group = new Group();
  const white = material('eye', '#f3eeea', { roughness: 0.25 });
  const pupil = 0.36;
  for (const { ball, side } of eyes) {
    const { centre, radius } = ball;
    const cap = new SphereGeometry(radius * 1.006, 40, 16, 0, 2 * Math.PI, 0, 0.6).rotateX(Math.PI / 2);
    const places = cap.getAttribute('position');
    const edge = Math.sin(0.6) * radius;
    const colours = Array.from({ length: places.count }, (_, at) => {
      const out = Math.hypot(places.getX(at), places.getY(at)) / edge;
      const colour = new Color(iris).multiplyScalar(
        0.75 + 0.9 * step(pupil, 0.8, out) * step(0.6, -0.6, places.getY(at)),
      );
      colour.lerp(new Color('#070505'), out < pupil + 0.04 ? 1 : 0);
      return colour.lerp(new Color('#120c0a'), 0.75 * step(0.82, 0.98, out)).toArray();
    });
    cap.setAttribute('color', new Float32BufferAttribute(colours.flat(), 3));
    const eye = Object.assign(new Group(), { name: side > 0 ? 'eye_L' : 'eye_R' });
    // The upper lid rests on the iris: all of it in sight would be a stare.
    eye.position.copy(centre).add(new Vector3(0, 0.2, 0));
    // Both look at the camera.
    eye.rotation.y = -side * 0.035;
    const glint = new Mesh(
      new CircleGeometry(0.17, 20),
      material('glint', '#ffffff', { emissive: '#ffffff' }),
    );
    glint.position.set(-0.3, 0.34, radius * 1.012 - 0.06);
    eye.add(
      new Mesh(new SphereGeometry(radius, 40, 28), white),
      new Mesh(cap, material('iris', '#ffffff', { vertexColors: true, roughness: 0.12 })),
      glint,
    );
    group.add(eye);
  }
  return group;
}

function earOf(side: number, look: Material) {
  const ear = new Group();
  const rim = new Mesh(new TorusGeometry(1.25, 0.34, 10, 28, Math.PI * 1.55).rotateZ(-0.9), look);
  rim.scale.set(0.82, 1.35, 1);
  const bowl = new Mesh(new SphereGeometry(1.25, 20, 16), look);
  bowl.scale.set(0.75, 1.25, 0.3);
  const lobe = new Mesh(new SphereGeometry(0.42, 14, 12), look);
  lobe.position.set(0.2, -1.4, 0);
  ear.add(rim, bowl, lobe);
  ear.position.set(side * 8.05, 0.6, -2.6);
  ear.rotation.set(0, side * 0.8, side * -0.12);
  return ear;
}

function mouthParts() {
  const cavity = new Mesh(
    new SphereGeometry(1, 20, 14).scale(2.5, 1.9, 2.2).translate(0, -4.3, 1.1),
    material('mouth_cavity', '#1b0c0e', { side: DoubleSide }),
  );
  const row = (y: number, height: number, radius: number) =>
    new Mesh(
      new CylinderGeometry(radius, radius, height, 28, 1, true, -1.1, 2.2).translate(0, y, 4.1 - radius),
      material('teeth', '#f4efe6', { side: DoubleSide }),
    );
  const tongue = new Mesh(
    new SphereGeometry(1, 20, 14).scale(1.5, 0.45, 1.7).translate(0, -5, 2.9),
    material('tongue', '#b8575c', { side: DoubleSide }),
  );
  return { ofHead: [cavity, row(-4, 0.85, 2.5)], ofJaw: [row(-5, 0.7, 2.3), tongue] };
}

function clothes({ colour, collar }: Person['top']) {
  const cloth = material('top', colour, { roughness: 0.95 });
  const shape = (
    [
      [-13.2, 5.9, 5.7, -4.3, 2],
      [-14.3, 8, 6.5, -4.4, 2],
      [-15.5, 11.8, 7.2, -4.5, 2.1],
      [-17, 16.3, 8, -4.6, 2.3],
      [-19.4, 19.6, 8.8, -4.6, 2.5],
      [-24, 20.8, 9.6, -4.4, 2.5],
      [BOTTOM, 20.2, 10, -4.2, 2.5],
    ] as const
  )
    .map(([y, rx, rz, z, square]) => roundOf(y, [rx, rz], z, { sides: 56, square }))
    .toReversed();
  const band = new TorusGeometry(1, 0.065, 12, 48).rotateX(Math.PI / 2).scale(6, 8, 5.8);
  return [
    new Mesh(skinOver(shape), cloth),
    new Mesh(band.translate(0, -13.3, -4.3), material('collar', collar, { roughness: 0.95 })),
  ];
}

const neckOf = (look: Material, neck: number) =>
  new Mesh(
    skinOver(
      (
        [
          [-3, 5.2 * neck, 5.4, -4],
          [-8, 5 * neck, 5.1, -4],
          [-11, 5 * neck, 5, -4.3],
          [-13.6, 5.4, 5.2, -4.5],
          [-16, 6, 5.4, -4.8],
        ] as const
      )
        .map(([y, rx, rz, z]) => roundOf(y, [rx, rz], z))
        .toReversed(),
    ),
    look,
  );

/** A head with shoulders, one unit high, whose bones and morphs a page moves. */
export function bust(person: Person): Object3D {
  const cage = buildCage(person);
  const loops = EYES.map((loop) => loop.map((point) => cage.places[point] ?? new Vector3()));
  const eyes = loops.map((loop, index) => eyeOf(index === 0 ? -1 : 1, loop));
  const fields = morphFields(eyes);

  const bones = (['root', 'neck', 'head', 'jaw'] as const).map((name) => Object.assign(new Bone(), { name }));
  const [root, neck, head, jaw] = bones as [Bone, Bone, Bone, Bone];
  root.add(neck.add(head.add(jaw)));
  const worldOf = (name: keyof typeof JOINTS) => new Vector3(...JOINTS[name]);
  root.position.copy(worldOf('root'));
  neck.position.copy(worldOf('neck').sub(worldOf('root')));
  head.position.copy(worldOf('head').sub(worldOf('neck')));
  jaw.position.copy(worldOf('jaw').sub(worldOf('head')));
  const hang = (bone: keyof typeof JOINTS, things: readonly Object3D[]) => {
    const holder = new Group();
    holder.position.copy(worldOf(bone).negate());
    bones.find(({ name }) => name === bone)?.add(holder.add(...things));
  };

  const skin = material('skin_face', '#ffffff', { vertexColors: true });
  const plain = material('skin_body', person.skin);
  const face = nameMorphs(new SkinnedMesh(faceOf(cage, person, fields), skin));
  const whole = new Group();
  whole.add(root, face);
  whole.updateMatrixWorld(true);
  face.bind(new Skeleton(bones));

  const mouth = mouthParts();
  const hair = new Mesh(
    person.hair.style(person.hair.colour),
    material('hair', '#ffffff', { vertexColors: true, roughness: 0.72, side: DoubleSide }),
  );
  hang('root', clothes(person.top));
  hang('neck', [neckOf(plain, person.neck)]);
  hang('jaw', mouth.ofJaw);
  hang('head', [
    ...mouth.ofHead,
    ...browsAndLashes(cage, eyes, person, fields),
    eyeballs(eyes, person.iris),
    earOf(-1, plain),
    earOf(1, plain),
    hair,
  ]);

  const scale = 1 / (TOP - BOTTOM);
  whole.scale.setScalar(scale);
  whole.position.y = -BOTTOM * scale;
  return new Group().add(whole);
}
