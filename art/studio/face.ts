/*
 * Builds faces and flat badges as thin meshes that lie on the front of a toy. `face` takes eyes,
 * mouth and brows from the mood unless a trait replaces them, and places them around `eyesCentre`.
 * `drawEye` and `drawMouth` turn each kind into outlines and curves in x and y, which
 * `createPatch` and `createLine` turn into meshes. Both ask the toy's surface point finder for a
 * position and a normal, and lift their points along that normal. One finder serves the whole
 * face, and small differences in lift decide which layer lies on top.
 */
import { BufferGeometry, Float32BufferAttribute, Group, type Mesh, type Object3D, Vector3 } from 'three';
import { type Colour, gloss, glow, matte, paint } from './paint.ts';
import { type FindSurfacePoint, createSurfacePointFinder } from './surfacePointFinder.ts';
import { type Point2D, solid } from './solids.ts';

/**
 * Each mood needs a row in `MOODS`; the `Record` type there makes a forgotten one an error.
 */
export type Mood =
  | 'happy'
  | 'glad'
  | 'laugh'
  | 'calm'
  | 'wow'
  | 'scared'
  | 'sad'
  | 'angry'
  | 'sly'
  | 'sleepy'
  | 'dizzy'
  | 'love'
  | 'strain'
  | 'proud';

/**
 * 'one' is a single, larger eye in the middle, drawn like 'white'. 'cross' means an X here, while
 * for brows it means an angry slant.
 */
export type Eyes =
  | 'dots'
  | 'big'
  | 'white'
  | 'shut'
  | 'smile'
  | 'sleepy'
  | 'cross'
  | 'hearts'
  | 'wide'
  | 'one';
export type Mouth = 'smile' | 'open' | 'laugh' | 'round' | 'flat' | 'sad' | 'wavy' | 'teeth' | 'cat' | 'none';
export type Brows = 'none' | 'up' | 'cross' | 'worried' | 'flat';

/**
 * How a toy's face looks. A `mood` chooses eyes, mouth and brows; each of them can be replaced. Example: `{
 * mood: 'glad', eyes: 'big' }`.
 */
export interface Face {
  /**
   * Without a mood, the face is 'happy'.
   */
  mood?: Mood;
  eyes?: Eyes;
  mouth?: Mouth;
  brows?: Brows;
  /** The centre between the eyes, as x and y in the toy's own coordinates. */
  eyesCentre?: Point2D;
  /** The size of the whole face. 1 suits a head with a radius of 1. */
  size?: number;
  /** The distance between the eyes, as a multiple of the usual one. */
  eyeGap?: number;
  /** The size of the eyes, as a multiple of the usual one. */
  eyeSize?: number;
  /** The distance from the eyes down to the mouth, as a multiple of the usual one. */
  mouthDistance?: number;
  /** The colour of the cheeks; `false` leaves them out. */
  cheeks?: Colour | false;
  /** The colour of pupils, lines and brows. */
  ink?: Colour;
  /** The direction in which the eyes look: x and y from -1 to 1. */
  lookDirection?: Point2D;
}

/**
 * Each row lists eyes, mouth and brows, in this order. The eyes 'big', 'white' and 'one', the
 * mouths 'cat' and 'none' and the brows 'flat' belong to no mood, so they have to be chosen by
 * name.
 */
const MOODS: Record<Mood, readonly [Eyes, Mouth, Brows]> = {
  happy: ['dots', 'smile', 'none'],
  glad: ['dots', 'open', 'none'],
  laugh: ['smile', 'laugh', 'none'],
  calm: ['dots', 'flat', 'none'],
  wow: ['wide', 'round', 'up'],
  scared: ['wide', 'wavy', 'worried'],
  sad: ['dots', 'sad', 'worried'],
  angry: ['dots', 'teeth', 'cross'],
  sly: ['sleepy', 'smile', 'cross'],
  sleepy: ['shut', 'round', 'none'],
  dizzy: ['cross', 'wavy', 'none'],
  love: ['hearts', 'open', 'none'],
  strain: ['shut', 'teeth', 'cross'],
  proud: ['smile', 'smile', 'up'],
};

