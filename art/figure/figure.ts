/*
 * Assembles a toy character from its traits. `figure` merges the pose with the caller's changes,
 * collects torso, clothes, arms and head as the upper body, and builds the legs separately, so
 * that the body can lean while the feet stay in place. `headOf` also works alone; it builds the
 * skull first, because the face is drawn on that finished surface. Positions are in standing
 * coordinates, with the ground at height 0, until the last step applies turn, lift and the
 * caller's placement.
 */
import type { Group, Object3D } from 'three';
import { badge, type Face, face } from '../studio/face.ts';
import { type Colour, darker, lighter, skin } from '../studio/paint.ts';
import {
  ball,
  box,
  group,
  lathe,
  applyPlacement,
  type Point,
  tube,
  type Placement,
} from '../studio/solids.ts';
import { type Clothing, clothing } from './clothing.ts';
import { type Hat, hat } from './hats.ts';
import { type Hair, hair } from './hair.ts';
import { type Ears, ears, bareHead, type HeadShape, type Snout, snout } from './heads.ts';
import { type Pose, POSES, type Stance } from './poses.ts';
import { type Tail, tail, type Wings, wings } from './tails.ts';
import { type FaceAccessory, faceAccessory } from './faceAccessory.ts';

export type BodyShape = 'pear' | 'slim' | 'round' | 'barrel' | 'box' | 'none';

/**
 * What a toy character looks like. All fields are optional: `figure({})` is a plain little person. A figure
 * is 3.2 high, stands at height 0 and looks towards +z. Left and right are as seen by the viewer.
 */
export interface FigureTraits {
  /**
   * The skin or fur of the whole figure. Body, arms, legs, shoes and tail fall back to it when
   * they have no colour of their own.
   */
  colour?: Colour;
  head?: HeadShape;
  headSize?: number;
  face?: Face;
  ears?: Ears;
  /** The colour of the inside of the ears. */
  innerEarColour?: Colour;
  snout?: Snout;
  /** The colour of the snout. */
  snoutColour?: Colour;
  hair?: Hair;
  hairColour?: string;
  hat?: Hat;
  hatColour?: Colour;
  hatTrim?: Colour;
  wears?: FaceAccessory;
  wearsColour?: Colour;
  body?: BodyShape;
  /** The colour of the body: a shirt or fur. */
  topColour?: Colour;
  bellyColour?: Colour;
  /**
   * Without a value, the sleeves are short and end at the elbow.
   */
  sleeves?: 'none' | 'short' | 'long';
  legColour?: Colour;
  shoeColour?: Colour;
  gloveColour?: Colour;
  dress?: Clothing;
  dressColour?: Colour;
  tail?: Tail;
  tailColour?: Colour;
  wings?: Wings;
  wingColour?: Colour;
  pose?: Pose;
  /** Changes single values of the pose. */
  stance?: Partial<Stance>;
  /** Things in the hands. A thing's origin is where the hand holds it. */
  holds?: { leftHand?: Object3D; rightHand?: Object3D };
  /** Further things, in the figure's own coordinates. */
  extraObjects?: readonly Object3D[];
}

/**
 * The right joints of a body with width factor 1. The left ones are mirrored, and the sideways
 * part is multiplied by the factor of the body's shape.
 */
const SHOULDER: Point = [0.46, 1.32, 0];
const HIP: Point = [0.27, 0.55, 0];

