/*
 * Assembles a three.js character from meshes that are placed on one shared body surface. The
 * result is a tree: the feet hang on the outer group, while the skin, crest, face, headset and
 * arms hang on the head, which sits in the body group, so moving the body or head leaves the feet
 * where they are. Builders share geometries and materials between equal parts and return the
 * objects that an animation needs to change. Nothing here moves or hides a part after it is built.
 */
import {
  CanvasTexture,
  CapsuleGeometry,
  CatmullRomCurve3,
  CircleGeometry,
  CylinderGeometry,
  Group,
  InstancedMesh,
  LatheGeometry,
  type Material,
  Matrix4,
  Mesh,
  PlaneGeometry,
  QuadraticBezierCurve3,
  RingGeometry,
  Shape,
  ShapeGeometry,
  SphereGeometry,
  SplineCurve,
  SRGBColorSpace,
  TorusGeometry,
  TubeGeometry,
  Vector2,
  Vector3,
} from 'three';
import { mergeVertices } from 'three/addons/utils/BufferGeometryUtils.js';
import {
  getCrossSection,
  getBodyCenterX,
  movePointCloserToShoulders,
  placeOnBody,
  SEGMENTS,
  getSurfacePoint,
  createBodySurface,
} from './puddleBody.ts';
import {
  createFlatMaterial,
  createFoamMaterial,
  createJellyMaterial,
  createPlasticMaterial,
} from './puddleMaterials.ts';

/**
 * The sign of x for each of two equal parts. The order is relied on: the headset takes its left
 * cup from the first entry and its right cup from the second.
 */
export const SIDES = [-1, 1] as const;
/** Where the eyes are on the body: their height, and their angle from the front in radians. */
const EYE_Y = 0.6;
const EYE_A = 0.39;

/**
 * Builds Puddle's 3D model. It faces the viewer, stands at the height 0, and is about 1.6 high. Of two equal
 * parts, the first one is on the viewer's left.
 */
export function buildPuddleCharacter(quality: 'high' | 'low') {
  const isHigh = quality === 'high';
  // Low quality keeps 60% of the segments, but never fewer than 6, so that small shapes stay
  // closed and round. For example, 150 becomes 90, while 8 gives 4.8, is rounded to 5 and then
  // raised to 6.
  const scaleCount = (count: number) => Math.max(6, Math.round(count * (isHigh ? 1 : 0.6)));
  const group = new Group();
  const body = new Group();
  const head = new Group();
  group.name = 'Puddle';
  group.add(body.add(head));

  // The skin material and the crest get the same pivot. Change it only here, or the two will no
  // longer agree on the point.
  const pivot = new Vector3(getBodyCenterX(1.05), 1.05, 0);
  const skin = createJellyMaterial({ baseY: 0.05, topY: 1.3, pivot: new Vector2(pivot.x, pivot.y) });
  // The range from -0.4 to 0.05 encloses the heights of the arm shape, which run from -0.39 to
  // 0.02 and are measured from the shoulder, not from the ground.
  const limbs = createJellyMaterial({ baseY: -0.4, topY: 0.05, glow: 0.2, core: '#8ce8f5', edge: '#1d93c8' });
  head.add(new Mesh(createBodySurface(scaleCount(150), scaleCount(40)), skin));

  const crest = buildCrest(pivot, scaleCount, isHigh ? 190 : 80);
  const face = buildFace(scaleCount);
  head.add(crest.group, buildBubbles(), face.face, buildHeadset(scaleCount));

  const arms = buildArms(scaleCount, limbs);
  head.add(...arms.map((arm) => arm.pivot));

  const footShape = new SphereGeometry(1, scaleCount(20), scaleCount(14));
  const footMaterial = createJellyMaterial({
    baseY: -0.1,
    topY: 0.15,
    glow: 0.6,
    core: '#7fe2f2',
    edge: '#1585bd',
  });
  const feet = SIDES.map((side) => {
    const foot = new Mesh(footShape, footMaterial);
    foot.scale.set(0.15, 0.085, 0.19);
    foot.position.set(side * 0.21, 0.07, 0.06);
    return foot;
  });
  group.add(...feet);

  // Spreading `face` adds its group as `face`, and also the eyes, shades, blush and mouth as
  // separate entries.
  return { group, body, head, skin, limbs, crest, ...face, arms, feet };
}