/**
 * Creates a flat shape that follows the toy's surface and bulges by `height`. `lift` is its distance from the
 * surface at the edge.
 */
function createPatch(
  findSurfacePoint: FindSurfacePoint,
  colour: Colour,
  outline: readonly Point2D[],
  middle: Point2D,
  height: number,
  lift = 0.004,
): Mesh {
  // The patch is one middle point with five rings around it, each a smaller copy of the outline. A
  // straight line from `middle` must reach every outline point without leaving the shape,
  // otherwise the rings would overlap.
  const rings = 5;
  const count = outline.length;
  const positions: number[] = [];
  const triangleIndices: number[] = [];
  const addPoint = (x: number, y: number, share: number) => {
    const surfacePoint = findSurfacePoint(x, y);
    // A dome: `lift + height` in the middle, falling to `lift` towards the edge. The edge itself,
    // with a share of 1, is sunk 0.01 below the surface instead, so no gap shows under the patch.
    const distance = lift + height * Math.sqrt(Math.max(0, 1 - share * share));
    // Where the toy has no surface, for example beside its outline, the point keeps its x and y
    // and takes the depth of the point before it. The mesh stays closed that way.
    const point = surfacePoint
      ? surfacePoint.position.addScaledVector(surfacePoint.normal, share >= 1 ? -0.01 : distance)
      : new Vector3(x, y, positions.at(-1) ?? 0);
    positions.push(point.x, point.y, point.z);
  };
  addPoint(...middle, 0);
  for (let r = 1; r <= rings; r++) {
    // The sine moves the rings closer together towards the edge, where the dome is steepest: they
    // lie at about 0.31, 0.59, 0.81, 0.95 and 1.
    const share = Math.sin((r / rings) * (Math.PI / 2));
    for (const [x, y] of outline) {
      addPoint(
        middle[0] + (x - middle[0]) * share,
        middle[1] + (y - middle[1]) * share,
        r === rings ? 1 : share,
      );
    }
    for (let i = 0; i < count; i++) {
      const next = (i + 1) % count;
      // `b` is the first vertex of this ring and `a` that of the ring inside it. With 28 outline
      // points, ring 2 starts at 29 and ring 1 at 1. The innermost ring is a fan around vertex 0,
      // and the others are joined by two triangles for each step.
      const b = 1 + (r - 1) * count;
      const a = b - count;
      if (r === 1) triangleIndices.push(0, b + i, b + next);
      else triangleIndices.push(a + i, b + i, b + next, a + i, b + next, a + next);
    }
  }
  const geometry = new BufferGeometry();
  geometry.setAttribute('position', new Float32BufferAttribute(positions, 3));
  geometry.setIndex(triangleIndices);
  geometry.computeVertexNormals();
  return solid(colour, geometry);
}

/**
 * `wide` and `high` are half the oval's size, and `tilt` is in radians. The first point is not
 * repeated at the end, because `createPatch` closes the outline itself.
 */
const createOval = (x: number, y: number, wide: number, high: number, tilt = 0): Point2D[] =>
  Array.from({ length: 28 }, (_, i) => {
    const angle = (i / 28) * Math.PI * 2;
    const [a, b] = [Math.cos(angle) * wide, Math.sin(angle) * high];
    return [x + a * Math.cos(tilt) - b * Math.sin(tilt), y + a * Math.sin(tilt) + b * Math.cos(tilt)];
  });

/**
 * Creates a curved line on the toy's surface, with round ends. It starts at the first point and ends at the
 * last one. The middle point bends it.
 */
