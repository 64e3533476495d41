import { BufferGeometry, Float32BufferAttribute, Group, type Mesh, type Object3D, Vector3 } from 'three';
import { type Colour, gloss, glow, matte, paint } from './paint.ts';
import { type Skin, skinOf } from './skin.ts';
import { type Flat, solid } from './solids.ts';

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

export interface Face {
  mood?: Mood;
  eyes?: Eyes;
  mouth?: Mouth;
  brows?: Brows;
  /** Middle of the face on the toy, as seen from the front, in the toy's own units. */
  at?: Flat;
  /** Width of the face; 1 suits a head of radius 1. */
  size?: number;
  /** How far the eyes stand apart and how large they are, 1 by default. */
  gap?: number;
  eyeSize?: number;
  /** How far below the eyes the mouth is, 1 by default. */
  drop?: number;
  cheeks?: Colour | false;
  ink?: Colour;
  /** Where the eyes look, -1 to 1 each way. */
  look?: Flat;
}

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

/** A flat round shape laid on the skin like a pillow of that height. */
function patch(
  skin: Skin,
  colour: Colour,
  outline: readonly Flat[],
  middle: Flat,
  height: number,
  lift = 0.004,
): Mesh {
  const rings = 5;
  const count = outline.length;
  const places: number[] = [];
  const faces: number[] = [];
  const put = (x: number, y: number, share: number) => {
    const found = skin(x, y);
    const pillow = lift + height * Math.sqrt(Math.max(0, 1 - share * share));
    const spot = found
      ? found.spot.addScaledVector(found.normal, share >= 1 ? -0.01 : pillow)
      : new Vector3(x, y, places.at(-1) ?? 0);
    places.push(spot.x, spot.y, spot.z);
  };
  put(...middle, 0);
  for (let r = 1; r <= rings; r++) {
    const share = Math.sin((r / rings) * (Math.PI / 2));
    for (const [x, y] of outline) {
      put(middle[0] + (x - middle[0]) * share, middle[1] + (y - middle[1]) * share, r === rings ? 1 : share);
    }
    for (let i = 0; i < count; i++) {
      const next = (i + 1) % count;
      const b = 1 + (r - 1) * count;
      const a = b - count;
      if (r === 1) faces.push(0, b + i, b + next);
      else faces.push(a + i, b + i, b + next, a + i, b + next, a + next);
    }
  }
  const geometry = new BufferGeometry();
  geometry.setAttribute('position', new Float32BufferAttribute(places, 3));
  geometry.setIndex(faces);
  geometry.computeVertexNormals();
  return solid(colour, geometry);
}

const oval = (x: number, y: number, wide: number, high: number, tilt = 0): Flat[] =>
  Array.from({ length: 28 }, (_, i) => {
    const angle = (i / 28) * Math.PI * 2;
    const [a, b] = [Math.cos(angle) * wide, Math.sin(angle) * high];
    return [x + a * Math.cos(tilt) - b * Math.sin(tilt), y + a * Math.sin(tilt) + b * Math.cos(tilt)];
  });