/** Reduces the number of a shape's segments if the quality is low. */
type ScaleCount = (count: number) => number;

/** Returns the same random numbers on every page, so that the foam always looks the same. */
function createFixedRandom() {
  // The seed must not be 0, because every later number would then be 0 as well. The product stays
  // below 2 ** 53, so it is exact, and the results lie between 0 and 1 without reaching either.
  let seed = 7;
  return () => (seed = (seed * 16807) % 2147483647) / 2147483647;
}

/**
 * Each bubble takes five random numbers, in a fixed order. Adding, removing or swapping a call
 * therefore changes the whole foam. The first 80 bubbles are the same in both qualities, because a
 * higher count only continues the sequence.
 */
function buildCrest(pivot: Vector3, scaleCount: ScaleCount, count: number) {
  const group = new Group();
  group.position.copy(pivot);
  const drop = new SphereGeometry(1, scaleCount(10), scaleCount(8));
  const bubbles = new InstancedMesh(drop, createFoamMaterial(), count);
  const random = createFixedRandom();
  const [from, to] = [12.5 / SEGMENTS, 20 / SEGMENTS];
  const matrix = new Matrix4();
  for (let index = 0; index < count; index++) {
    // An exponent below 1 shifts the bubbles towards the end of the range: 0.5 becomes about 0.59.
    const progress = random() ** 0.75;
    // The angle stays within 1.45 of half a turn. Its cosine is therefore always negative, which
    // keeps the foam on the side opposite to `side`.
    const angle = Math.PI + (random() - 0.5) * 2.9;
    const lift = 0.9 + random() * 0.25;
    // Multiplying two random numbers makes small bubbles more common than large ones. The last
    // factor falls from 1.15 to 0.6 along the crest, so the radii range from about 0.012 to 0.08.
    const size = (0.02 + random() * random() * 0.05) * (1.15 - 0.55 * progress);
    const { centre, side, radius, depthScale } = getCrossSection(from + progress * (to - from));
    // This changes `centre` in place, so it needs a vector that nothing else uses. Subtracting the
    // pivot makes the position relative to the group; z needs no such step, as the pivot's z is 0.
    const position = centre.addScaledVector(side, Math.cos(angle) * radius * lift).sub(pivot);
    // One matrix serves all bubbles: makeScale overwrites it completely, and setMatrixAt copies
    // its numbers into the instance buffer.
    matrix
      .makeScale(size, size, size)
      .setPosition(position.x, position.y, Math.sin(angle) * radius * depthScale * lift);
    bubbles.setMatrixAt(index, matrix);
  }
  group.add(bubbles);

  const spray = createJellyMaterial({ glow: 0, core: '#c8f7ff', edge: '#3fb8e0' });
  const droplets = (
    [
      [0.33, 1.27, 0.03, 0.02],
      [0.4, 1.29, -0.03, 0.013],
      [0.29, 1.22, 0.05, 0.011],
      [0.46, 1.32, 0.01, 0.009],
      [0.5, 1.41, -0.02, 0.008],
    ] as const
  ).map(([x, y, z, radius]) => {
    const mesh = new Mesh(drop, spray);
    mesh.scale.setScalar(radius);
    const rest = movePointCloserToShoulders(x, y, z).sub(pivot);
    // The position is a copy, so `rest` keeps the original place when the droplet is moved.
    mesh.position.copy(rest);
    group.add(mesh);
    return { mesh, rest };
  });
  return { group, bubbles, droplets };
}