function createLine(
  findSurfacePoint: FindSurfacePoint,
  colour: Colour,
  points: readonly Point2D[],
  thick: number,
): Group {
  const result = new Group();
  const steps = 22;
  // Missing points repeat the one before, so two points give a straight line.
  const [a = [0, 0], b = a, c = b] = points;
  // A quadratic Bézier curve. It is pulled towards the middle point but does not reach it: with
  // ends at 0.04 and a middle at -0.12, the curve's lowest point is at -0.04.
  const along = (t: number): Point2D => [
    (1 - t) ** 2 * a[0] + 2 * t * (1 - t) * b[0] + t * t * c[0],
    (1 - t) ** 2 * a[1] + 2 * t * (1 - t) * b[1] + t * t * c[1],
  ];
  const upper: Point2D[] = [];
  const lower: Point2D[] = [];
  for (let i = 0; i <= steps; i++) {
    const t = i / steps;
    const here = along(t);
    // The direction comes from two points just before and after this one, held inside the curve at
    // its ends. If they coincide, the length becomes 1 to avoid a division by zero.
    const [before, after] = [along(Math.max(0, t - 0.02)), along(Math.min(1, t + 0.02))];
    const length = Math.hypot(after[0] - before[0], after[1] - before[1]) || 1;
    // The direction turned by 90 degrees, so `upper` and `lower` lie on opposite sides of the
    // curve.
    const side: Point2D = [-(after[1] - before[1]) / length, (after[0] - before[0]) / length];
    // The eighth power keeps the line at almost full width and rounds only its ends: 0 at the
    // first step, about 0.73 of `thick` at the second.
    const half = thick * Math.sqrt(Math.max(0, 1 - (2 * t - 1) ** 8));
    upper.push([here[0] + side[0] * half, here[1] + side[1] * half]);
    lower.push([here[0] - side[0] * half, here[1] - side[1] * half]);
  }
  // Build the line from narrow bands. `createPatch` would need a centre from which a straight line reaches
  // every point of the outline, and a curve has none.
  const positions: number[] = [];
  const triangleIndices: number[] = [];
  const across = 6;
  for (let i = 0; i <= steps; i++) {
    for (let j = 0; j <= across; j++) {
      const t = j / across;
      const [u = [0, 0], l = u] = [upper[i], lower[i]];
      const [x, y] = [l[0] + (u[0] - l[0]) * t, l[1] + (u[1] - l[1]) * t];
      const surfacePoint = findSurfacePoint(x, y);
      // The line is rounded across its width. Its edges float 0.012 above the surface, and its
      // middle is higher by three quarters of `thick`.
      const lift = 0.012 + thick * 0.75 * Math.sqrt(Math.max(0, 1 - (2 * t - 1) ** 2));
      const point = surfacePoint
        ? surfacePoint.position.addScaledVector(surfacePoint.normal, lift)
        : new Vector3(x, y, positions.at(-1) ?? 0);
      positions.push(point.x, point.y, point.z);
      // Two triangles join this point to its neighbours in the same row and in the row before. The
      // first row and the first column have none yet.
      if (i > 0 && j > 0) {
        const vertex = i * (across + 1) + j;
        const back = vertex - across - 1;
        triangleIndices.push(back - 1, vertex - 1, vertex, back - 1, vertex, back);
      }
    }
  }
  const geometry = new BufferGeometry();
  geometry.setAttribute('position', new Float32BufferAttribute(positions, 3));
  geometry.setIndex(triangleIndices);
  geometry.computeVertexNormals();
  result.add(solid(colour, geometry));
  return result;
}

/**
 * A heart around the origin, from -1 to 1 in x. In y it reaches from about -0.96 at the tip to
 * 0.41 in the notch. The 0.1 moves it up so that it sits better around the eye's centre, which is
 * also the patch's middle.
 */
const HEART_OUTLINE: readonly Point2D[] = Array.from({ length: 36 }, (_, i) => {
  const t = (i / 36) * Math.PI * 2;
  const x = Math.sin(t) ** 3;
  const y = (13 * Math.cos(t) - 5 * Math.cos(2 * t) - 2 * Math.cos(3 * t) - Math.cos(4 * t)) / 16;
  return [x, y + 0.1] as const;
});

/** Creates a flat oval that follows the front of a toy: for bellies, badges and spots. */
export function badge(
  thing: Object3D,
  colour: Colour,
  centre: Point2D,
  halfWidth: number,
  halfHeight: number,
  bulge = 0.03,
): Mesh {
  return createPatch(
    createSurfacePointFinder(thing),
    colour,
    createOval(...centre, halfWidth, halfHeight),
    centre,
    bulge,
  );
}

