import type { Group, Object3D } from 'three';
import { badge, type Face, face } from '../studio/face.ts';
import { type Colour, darker, lighter, skin } from '../studio/paint.ts';
import { ball, box, group, lathe, place, type Point, tube, type Where } from '../studio/solids.ts';
import { type Dress, dress } from './dress.ts';
import { type Hat, hat } from './hats.ts';
import { type Hair, hair } from './hair.ts';
import { type Ears, ears, headSolid, type HeadShape, type Snout, snout } from './heads.ts';
import { type Pose, POSES, type Stance } from './poses.ts';
import { type Tail, tail, type Wings, wings } from './tails.ts';
import { type Worn, worn } from './worn.ts';

export type BodyShape = 'pear' | 'slim' | 'round' | 'barrel' | 'box' | 'none';

/**
 * What a toy character looks like. All fields are optional: `figure({})` is a plain little person. A figure
 * is 3.2 high, stands at height 0 and looks towards +z. Left and right are as seen by the viewer.
 */
export interface Figure {
  colour?: Colour;
  head?: HeadShape;
  headSize?: number;
  face?: Face;
  ears?: Ears;
  /** The colour of the inside of the ears. */
  inner?: Colour;
  snout?: Snout;
  /** The colour of the snout. */
  muzzle?: Colour;
  hair?: Hair;
  hairColour?: string;
  hat?: Hat;
  hatColour?: Colour;
  hatTrim?: Colour;
  wears?: Worn;
  wearsColour?: Colour;
  body?: BodyShape;
  /** The colour of the body: a shirt or fur. */
  top?: Colour;
  belly?: Colour;
  sleeves?: 'none' | 'short' | 'long';
  legs?: Colour;
  shoes?: Colour;
  gloves?: Colour;
  dress?: Dress;
  dressColour?: Colour;
  tail?: Tail;
  tailColour?: Colour;
  wings?: Wings;
  wingColour?: Colour;
  pose?: Pose;
  /** Changes single values of the pose. */
  stance?: Partial<Stance>;
  /** Things in the hands. A thing's origin is where the hand holds it. */
  holds?: { left?: Object3D; right?: Object3D };
  /** Further things, in the figure's own coordinates. */
  with?: readonly Object3D[];
}

const SHOULDER: Point = [0.46, 1.32, 0];
const HIP: Point = [0.27, 0.55, 0];

/** Draws a toy character. */
export function figure(traits: Figure, where: Where = {}): Group {
  const colour = traits.colour ?? skin('#ffcfa8');
  const top = traits.top ?? colour;
  const stance: Stance = { ...POSES[traits.pose ?? 'stand'], ...traits.stance };
  const body = traits.body ?? 'pear';
  const wide = { pear: 1, slim: 0.82, round: 1.25, barrel: 1.12, box: 1.05, none: 0.6 }[body];
  const upper: (Object3D | undefined)[] = [
    ...createBody(body, top, traits.belly, traits.legs),
    traits.dress ? dress(traits.dress, traits.dressColour ?? '#ff5d8f') : undefined,
    traits.tail ? tail(traits.tail, traits.tailColour ?? colour) : undefined,
    traits.wings ? wings(traits.wings, traits.wingColour ?? '#ffffff') : undefined,
  ];
  for (const side of ['left', 'right'] as const) {
    const sign = side === 'left' ? -1 : 1;
    const hand = stance[side];
    const shoulder: Point = [sign * SHOULDER[0] * wide, SHOULDER[1], 0];
    upper.push(createArm(shoulder, hand, sign, traits, top, colour));
    const held = traits.holds?.[side];
    if (held) upper.push(group([held], { at: hand }));
  }
  upper.push(
    place(headOf(traits, colour), { at: [0, body === 'none' ? 1.2 : 2.22, 0.04], turn: stance.nod }),
  );
  const legs = (['leftFoot', 'rightFoot'] as const).map((side) => {
    const sign = side === 'leftFoot' ? -1 : 1;
    return createLeg([sign * HIP[0] * wide, HIP[1], 0], stance[side], traits, colour);
  });
  return group(
    [
      group([group(upper, { at: [0, -HIP[1], 0] })], { at: [0, HIP[1] + stance.lift, 0], turn: stance.lean }),
      ...legs.map((each) => place(each, { at: [0, stance.lift, 0] })),
      ...(traits.with ?? []),
    ],
    where,
  );
}

const FROG_FACE: Face = { at: [0, 0.82], gap: 1.5, drop: 2.5, cheeks: false };

/**
 * Draws only the head of a character: for stickers, and for figures of which only the head is visible. Its
 * radius is about one unit.
 */