/** Creates small bubbles just below the surface of the body. */
function buildBubbles() {
  const group = new Group();
  const shape = new SphereGeometry(1, 8, 6);
  const material = createFlatMaterial('#e9fdff', { transparent: true, opacity: 0.55, depthWrite: false });
  for (const [x, y, z, radius] of [
    [0.32, 0.86, 0.18, 0.012],
    [0.38, 0.28, 0.3, 0.016],
    [-0.36, 0.3, 0.33, 0.01],
    [0.15, 0.2, 0.47, 0.012],
    [0.42, 0.6, 0.28, 0.009],
    [-0.2, 0.92, 0.25, 0.01],
  ] as const) {
    const bubble = new Mesh(shape, material);
    bubble.scale.setScalar(radius);
    // Only the direction of x and z counts here, not their length, as the surface sets the
    // distance from the middle. For x = 0.32 and z = 0.18, the angle from the front is about 1.06.
    bubble.position.copy(getSurfacePoint(y, Math.atan2(x, z), -0.004).point);
    group.add(bubble);
  }
  return group;
}

function buildFace(scaleCount: ScaleCount) {
  const group = new Group();
  const eyes = buildEyes(scaleCount);
  const shades = buildShades(scaleCount);
  // Both cheeks share this material, so changing its opacity changes both at once.
  const blush = createFlatMaterial('#ffffff', {
    map: paintBlush(),
    transparent: true,
    depthWrite: false,
    opacity: 0.75,
  });
  const cheek = new PlaneGeometry(0.2, 0.13);
  const mouth = buildMouth(scaleCount);
  group.add(
    ...eyes.map(({ root }) => root),
    shades,
    ...SIDES.map((side) => placeOnBody(new Mesh(cheek, blush), 0.48, side * 0.55, 0.006)),
    mouth.group,
  );
  return { face: group, eyes, shades, blush, mouth };
}

function createHeartShape() {
  const heart = new Shape();
  // The outline starts at the lower tip, rises on the left to the notch at 0.035, and returns as a
  // mirror image on the right.
  heart.moveTo(0, -0.07);
  heart.bezierCurveTo(-0.11, 0, -0.06, 0.09, 0, 0.035);
  heart.bezierCurveTo(0.06, 0.09, 0.11, 0, 0, -0.07);
  return heart;
}

/**
 * Each eye holds three alternatives in the same place: the eyeball with its lights, the arc and
 * the heart. All are visible when built, so whoever uses the model has to choose which one shows.
 * They share the `look` group and can be moved together.
 */
function buildEyes(scaleCount: ScaleCount) {
  const whiteMaterial = createFlatMaterial('#ffffff');
  const darkMaterial = createFlatMaterial('#10202c');
  const eyeballMaterial = createPlasticMaterial('#0b1622', { spec: 0, pow: 80, rim: 0 });
  const irisMaterial = createFlatMaterial('#1f6f8f', { transparent: true, opacity: 0.85 });
  const heartMaterial = createPlasticMaterial('#ff4f7b', { spec: 0.5, rim: 0 });
  const shapes = {
    apple: new SphereGeometry(1, scaleCount(28), scaleCount(20)),
    iris: new RingGeometry(0.052, 0.088, scaleCount(28), 1, 1.12 * Math.PI, 0.76 * Math.PI),
    light: new CircleGeometry(0.033, scaleCount(18)),
    spark: new CircleGeometry(0.014, scaleCount(14)),
    arc: new TorusGeometry(0.07, 0.016, scaleCount(8), scaleCount(24), Math.PI),
    heart: new ShapeGeometry(createHeartShape(), scaleCount(12)),
  };
  return SIDES.map((side) => {
    const root = placeOnBody(new Group(), EYE_Y, side * EYE_A, 0);
    const [look, ball] = [new Group(), new Group()];
    const eyeball = new Mesh(shapes.apple, eyeballMaterial);
    eyeball.scale.set(0.104, 0.126, 0.045);
    // The front of the flattened eyeball is at 0.012 + 0.045 = 0.057. The iris at 0.059 and the
    // lights at 0.06 must stay beyond that, or the eyeball would cover them.
    eyeball.position.z = 0.012;
    const iris = new Mesh(shapes.iris, irisMaterial);
    iris.position.z = 0.059;
    iris.scale.y = 1.18;
    const light = new Mesh(shapes.light, whiteMaterial);
    // The x isn't multiplied by `side`: both eyes reflect the light on the same side, as if it
    // came from one lamp.
    light.position.set(-0.026, 0.04, 0.06);
    const spark = new Mesh(shapes.spark, whiteMaterial);
    spark.position.set(0.032, -0.03, 0.06);
    const arc = new Mesh(shapes.arc, darkMaterial);
    arc.position.set(0, -0.02, 0.05);
    const heart = new Mesh(shapes.heart, heartMaterial);
    heart.position.z = 0.05;
    root.add(look.add(ball.add(eyeball, iris, light, spark), arc, heart));
    return { root, look, ball, arc, heart };
  });
}