/**
 * Draws a face on the front of a toy, the side towards +z. Returns only the face: add it to a group together
 * with the toy. If the toy has been moved by `at`, wrap it in a `group` first, because the face is placed in
 * the toy's own coordinates.
 */
export function face(thing: Object3D, traits: Face = {}): Group {
  const [moodEyes, moodMouth, moodBrows] = MOODS[traits.mood ?? 'happy'];
  const {
    eyes = moodEyes,
    mouth = moodMouth,
    brows = moodBrows,
    eyesCentre = [0, 0],
    lookDirection = [0, 0],
  } = traits;
  const size = traits.size ?? 1;
  const findSurfacePoint = createSurfacePointFinder(thing);
  const ink = traits.ink ?? '#1c1426';
  const result = new Group();
  result.userData['face'] = true;
  // Measured from the centre to one eye, so at the usual size the eyes are 0.72 apart.
  const eyeDistance = 0.36 * size * (traits.eyeGap ?? 1);
  const scale = size * (traits.eyeSize ?? 1);
  // A single eye has side 0: it sits in the centre, and its brow gets no slant.
  const sides = eyes === 'one' ? [0] : [-1, 1];
  for (const side of sides) {
    const eye: Point2D = [eyesCentre[0] + side * eyeDistance, eyesCentre[1]];
    result.add(
      ...drawEye(findSurfacePoint, eyes, eye, side, scale * (eyes === 'one' ? 1.7 : 1), ink, lookDirection),
    );
    if (brows !== 'none') {
      // Multiplying by `side` mirrors the slant. With 'cross', the ends near the nose are lower,
      // and with 'worried' they are higher.
      const slant = { up: -0.03, cross: 0.13, worried: -0.12, flat: 0 }[brows] * size * side;
      const y = eyesCentre[1] + (brows === 'cross' ? 0.26 : 0.33) * scale;
      // These are the left and the right end. Only for the eye at +x is the left one also nearer
      // to the nose.
      const [inner, outer] = [eye[0] - 0.15 * size, eye[0] + 0.15 * size];
      const bend = brows === 'up' ? 0.1 * size : 0.02 * size;
      result.add(
        createLine(
          findSurfacePoint,
          ink,
          [
            [inner, y - slant],
            [eye[0], y + bend],
            [outer, y + slant],
          ],
          0.038 * size,
        ),
      );
    }
  }
  // The mouth does not depend on `eyeSize`, so very large eyes may need a larger `mouthDistance`.
  const mouthHeight = eyesCentre[1] - 0.33 * size * (traits.mouthDistance ?? 1);
  for (const part of drawMouth(findSurfacePoint, mouth, [eyesCentre[0], mouthHeight], size, ink))
    result.add(part);
  if (traits.cheeks !== false) {
    for (const side of [-1, 1]) {
      // The cheeks move outwards with the eye gap: at the usual size they are about 0.58 from the
      // centre and 0.2 below the eyes. There are two even with a single eye.
      const cheekCentre: Point2D = [eyesCentre[0] + side * eyeDistance * 1.62, eyesCentre[1] - 0.2 * size];
      result.add(
        createPatch(
          findSurfacePoint,
          matte(traits.cheeks ?? '#ff8f9a'),
          createOval(...cheekCentre, 0.11 * size, 0.075 * size),
          cheekCentre,
          0.004,
        ),
      );
    }
  }
  return result;
}