/** A drawn line as thick as a crayon's, round at both ends. */
function line(skin: Skin, colour: Colour, points: readonly Flat[], thick: number): Group {
  const whole = new Group();
  const steps = 22;
  const [a = [0, 0], b = a, c = b] = points;
  const along = (t: number): Flat => [
    (1 - t) ** 2 * a[0] + 2 * t * (1 - t) * b[0] + t * t * c[0],
    (1 - t) ** 2 * a[1] + 2 * t * (1 - t) * b[1] + t * t * c[1],
  ];
  const upper: Flat[] = [];
  const lower: Flat[] = [];
  for (let i = 0; i <= steps; i++) {
    const t = i / steps;
    const here = along(t);
    const [before, after] = [along(Math.max(0, t - 0.02)), along(Math.min(1, t + 0.02))];
    const length = Math.hypot(after[0] - before[0], after[1] - before[1]) || 1;
    const side: Flat = [-(after[1] - before[1]) / length, (after[0] - before[0]) / length];
    const half = thick * Math.sqrt(Math.max(0, 1 - (2 * t - 1) ** 8));
    upper.push([here[0] + side[0] * half, here[1] + side[1] * half]);
    lower.push([here[0] - side[0] * half, here[1] - side[1] * half]);
  }
  // Bands instead of one patch, because a curved line has no middle that sees all of its outline.
  const places: number[] = [];
  const faces: number[] = [];
  const across = 6;
  for (let i = 0; i <= steps; i++) {
    for (let j = 0; j <= across; j++) {
      const t = j / across;
      const [u = [0, 0], l = u] = [upper[i], lower[i]];
      const [x, y] = [l[0] + (u[0] - l[0]) * t, l[1] + (u[1] - l[1]) * t];
      const found = skin(x, y);
      const lift = 0.012 + thick * 0.75 * Math.sqrt(Math.max(0, 1 - (2 * t - 1) ** 2));
      const spot = found
        ? found.spot.addScaledVector(found.normal, lift)
        : new Vector3(x, y, places.at(-1) ?? 0);
      places.push(spot.x, spot.y, spot.z);
      if (i > 0 && j > 0) {
        const at = i * (across + 1) + j;
        const back = at - across - 1;
        faces.push(back - 1, at - 1, at, back - 1, at, back);
      }
    }
  }
  const geometry = new BufferGeometry();
  geometry.setAttribute('position', new Float32BufferAttribute(places, 3));
  geometry.setIndex(faces);
  geometry.computeVertexNormals();
  whole.add(solid(colour, geometry));
  return whole;
}

const HEART: readonly Flat[] = Array.from({ length: 36 }, (_, i) => {
  const t = (i / 36) * Math.PI * 2;
  const x = Math.sin(t) ** 3;
  const y = (13 * Math.cos(t) - 5 * Math.cos(2 * t) - 2 * Math.cos(3 * t) - Math.cos(4 * t)) / 16;
  return [x, y + 0.1] as const;
});

/** A flat oval of another colour that follows the front of a toy: bellies, badges, spots. */
export function badge(
  toy: Object3D,
  colour: Colour,
  at: Flat,
  wide: number,
  high: number,
  rise = 0.03,
): Mesh {
  return patch(skinOf(toy), colour, oval(...at, wide, high), at, rise);
}