function buildShades(scaleCount: ScaleCount) {
  const shades = new Group();
  const dark = createPlasticMaterial('#0d1219', { spec: 1.2, pow: 90, rim: 0.05 });
  const shine = createFlatMaterial('#ffffff', { transparent: true, opacity: 0.85 });
  const dome = new SphereGeometry(1, scaleCount(24), scaleCount(16));
  const streak = new PlaneGeometry(0.075, 0.016);
  for (const side of SIDES) {
    const lens = placeOnBody(new Group(), EYE_Y + 0.005, side * (EYE_A + 0.02), 0.012);
    const glass = new Mesh(dome, dark);
    glass.scale.set(0.145, 0.108, 0.035);
    const glint = new Mesh(streak, shine);
    glint.position.set(-0.04, 0.045, 0.037);
    glint.rotation.z = 0.5;
    shades.add(lens.add(glass, glint));
  }
  // The curve starts and ends at the outer points, but is only pulled towards the middle one, so
  // the bridge arches less than that point suggests.
  const bridge = new QuadraticBezierCurve3(
    getSurfacePoint(EYE_Y + 0.04, -0.17, 0.02).point,
    getSurfacePoint(EYE_Y + 0.06, 0, 0.03).point,
    getSurfacePoint(EYE_Y + 0.04, 0.17, 0.02).point,
  );
  shades.add(new Mesh(new TubeGeometry(bridge, 12, 0.014, 8), dark));
  return shades;
}

function paintBlush() {
  const canvas = document.createElement('canvas');
  canvas.width = canvas.height = 64;
  const brush = canvas.getContext('2d');
  // Without a 2D context the canvas stays transparent, and the cheeks simply don't show.
  // Otherwise, the color fades to nothing at the radius 32, so the square edges of the plane stay
  // invisible.
  if (brush) {
    const red = brush.createRadialGradient(32, 32, 0, 32, 32, 32);
    red.addColorStop(0, 'rgba(255,105,140,1)');
    red.addColorStop(0.55, 'rgba(255,110,145,0.6)');
    red.addColorStop(1, 'rgba(255,120,150,0)');
    brush.fillStyle = red;
    brush.fillRect(0, 0, 64, 64);
  }
  const picture = new CanvasTexture(canvas);
  // The canvas colors are sRGB. Without this, three.js would read them as linear values and show
  // them too pale.
  picture.colorSpace = SRGBColorSpace;
  return picture;
}

function buildMouth(scaleCount: ScaleCount) {
  const group = placeOnBody(new Group(), 0.47, 0, 0.004);
  group.scale.setScalar(1.28);
  // The upper lip has to be the first curve and run from left to right, because createTeeth reads
  // it from there. The second curve closes the shape along the lower lip.
  const lips = new Shape();
  lips.moveTo(-0.1, 0.02);
  lips.quadraticCurveTo(0, -0.005, 0.1, 0.02);
  lips.bezierCurveTo(0.1, -0.09, -0.1, -0.09, -0.1, 0.02);

  // The open mouth and the closed line are alternatives, and both are visible when built. Inside
  // the open mouth, small steps in z put the teeth before the cavity and the tongue before the
  // teeth.
  const open = new Group();
  const cavity = createPlasticMaterial('#5b1626', { spec: 0.25, pow: 20, rim: 0 });
  const tongue = new Mesh(
    createTongue(lips, scaleCount),
    createPlasticMaterial('#ff7d8e', { spec: 0.35, pow: 25, rim: 0 }),
  );
  tongue.position.z = 0.003;
  const teeth = new Mesh(createTeeth(lips), createFlatMaterial('#f6fbff'));
  teeth.position.z = 0.002;
  open.add(new Mesh(new ShapeGeometry(lips, scaleCount(20)), cavity), tongue, teeth);

  const smile = new QuadraticBezierCurve3(
    new Vector3(-0.06, 0.012, 0),
    new Vector3(0, -0.03, 0),
    new Vector3(0.06, 0.012, 0),
  );
  const line = new Mesh(new TubeGeometry(smile, scaleCount(16), 0.009, 6), createFlatMaterial('#10202c'));
  group.add(open, line);
  return { group, open, tongue, teeth, line };
}