function drawEye(
  findSurfacePoint: FindSurfacePoint,
  kind: Eyes,
  [x, y]: Point2D,
  side: number,
  size: number,
  ink: Colour,
  lookDirection: Point2D,
): Object3D[] {
  const shine = glow('#ffffff', 0.5);
  // No lacquer: the white dots should be the eye's only reflections.
  const black = paint(ink, { roughness: 0.7, lacquer: 0 });
  // Moves the dark eyes, reflections included, by at most 0.05 of their size in each direction.
  // Eyes with a white move only the pupil and its reflection.
  const [lx, ly] = [lookDirection[0] * 0.05 * size, lookDirection[1] * 0.05 * size];
  // A bulging dark oval with a large reflection at the upper right and a small one at the lower
  // left. The reflections are on the same side in both eyes, as if from one light. Their lift is
  // just above the oval's dome at that place, so they are not buried in it.
  const dot = (wide: number, high: number): Object3D[] => [
    createPatch(
      findSurfacePoint,
      black,
      createOval(x + lx, y + ly, wide, high),
      [x + lx, y + ly],
      0.05 * size,
    ),
    createDot(
      findSurfacePoint,
      shine,
      [x + lx + wide * 0.3, y + ly + high * 0.42],
      wide * 0.33,
      0.055 * size,
    ),
    createDot(findSurfacePoint, shine, [x + lx - wide * 0.32, y + ly - high * 0.4], wide * 0.16, 0.05 * size),
  ];
  switch (kind) {
    case 'dots':
      return dot(0.125 * size, 0.165 * size);
    case 'big':
      return dot(0.17 * size, 0.21 * size);
    case 'one':
    case 'white':
    case 'wide': {
      // 'wide' has a larger white and a smaller pupil, which looks startled: radii of 0.2 and
      // 0.096, against 0.185 and about 0.115.
      const radius = (kind === 'wide' ? 0.2 : 0.185) * size;
      const pupil = radius * (kind === 'wide' ? 0.48 : 0.62);
      // Looking fully to one side moves the pupil by 0.35 of the radius. The largest pupil then
      // reaches 0.97 of it and stays on the white.
      const [px, py] = [x + lookDirection[0] * radius * 0.35, y + lookDirection[1] * radius * 0.35];
      return [
        createPatch(
          findSurfacePoint,
          gloss('#ffffff'),
          createOval(x, y, radius, radius * 1.12),
          [x, y],
          0.05 * size,
        ),
        createDot(findSurfacePoint, black, [px, py], pupil, 0.058 * size),
        createDot(findSurfacePoint, shine, [px + pupil * 0.35, py + pupil * 0.4], pupil * 0.32, 0.09 * size),
      ];
    }
    // The middle point is below the ends, so the closed lid hangs down. For 'smile' it is above
    // them, and the eye becomes an arch.
    case 'shut':
      return [
        createLine(
          findSurfacePoint,
          ink,
          [
            [x - 0.15 * size, y],
            [x, y - 0.12 * size],
            [x + 0.15 * size, y],
          ],
          0.036 * size,
        ),
      ];
    case 'smile':
      return [
        createLine(
          findSurfacePoint,
          ink,
          [
            [x - 0.15 * size, y - 0.05 * size],
            [x, y + 0.2 * size],
            [x + 0.15 * size, y - 0.05 * size],
          ],
          0.042 * size,
        ),
      ];
    // A flattened eye with a heavy lid along its upper edge.
    case 'sleepy':
      return [
        ...dot(0.12 * size, 0.1 * size),
        createLine(
          findSurfacePoint,
          ink,
          [
            [x - 0.16 * size, y + 0.09 * size],
            [x, y + 0.11 * size],
            [x + 0.16 * size, y + 0.07 * size],
          ],
          0.04 * size,
        ),
      ];
    case 'cross': {
      const r = 0.11 * size;
      return [
        createLine(
          findSurfacePoint,
          ink,
          [
            [x - r, y - r],
            [x, y],
            [x + r, y + r],
          ],
          0.036 * size,
        ),
        createLine(
          findSurfacePoint,
          ink,
          [
            [x - r, y + r],
            [x, y],
            [x + r, y - r],
          ],
          0.036 * size,
        ),
      ];
    }
    case 'hearts': {
      const heart = HEART_OUTLINE.map(([a, b]): Point2D => [x + a * 0.2 * size, y + b * 0.2 * size]);
      return [createPatch(findSurfacePoint, gloss('#ff3b6b'), heart, [x, y], 0.05 * size)];
    }
  }
  return side ? [] : [];
}

/** Creates a round dot with a given distance from the surface: for pupils and reflections. */
function createDot(
  findSurfacePoint: FindSurfacePoint,
  colour: Colour,
  middle: Point2D,
  radius: number,
  lift: number,
): Mesh {
  // Almost flat, so `lift` alone sets its height. It has to be more than the height of the layer
  // beneath.
  return createPatch(findSurfacePoint, colour, createOval(...middle, radius, radius), middle, 0.004, lift);
}