/** Draws a face on the front (+z) of a toy and returns it; add it beside the toy's own parts. */
export function face(toy: Object3D, traits: Face = {}): Group {
  const [moodEyes, moodMouth, moodBrows] = MOODS[traits.mood ?? 'happy'];
  const { eyes = moodEyes, mouth = moodMouth, brows = moodBrows, at = [0, 0], look = [0, 0] } = traits;
  const size = traits.size ?? 1;
  const skin = skinOf(toy);
  const ink = traits.ink ?? '#1c1426';
  const whole = new Group();
  whole.userData['face'] = true;
  const gap = 0.36 * size * (traits.gap ?? 1);
  const scale = size * (traits.eyeSize ?? 1);
  const sides = eyes === 'one' ? [0] : [-1, 1];
  for (const side of sides) {
    const eye: Flat = [at[0] + side * gap, at[1]];
    whole.add(...drawEye(skin, eyes, eye, side, scale * (eyes === 'one' ? 1.7 : 1), ink, look));
    if (brows !== 'none') {
      const slant = { up: -0.03, cross: 0.13, worried: -0.12, flat: 0 }[brows] * size * side;
      const y = at[1] + (brows === 'cross' ? 0.26 : 0.33) * scale;
      const [inner, outer] = [eye[0] - 0.15 * size, eye[0] + 0.15 * size];
      const bend = brows === 'up' ? 0.1 * size : 0.02 * size;
      whole.add(
        line(
          skin,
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
  const low = at[1] - 0.33 * size * (traits.drop ?? 1);
  for (const part of drawMouth(skin, mouth, [at[0], low], size, ink)) whole.add(part);
  if (traits.cheeks !== false) {
    for (const side of [-1, 1]) {
      const spot: Flat = [at[0] + side * gap * 1.62, at[1] - 0.2 * size];
      whole.add(
        patch(skin, matte(traits.cheeks ?? '#ff8f9a'), oval(...spot, 0.11 * size, 0.075 * size), spot, 0.004),
      );
    }
  }
  return whole;
}

function drawEye(
  skin: Skin,
  kind: Eyes,
  [x, y]: Flat,
  side: number,
  size: number,
  ink: Colour,
  look: Flat,
): Object3D[] {
  const shine = glow('#ffffff', 0.5);
  // No lacquer: the white dots are the eye's only reflections.
  const black = paint(ink, { rough: 0.7, coat: 0 });
  const [lx, ly] = [look[0] * 0.05 * size, look[1] * 0.05 * size];
  const dot = (wide: number, high: number): Object3D[] => [
    patch(skin, black, oval(x + lx, y + ly, wide, high), [x + lx, y + ly], 0.05 * size),
    spot(skin, shine, [x + lx + wide * 0.3, y + ly + high * 0.42], wide * 0.33, 0.055 * size),
    spot(skin, shine, [x + lx - wide * 0.32, y + ly - high * 0.4], wide * 0.16, 0.05 * size),
  ];
  switch (kind) {
    case 'dots':
      return dot(0.125 * size, 0.165 * size);
    case 'big':
      return dot(0.17 * size, 0.21 * size);
    case 'one':
    case 'white':
    case 'wide': {
      const radius = (kind === 'wide' ? 0.2 : 0.185) * size;
      const pupil = radius * (kind === 'wide' ? 0.48 : 0.62);
      const [px, py] = [x + look[0] * radius * 0.35, y + look[1] * radius * 0.35];
      return [
        patch(skin, gloss('#ffffff'), oval(x, y, radius, radius * 1.12), [x, y], 0.05 * size),
        spot(skin, black, [px, py], pupil, 0.058 * size),
        spot(skin, shine, [px + pupil * 0.35, py + pupil * 0.4], pupil * 0.32, 0.09 * size),
      ];
    }
    case 'shut':
      return [
        line(
          skin,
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
        line(
          skin,
          ink,
          [
            [x - 0.15 * size, y - 0.05 * size],
            [x, y + 0.2 * size],
            [x + 0.15 * size, y - 0.05 * size],
          ],
          0.042 * size,
        ),
      ];
    case 'sleepy':
      return [
        ...dot(0.12 * size, 0.1 * size),
        line(
          skin,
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
        line(
          skin,
          ink,
          [
            [x - r, y - r],
            [x, y],
            [x + r, y + r],
          ],
          0.036 * size,
        ),
        line(
          skin,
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
      const heart = HEART.map(([a, b]): Flat => [x + a * 0.2 * size, y + b * 0.2 * size]);
      return [patch(skin, gloss('#ff3b6b'), heart, [x, y], 0.05 * size)];
    }
  }
  return side ? [] : [];
}

/** A round dot with its own height above the skin, for pupils and shines. */
function spot(skin: Skin, colour: Colour, middle: Flat, radius: number, lift: number): Mesh {
  return patch(skin, colour, oval(...middle, radius, radius), middle, 0.004, lift);
}

function drawMouth(skin: Skin, kind: Mouth, [x, y]: Flat, size: number, ink: Colour): Object3D[] {
  const s = size;
  const thick = 0.034 * s;
  const curve = (wide: number, ends: number, deep: number) =>
    line(
      skin,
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
  const bowl = (wide: number, high: number): Flat[] =>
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
        line(
          skin,
          ink,
          [
            [x, y + 0.04 * s],
            [x + side * 0.07 * s, y - 0.1 * s],
            [x + side * 0.15 * s, y + 0.03 * s],
          ],
          thick,
        ),
      );
    case 'wavy':
      return [
        line(
          skin,
          ink,
          [
            [x - 0.16 * s, y - 0.03 * s],
            [x - 0.08 * s, y + 0.1 * s],
            [x, y],
          ],
          thick,
        ),
        line(
          skin,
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
      return [patch(skin, inside, oval(x, y, 0.08 * s, 0.1 * s), [x, y], 0.008)];
    case 'teeth':
      return [
        patch(skin, ink, oval(x, y, 0.19 * s, 0.1 * s), [x, y], 0.006),
        patch(skin, gloss('#ffffff'), oval(x, y, 0.16 * s, 0.07 * s), [x, y], 0.02, 0.012),
        line(
          skin,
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
      const low: Flat = [x, y + 0.05 * s - high * s * 0.62];
      return [
        patch(skin, inside, bowl(wide, high), [x, y], 0.008),
        patch(skin, tongue, oval(...low, wide * s * 0.55, high * s * 0.27), low, 0.012, 0.013),
      ];
    }
  }
}