/** Draws a toy character. */
export function figure(traits: FigureTraits, where: Placement = {}): Group {
  const colour = traits.colour ?? skin('#ffcfa8');
  const topColour = traits.topColour ?? colour;
  // The caller's stance is spread last, so it replaces single values of the pose. A field that is
  // present but undefined replaces its value too.
  const stance: Stance = { ...POSES[traits.pose ?? 'stand'], ...traits.stance };
  const body = traits.body ?? 'pear';
  // Moves shoulders and hips outwards for wide bodies: with `round`, the shoulder is at 0.46 *
  // 1.25 = 0.575. The hands and feet come from the stance and don't change with it.
  const widthFactor = { pear: 1, slim: 0.82, round: 1.25, barrel: 1.12, box: 1.05, none: 0.6 }[body];
  const upperBodyParts: (Object3D | undefined)[] = [
    ...createBody(body, topColour, traits.bellyColour, traits.legColour),
    traits.dress ? clothing(traits.dress, traits.dressColour ?? '#ff5d8f') : undefined,
    traits.tail ? tail(traits.tail, traits.tailColour ?? colour) : undefined,
    traits.wings ? wings(traits.wings, traits.wingColour ?? '#ffffff') : undefined,
  ];
  for (const side of ['leftHand', 'rightHand'] as const) {
    const direction = side === 'leftHand' ? -1 : 1;
    const hand = stance[side];
    const shoulder: Point = [direction * SHOULDER[0] * widthFactor, SHOULDER[1], 0];
    upperBodyParts.push(createArm(shoulder, hand, direction, traits, topColour, colour));
    const heldThing = traits.holds?.[side];
    // The outer group adds the hand's position to the thing's own placement, which stays as the
    // caller set it. As part of the upper body, the thing also follows the body's turn.
    if (heldThing) upperBodyParts.push(group([heldThing], { at: hand }));
  }
  // Without a body the head sits at 1.2 instead of 2.22, so that it takes the torso's place. The
  // head joins the upper body and leans with it, in addition to its own turn.
  upperBodyParts.push(
    applyPlacement(headOf(traits, colour), {
      at: [0, body === 'none' ? 1.2 : 2.22, 0.04],
      turn: stance.headTurn,
    }),
  );
  const legs = (['leftFoot', 'rightFoot'] as const).map((side) => {
    const direction = side === 'leftFoot' ? -1 : 1;
    return createLeg([direction * HIP[0] * widthFactor, HIP[1], 0], stance[side], traits, colour);
  });
  // The body must turn about the hips and not about the ground. The inner group moves the hips, at
  // height 0.55, to the origin, and the outer one turns the parts and moves them back up. A
  // shoulder at 1.32 thus turns at a distance of 0.77 above the pivot. The legs get only the lift,
  // and the extra objects get neither turn nor lift.
  return group(
    [
      group([group(upperBodyParts, { at: [0, -HIP[1], 0] })], {
        at: [0, HIP[1] + stance.lift, 0],
        turn: stance.bodyTurn,
      }),
      ...legs.map((each) => applyPlacement(each, { at: [0, stance.lift, 0] })),
      ...(traits.extraObjects ?? []),
    ],
    where,
  );
}

/**
 * Moves the eyes up to the frog's ears. These values replace the usual ones, but the caller's face
 * still comes after them.
 */
const FROG_FACE: Face = { eyesCentre: [0, 0.82], eyeGap: 1.5, mouthDistance: 2.5, cheeks: false };

/**
 * Draws only the head of a character: for stickers, and for figures of which only the head is visible. Its
 * radius is about one unit.
 */
export function headOf(traits: FigureTraits, colour: Colour = traits.colour ?? skin('#ffcfa8')): Group {
  const cssColour = typeof colour === 'string' ? colour : colour.colour;
  // A frog's eyes are on its ears, and a masked face looks out of the mask. So both must exist before the
  // face is drawn on them.
  const hasFrogEars = traits.ears === 'frog';
  const isMasked = traits.wears === 'mask';
  // Everything in this group counts as ground for the face. Hair, hats and other ears stay
  // outside, so they don't affect where the features are placed.
  const skull = group([
    bareHead(traits.head ?? 'round', colour),
    traits.snout ? snout(traits.snout, traits.snoutColour ?? lighter(cssColour, 0.45)) : undefined,
    hasFrogEars ? ears('frog', colour) : undefined,
    isMasked ? faceAccessory('mask', traits.wearsColour ?? '#2b2440') : undefined,
  ]);
  // The listed hats leave the hair visible at its full size. With another hat, the hair shrinks to
  // 0.97 so that it stays below the hat's surface.
  const isHairUnderHat =
    traits.hat && !['halo', 'crown', 'flower', 'bow', 'leaf', 'space', 'party'].includes(traits.hat);
  return group(
    [
      skull,
      face(skull, { eyesCentre: [0, 0.02], size: 0.95, ...(hasFrogEars ? FROG_FACE : {}), ...traits.face }),
      traits.ears && !hasFrogEars ? ears(traits.ears, colour, traits.innerEarColour) : undefined,
      traits.hair
        ? applyPlacement(hair(traits.hair, traits.hairColour ?? '#6b3b2a'), {
            size: isHairUnderHat ? 0.97 : 1,
          })
        : undefined,
      traits.hat ? hat(traits.hat, traits.hatColour ?? '#ff4d6d', traits.hatTrim) : undefined,
      traits.wears && !isMasked
        ? // The eyes of a goose stand above its bill: goggles leave them room.
          applyPlacement(faceAccessory(traits.wears, traits.wearsColour ?? '#ff4d6d'), {
            at: [0, traits.snout === 'bill' && traits.wears === 'goggles' ? 0.2 : 0, 0],
          })
        : undefined,
    ],
    { size: traits.headSize ?? 1 },
  );
}

/**
 * Returns the torso with optional hips and belly, or an empty list for `none`. The undefined parts
 * are filtered out, because the caller spreads the result into its own list.
 */