function drawMouth(
  findSurfacePoint: FindSurfacePoint,
  kind: Mouth,
  [x, y]: Point2D,
  size: number,
  ink: Colour,
): Object3D[] {
  const s = size;
  const thick = 0.034 * s;
  // All three numbers are multiples of the face's size. With `deep` below `ends` the mouth smiles,
  // and above them it is sad.
  const curve = (wide: number, ends: number, deep: number) =>
    createLine(
      findSurfacePoint,
      ink,
      [
        [x - wide * s, y + ends * s],
        [x, y + deep * s],
        [x + wide * s, y + ends * s],
      ],
      thick,
    );
  const inside = matte('#7a1730');
  const tongue = matte('#ff6f86');
  // An oval whose upper half is pressed to 22 percent of its height, which gives an open mouth
  // with a nearly straight upper lip. For 'laugh' at size 1 it reaches from 0.105 above `y` to 0.2
  // below.
  const bowl = (wide: number, high: number): Point2D[] =>
    Array.from({ length: 32 }, (_, i) => {
      const angle = (i / 32) * Math.PI * 2;
      const up = Math.sin(angle);
      return [x + Math.cos(angle) * wide * s, y + 0.05 * s + (up > 0 ? up * 0.22 : up) * high * s] as const;
    });
  switch (kind) {
    case 'none':
      return [];
    case 'smile':
      return [curve(0.13, 0.04, -0.12)];
    case 'flat':
      return [curve(0.1, 0, -0.01)];
    case 'sad':
      return [curve(0.13, -0.07, 0.1)];
    case 'cat':
      return [-1, 1].map((side) =>
        createLine(
          findSurfacePoint,
          ink,
          [
            [x, y + 0.04 * s],
            [x + side * 0.07 * s, y - 0.1 * s],
            [x + side * 0.15 * s, y + 0.03 * s],
          ],
          thick,
        ),
      );
    // The two curves bend in opposite directions and meet at the centre with the same slope, so
    // the wave has no kink.
    case 'wavy':
      return [
        createLine(
          findSurfacePoint,
          ink,
          [
            [x - 0.16 * s, y - 0.03 * s],
            [x - 0.08 * s, y + 0.1 * s],
            [x, y],
          ],
          thick,
        ),
        createLine(
          findSurfacePoint,
          ink,
          [
            [x, y],
            [x + 0.08 * s, y - 0.1 * s],
            [x + 0.16 * s, y + 0.03 * s],
          ],
          thick,
        ),
      ];
    case 'round':
      return [createPatch(findSurfacePoint, inside, createOval(x, y, 0.08 * s, 0.1 * s), [x, y], 0.008)];
    case 'teeth':
      // The white oval is smaller by 0.03 on each side, so the dark one shows as a rim around the
      // teeth.
      return [
        createPatch(findSurfacePoint, ink, createOval(x, y, 0.19 * s, 0.1 * s), [x, y], 0.006),
        createPatch(
          findSurfacePoint,
          gloss('#ffffff'),
          createOval(x, y, 0.16 * s, 0.07 * s),
          [x, y],
          0.02,
          0.012,
        ),
        createLine(
          findSurfacePoint,
          ink,
          [
            [x - 0.15 * s, y],
            [x, y],
            [x + 0.15 * s, y],
          ],
          0.014 * s,
        ),
      ];
    case 'open':
    case 'laugh': {
      const [wide, high] = kind === 'open' ? [0.15, 0.16] : [0.22, 0.25];
      // The tongue sits low in the mouth but inside its edge: for 'laugh' it ends at about -0.17,
      // while the mouth ends at -0.2. Its lift of 0.013 is just above the highest point of the
      // dark inside, 0.012.
      const tongueCentre: Point2D = [x, y + 0.05 * s - high * s * 0.62];
      return [
        createPatch(findSurfacePoint, inside, bowl(wide, high), [x, y], 0.008),
        createPatch(
          findSurfacePoint,
          tongue,
          createOval(...tongueCentre, wide * s * 0.55, high * s * 0.27),
          tongueCentre,
          0.012,
          0.013,
        ),
      ];
    }
  }
}