export function headOf(traits: Figure, colour: Colour = traits.colour ?? skin('#ffcfa8')): Group {
  const plain = typeof colour === 'string' ? colour : colour.color;
  // A frog's eyes are on its ears, and a masked face looks out of the mask. So both must exist before the
  // face is drawn on them.
  const frog = traits.ears === 'frog';
  const masked = traits.wears === 'mask';
  const skull = group([
    headSolid(traits.head ?? 'round', colour),
    traits.snout ? snout(traits.snout, traits.muzzle ?? lighter(plain, 0.45)) : undefined,
    frog ? ears('frog', colour) : undefined,
    masked ? worn('mask', traits.wearsColour ?? '#2b2440') : undefined,
  ]);
  const covered =
    traits.hat && !['halo', 'crown', 'flower', 'bow', 'leaf', 'space', 'party'].includes(traits.hat);
  return group(
    [
      skull,
      face(skull, { at: [0, 0.02], size: 0.95, ...(frog ? FROG_FACE : {}), ...traits.face }),
      traits.ears && !frog ? ears(traits.ears, colour, traits.inner) : undefined,
      traits.hair
        ? place(hair(traits.hair, traits.hairColour ?? '#6b3b2a'), { size: covered ? 0.97 : 1 })
        : undefined,
      traits.hat ? hat(traits.hat, traits.hatColour ?? '#ff4d6d', traits.hatTrim) : undefined,
      traits.wears && !masked
        ? // The eyes of a goose stand above its bill: goggles leave them room.
          place(worn(traits.wears, traits.wearsColour ?? '#ff4d6d'), {
            at: [0, traits.snout === 'bill' && traits.wears === 'goggles' ? 0.2 : 0, 0],
          })
        : undefined,
    ],
    { size: traits.headSize ?? 1 },
  );
}

function createBody(shape: BodyShape, top: Colour, belly?: Colour, legs?: Colour): Object3D[] {
  if (shape === 'none') return [];
  const [torso, wide] = createTorso(shape, top);
  const hips =
    legs && shape !== 'round'
      ? ball(legs, [0.56 * wide, 0.36, 0.47 * wide], { at: [0, 0.58, 0] })
      : undefined;
  const tummy = belly ? badge(torso, belly, [0, 0.84], 0.4 * wide, 0.42) : undefined;
  return [torso, hips, tummy].filter((part) => part !== undefined);
}

function createTorso(shape: Exclude<BodyShape, 'none'>, top: Colour): [Object3D, number] {
  switch (shape) {
    case 'pear':
      return [
        lathe(top, [
          [0, 0.3],
          [0.42, 0.34],
          [0.6, 0.6],
          [0.52, 1.05],
          [0.36, 1.42],
          [0, 1.5],
        ]),
        1.08,
      ];
    case 'slim':
      return [
        lathe(top, [
          [0, 0.35],
          [0.34, 0.38],
          [0.44, 0.6],
          [0.4, 1.1],
          [0.32, 1.42],
          [0, 1.5],
        ]),
        0.82,
      ];
    case 'round':
      return [ball(top, [0.8, 0.72, 0.72], { at: [0, 0.92, 0] }), 1.35];
    case 'barrel':
      return [
        lathe(top, [
          [0, 0.32],
          [0.5, 0.36],
          [0.62, 0.6],
          [0.7, 1.05],
          [0.5, 1.42],
          [0, 1.52],
        ]),
        1.12,
      ];
    case 'box':
      return [box(top, 1.12, 1.1, 0.85, { at: [0, 0.93, 0], round: 0.22 }), 1];
  }
}

function createArm(
  shoulder: Point,
  hand: Point,
  sign: number,
  traits: Figure,
  top: Colour,
  colour: Colour,
): Group {
  const middle = getJoint(shoulder, hand, [sign * 0.16, -0.12, -0.05]);
  const sleeves = traits.sleeves ?? 'short';
  const cloth = sleeves === 'none' ? colour : top;
  const cut = sleeves === 'short' ? middle : hand;
  return group([
    tube(colour, [shoulder, middle, hand], [0.17, 0.155]),
    sleeves === 'none'
      ? undefined
      : tube(cloth, [shoulder, getSleevePoint(shoulder, cut, 0.5, middle, sleeves), cut], [0.21, 0.195]),
    ball(traits.gloves ?? colour, 0.22, { at: hand }),
  ]);
}

function getSleevePoint(a: Point, b: Point, share: number, middle: Point, sleeves: string): Point {
  if (sleeves === 'long') return middle;
  return [a[0] + (b[0] - a[0]) * share, a[1] + (b[1] - a[1]) * share, a[2] + (b[2] - a[2]) * share];
}

function createLeg(hip: Point, foot: Point, traits: Figure, colour: Colour): Group {
  const cloth = traits.legs ?? colour;
  const plain = typeof cloth === 'string' ? cloth : cloth.color;
  const ankle: Point = [foot[0], foot[1] + 0.12, foot[2]];
  const tilt = Math.max(-50, Math.min(60, (foot[2] - hip[2]) * -45));
  return group([
    tube(cloth, [hip, getJoint(hip, ankle, [0, 0, 0.08]), ankle], [0.23, 0.19]),
    ball(traits.shoes ?? (traits.legs ? darker(plain, 0.5) : colour), [0.23, 0.16, 0.32], {
      at: [foot[0], foot[1] + 0.13, foot[2] + 0.1],
      turn: [tilt, 0, 0],
    }),
  ]);
}

const getJoint = (a: Point, b: Point, by: Point): Point => [
  (a[0] + b[0]) / 2 + by[0],
  (a[1] + b[1]) / 2 + by[1],
  (a[2] + b[2]) / 2 + by[2],
];