/** Creates a row of teeth that follows the upper lip. */
function createTeeth(lips: Shape) {
  const [lip] = lips.curves;
  const teeth = new PlaneGeometry(0.1, 0.014, 12, 1).translate(0, 0.006, 0);
  const positions = teeth.getAttribute('position');
  for (let i = 0; i < positions.count; i++) {
    // On this lip, x grows evenly from -0.1 to 0.1, so this fraction finds the point right at the
    // vertex's x. At x = 0 it is 0.5, the lip is at 0.0075, and the teeth reach from 0.0065 down
    // to -0.0065.
    const y = lip?.getPoint((positions.getX(i) + 0.1) / 0.2).y ?? 0;
    positions.setY(i, positions.getY(i) > 0.006 ? y - 0.001 : y - 0.014);
  }
  return teeth;
}

/** Creates a tongue that lies on the lower lip and never hangs over it. */
function createTongue(lips: Shape, scaleCount: ScaleCount) {
  // The upper lip stays above 0, so this filter leaves only points of the lower lip.
  const rim = lips.getPoints(40).filter(({ y }) => y < 0);
  const getLipY = (x: number) =>
    rim.reduce((near, point) => (Math.abs(point.x - x) < Math.abs(near.x - x) ? point : near)).y;
  const tongue = new CircleGeometry(0.055, scaleCount(18));
  tongue.scale(1.05, 0.55, 1).translate(0, -0.046, 0);
  const positions = tongue.getAttribute('position');
  for (let i = 0; i < positions.count; i++) {
    // In the middle, the lower lip is at -0.0625, and the ellipse would reach down to about
    // -0.076. Its lowest points are raised to -0.0585, just inside the mouth.
    positions.setY(i, Math.max(positions.getY(i), getLipY(positions.getX(i)) + 0.004));
  }
  return tongue;
}

function buildArms(scaleCount: ScaleCount, material: Material) {
  const profile = new SplineCurve(
    [
      [0, -0.39],
      [0.07, -0.38],
      [0.105, -0.34],
      [0.11, -0.29],
      [0.095, -0.24],
      [0.085, -0.16],
      [0.085, -0.06],
      [0.06, 0],
      [0, 0.02],
    ].map(([radius, y]) => new Vector2(radius, y)),
  );
  // A spline can swing past its points, and a negative radius would turn the surface inside out
  // near the tips.
  const points = profile.getPoints(scaleCount(24)).map(({ x, y }) => new Vector2(Math.max(0, x), y));
  const round = new LatheGeometry(points, scaleCount(20));
  const positions = round.getAttribute('position');
  for (let i = 0; i < positions.count; i++) {
    // Below -0.2, the hand is flattened to 70% of its depth. Above that, the arm gets gradually
    // deeper towards the shoulder, from about 92% to full depth at 0.
    const y = positions.getY(i);
    positions.setZ(i, positions.getZ(i) * (y < -0.2 ? 0.7 : 1 + 0.42 * y));
  }
  // Merge the points where the round shape closes. Otherwise, a line would be visible.
  const mitten = mergeVertices(round.deleteAttribute('normal').deleteAttribute('uv'));
  // Points are only merged if all their attributes match, which is why the normals and uv were
  // removed first. The new normals also take the flattening into account.
  mitten.computeVertexNormals();
  round.dispose();
  const ball = new SphereGeometry(0.045, scaleCount(12), scaleCount(10));
  return SIDES.map((side) => {
    // The arm hangs down from the origin of this group, so turning the group swings the arm around
    // the shoulder. With the order ZXY, the turn around z is applied last, after the one around x.
    const pivot = new Group();
    pivot.position.copy(getSurfacePoint(0.43, side * 1.3, -0.05).point);
    pivot.rotation.order = 'ZXY';
    const thumb = new Mesh(ball, material);
    thumb.position.set(-side * 0.075, -0.27, 0.03);
    thumb.scale.set(1, 1.3, 0.8);
    pivot.add(new Mesh(mitten, material), thumb);
    // The sign of `rest` follows the side: as a turn around z, it tilts either hand away from the
    // body. It is only returned, not applied.
    return { pivot, side, rest: side * 0.38 };
  });
}