function createBody(
  shape: BodyShape,
  topColour: Colour,
  bellyColour?: Colour,
  legColour?: Colour,
): Object3D[] {
  if (shape === 'none') return [];
  const [torso, width] = createTorso(shape, topColour);
  // Coloured hips join the legs to the torso like trousers. The round body has none: its ball
  // already reaches down to 0.2.
  const hips =
    legColour && shape !== 'round'
      ? ball(legColour, [0.56 * width, 0.36, 0.47 * width], { at: [0, 0.58, 0] })
      : undefined;
  // The badge is laid on the torso's surface, so the torso must exist first.
  const tummy = bellyColour ? badge(torso, bellyColour, [0, 0.84], 0.4 * width, 0.42) : undefined;
  return [torso, hips, tummy].filter((part) => part !== undefined);
}

/**
 * The second value is the width for hips and belly. It is separate from the width factor in
 * `figure`: a pear has 1.08 here and 1 there.
 */
function createTorso(shape: Exclude<BodyShape, 'none'>, topColour: Colour): [Object3D, number] {
  switch (shape) {
    case 'pear':
      return [
        lathe(topColour, [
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
        lathe(topColour, [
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
      return [ball(topColour, [0.8, 0.72, 0.72], { at: [0, 0.92, 0] }), 1.35];
    case 'barrel':
      return [
        lathe(topColour, [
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
      return [box(topColour, 1.12, 1.1, 0.85, { at: [0, 0.93, 0], edgeRadius: 0.22 }), 1];
  }
}

function createArm(
  shoulder: Point,
  hand: Point,
  direction: number,
  traits: FigureTraits,
  topColour: Colour,
  colour: Colour,
): Group {
  // The elbow lies outwards, below and slightly behind the middle of the arm. For a shoulder at
  // [0.46, 1.32, 0] and a hand at [1, 0.8, 0.2], it is at [0.89, 0.94, 0.05].
  const elbow = getJoint(shoulder, hand, [direction * 0.16, -0.12, -0.05]);
  const sleeves = traits.sleeves ?? 'short';
  const sleeveColour = sleeves === 'none' ? colour : topColour;
  const sleeveEnd = sleeves === 'short' ? elbow : hand;
  // The bare arm is drawn in full even below a sleeve. The sleeve is 0.04 thicker at both ends and
  // so covers it.
  return group([
    tube(colour, [shoulder, elbow, hand], [0.17, 0.155]),
    sleeves === 'none'
      ? undefined
      : tube(
          sleeveColour,
          [shoulder, getSleeveBend(shoulder, sleeveEnd, 0.5, elbow, sleeves), sleeveEnd],
          [0.21, 0.195],
        ),
    ball(traits.gloveColour ?? colour, 0.22, { at: hand }),
  ]);
}

function getSleeveBend(
  shoulder: Point,
  sleeveEnd: Point,
  share: number,
  elbow: Point,
  sleeves: string,
): Point {
  // A long sleeve must bend at the same elbow as the arm, or the skin would show through. A short
  // one ends at the elbow, so a point on the straight line to it is enough.
  if (sleeves === 'long') return elbow;
  return [
    shoulder[0] + (sleeveEnd[0] - shoulder[0]) * share,
    shoulder[1] + (sleeveEnd[1] - shoulder[1]) * share,
    shoulder[2] + (sleeveEnd[2] - shoulder[2]) * share,
  ];
}

function createLeg(hip: Point, foot: Point, traits: FigureTraits, colour: Colour): Group {
  const legColour = traits.legColour ?? colour;
  const cssColour = typeof legColour === 'string' ? legColour : legColour.colour;
  const ankle: Point = [foot[0], foot[1] + 0.12, foot[2]];
  // Tips the shoe as the foot swings: 0.4 in front of the hip gives -18 degrees, which raises the
  // toe, and a foot behind lowers it. The limits of -50 and 60 keep long steps from turning the
  // shoe too far.
  const tilt = Math.max(-50, Math.min(60, (foot[2] - hip[2]) * -45));
  // The leg ends at the ankle, 0.12 above the foot's position, inside the shoe. Without a shoe
  // colour, the shoe is a darker shade of the leg colour, or the figure's own colour if there is
  // no leg colour either.
  return group([
    tube(legColour, [hip, getJoint(hip, ankle, [0, 0, 0.08]), ankle], [0.23, 0.19]),
    ball(traits.shoeColour ?? (traits.legColour ? darker(cssColour, 0.5) : colour), [0.23, 0.16, 0.32], {
      at: [foot[0], foot[1] + 0.13, foot[2] + 0.1],
      turn: [tilt, 0, 0],
    }),
  ]);
}

/**
 * The offset bends the limb away from the straight line. With an offset of zero the joint is the
 * exact middle.
 */
const getJoint = (start: Point, end: Point, offset: Point): Point => [
  (start[0] + end[0]) / 2 + offset[0],
  (start[1] + end[1]) / 2 + offset[1],
  (start[2] + end[2]) / 2 + offset[2],
];