function buildHeadset(scaleCount: ScaleCount) {
  const headset = new Group();
  const shell = createPlasticMaterial('#f1f4f6', { spec: 0.55, pow: 30, rim: 0.12 });
  const pad = createPlasticMaterial('#c9d1d6', { spec: 0.3, pow: 20, rim: 0 });
  const mint = createPlasticMaterial('#5df2c6', { spec: 0.6, pow: 30, emis: '#1d6f58', rim: 0 });
  // Turns the y axis, along which three.js builds cylinders and domes, to z, which the cups use as
  // their depth.
  const outwards = Math.PI / 2;
  const parts = [
    {
      shape: new CylinderGeometry(0.115, 0.125, 0.085, scaleCount(32)).rotateX(outwards),
      material: shell,
      z: 0,
    },
    {
      shape: new SphereGeometry(0.115, scaleCount(28), scaleCount(12), 0, 2 * Math.PI, 0, Math.PI / 2)
        .rotateX(outwards)
        .scale(1, 1, 0.35),
      material: shell,
      z: 0.04,
    },
    { shape: new TorusGeometry(0.068, 0.011, scaleCount(8), scaleCount(28)), material: mint, z: 0.083 },
    { shape: new CircleGeometry(0.03, scaleCount(16)), material: mint, z: 0.081 },
    { shape: new TorusGeometry(0.1, 0.03, scaleCount(8), scaleCount(28)), material: pad, z: -0.04 },
  ];
  const cups = SIDES.map((side) => {
    const cup = placeOnBody(new Group(), 0.69, side * 1.45, 0.035);
    for (const { shape, material, z } of parts) {
      const mesh = new Mesh(shape, material);
      mesh.position.z = z;
      cup.add(mesh);
    }
    headset.add(cup);
    return cup.position;
  });
  // These are the cups' own position vectors, not copies. offsetPoint therefore clones a point
  // before adding to it; otherwise, the cups themselves would move.
  const [left = new Vector3(), right = new Vector3()] = cups;
  const createTube = (points: Vector3[], steps: number, radius: number, sides: number) =>
    new Mesh(
      new TubeGeometry(new CatmullRomCurve3(points), scaleCount(steps), radius, scaleCount(sides)),
      shell,
    );
  const offsetPoint = (point: Vector3, x: number, y: number, z: number) =>
    point.clone().add(new Vector3(x, y, z));

  // The band runs behind the crest, and doesn't hide its outline.
  const band = [
    offsetPoint(left, 0, 0.08, -0.05),
    new Vector3(-0.47, 0.97, -0.16),
    new Vector3(-0.22, 1.12, -0.22),
    new Vector3(0.16, 1.12, -0.22),
    new Vector3(0.44, 0.97, -0.16),
    offsetPoint(right, 0, 0.08, -0.05),
  ];
  const start = offsetPoint(right, -0.03, -0.08, 0.05);
  const end = getSurfacePoint(0.39, 0.42, 0.06).point;
  const boom = [start, offsetPoint(start, -0.02, -0.1, 0.12), offsetPoint(end, 0.1, -0.02, 0.02), end];
  const tip = new Mesh(new CapsuleGeometry(0.026, 0.05, scaleCount(6), scaleCount(12)), mint);
  tip.position.copy(end);
  // A capsule is built along y, so it is turned to the direction in which the boom ends.
  tip.quaternion.setFromUnitVectors(new Vector3(0, 1, 0), new CatmullRomCurve3(boom).getTangent(1));
  headset.add(createTube(band, 40, 0.03, 10), createTube(boom, 24, 0.013, 8), tip);
  return headset;
}
