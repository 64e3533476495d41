import { CatmullRomCurve3, type Group, type Object3D, Vector3 } from 'three';
import { createRandom } from '../studio/random.ts';
import { type Face, face } from '../studio/face.ts';
import { felt, glass, gloss, lighter, matte, mix, paint, type Paint } from '../studio/paint.ts';
import { ball, group, pill, type Point, tube, type Placement } from '../studio/solids.ts';

/** The colours of the mascot Puddle: the wave (light and dark), its foam and its headset. */
export const SEA_COLOUR = '#17bcd4';
const DEEP_SEA_COLOUR = '#0f8fc4';
const FOAM_COLOUR = '#ffffff';
export const MINT_COLOUR = '#5df2c6';

export interface PuddleMascotTraits {
  face?: Face;
  /**
   * The positions of the hands, in Puddle's own coordinates. Puddle stands at height 0, is 3.4 high and 2.3
   * wide.
   */
  leftHand?: Point;
  rightHand?: Point;
  holds?: Object3D;
  /** How far the wave on Puddle's head bends over. 1 is the usual pose. */
  waveBend?: number;
  hasHeadset?: boolean;
  /** Draws Puddle in felt, like a plush toy. */
  isPlush?: boolean;
  lean?: number;
  /** The height as a multiple of the usual one. The width changes with it. */
  stretch?: number;
  extraObjects?: readonly Object3D[];
}

/** The body as a row of circles from the ground to the tip of the wave. */
const BODY_CIRCLES: readonly (readonly [x: number, y: number, radius: number])[] = [
  [0, 0.24, 0.02],
  [0, 0.27, 0.74],
  [0, 0.46, 1.08],
  [0, 0.8, 1.24],
  [0, 1.2, 1.22],
  [-0.03, 1.6, 1.06],
  [-0.09, 1.98, 0.82],
  [-0.15, 2.38, 0.58],
  [-0.17, 2.82, 0.47],
  [0.03, 3.22, 0.43],
  [0.47, 3.42, 0.39],
  [0.92, 3.27, 0.32],
  [1.15, 2.9, 0.23],
  [1.09, 2.54, 0.13],
];

/** The mascot Puddle: a small wave with a face. */
export function puddleMascot(traits: PuddleMascotTraits = {}, where: Placement = {}): Group {
  const { waveBend = 1, stretch = 1, leftHand = [-1.5, 0.55, 0.35], rightHand = [1.5, 0.55, 0.35] } = traits;
  const bodyCircles = BODY_CIRCLES.map(([x, y, radius]): [Point, number] => {
    const bentX = y > 2.2 ? -0.17 + (x + 0.17) * waveBend : x;
    return [[bentX, y, 0], radius];
  });
  const getPaint = (colour: string) =>
    traits.isPlush
      ? felt(mix(colour, '#8ff2ff', 0.5))
      : paint(colour, { roughness: 0.28, lacquer: 0.9, fuzz: 0.5 });
  const bodyPaint = getPaint(SEA_COLOUR);
  const skin = group([
    tube(
      bodyPaint,
      bodyCircles.map(([at]) => at),
      bodyCircles.map(([, radius]) => radius),
      { size: [1, 1, 0.9] },
    ),
  ]);
  const body = group(
    [
      skin,
      face(skin, {
        eyesCentre: [0, 1.36],
        size: 1.2,
        eyeSize: 1.3,
        eyeGap: 1.05,
        cheeks: '#ff86a8',
        ...traits.face,
      }),
      ...foam(bodyCircles),
      ...(traits.isPlush ? [] : spray()),
      ...[leftHand, rightHand].flatMap((hand, i) =>
        arm(hand, i ? 1 : -1, getPaint(lighter(SEA_COLOUR, 0.12))),
      ),
      traits.hasHeadset === false ? undefined : headset(),
      traits.holds,
    ],
    { turn: [0, 0, traits.lean ?? 0], size: [1 / Math.sqrt(stretch), stretch, 1 / Math.sqrt(stretch)] },
  );
  const feet = [-0.5, 0.5].map((x) =>
    ball(mix(SEA_COLOUR, DEEP_SEA_COLOUR, 0.5), [0.36, 0.2, 0.46], { at: [x, 0.16, 0.42] }),
  );
  return group([body, ...feet, ...(traits.extraObjects ?? [])], where);
}

function arm(hand: Point, side: number, armPaint: Paint): Object3D[] {
  const shoulder: Point = [side * 1.02, 0.98, 0.1];
  const elbow: Point = [
    (shoulder[0] + hand[0]) / 2 + side * 0.08,
    (shoulder[1] + hand[1]) / 2 - 0.06,
    (shoulder[2] + hand[2]) / 2,
  ];
  const thumb: Point = [hand[0] - side * 0.2, hand[1] + 0.12, hand[2] + 0.1];
  return [tube(armPaint, [shoulder, elbow, hand], [0.2, 0.21, 0.27]), ball(armPaint, 0.12, { at: thumb })];
}

/** Bubbles of foam along the outside of the wave. The largest are where the wave bends over. */
function foam(bodyCircles: readonly (readonly [Point, number])[]): Object3D[] {
  const random = createRandom('foam');
  const crest = bodyCircles.slice(8);
  const line = new CatmullRomCurve3(
    crest.map(([at]) => new Vector3(...at)),
    false,
    'centripetal',
  );
  const bubbles: Object3D[] = [];
  for (let i = 0; i < 46; i++) {
    const share = 0.12 + ((i + 0.5) / 46) * 0.86;
    const at = line.getPoint(share);
    const direction = line.getTangent(share);
    const outwards = new Vector3(-direction.y, direction.x, 0);
    const crestPosition = share * (crest.length - 1);
    const [lowerRadius, upperRadius] = [
      crest[Math.floor(crestPosition)]?.[1] ?? 0.1,
      crest[Math.ceil(crestPosition)]?.[1] ?? 0.1,
    ];
    const radius = lowerRadius + (upperRadius - lowerRadius) * (crestPosition % 1);
    const angle = random(-1.05, 1.05);
    const bubbleRadius = random(0.1, 0.2) * (1.12 - 0.45 * Math.abs(share - 0.45)) * (share > 0.9 ? 0.8 : 1);
    at.addScaledVector(outwards, Math.cos(angle) * radius * 0.96);
    bubbles.push(
      ball(matte(FOAM_COLOUR), bubbleRadius, { at: [at.x, at.y, Math.sin(angle) * radius * 0.96] }),
    );
  }
  return bubbles;
}

/** Two drops that fly off the wave. */
const spray = () => [
  ball(glass('#bff4ff', 0.7), 0.09, { at: [1.46, 2.5, 0.1] }),
  ball(glass('#bff4ff', 0.7), 0.06, { at: [1.56, 2.86, 0] }),
];

function headset(): Group {
  const shell = paint('#f6f8fc');
  const cups = [-1, 1].flatMap((side) => [
    pill(shell, 0.32, 0.68, {
      at: [side * 1.13, 1.56, 0.02],
      turn: [0, 0, side * 14],
      size: [0.62, 1, 1.05],
    }),
    ball(gloss(MINT_COLOUR), [0.1, 0.18, 0.18], { at: [side * 1.32, 1.53, 0.04], turn: [0, 0, side * 14] }),
  ]);
  const band: Point[] = [
    [-1.08, 1.8, -0.1],
    [-0.98, 2.2, -0.4],
    [-0.6, 2.55, -0.62],
    [-0.1, 2.66, -0.7],
    [0.4, 2.55, -0.62],
    [0.88, 2.2, -0.4],
    [1.08, 1.8, -0.1],
  ];
  return group([
    ...cups,
    tube(shell, band, 0.1),
    tube(
      shell,
      [
        [1.16, 1.32, 0.2],
        [1.14, 1.0, 0.62],
        [0.72, 0.86, 1.06],
      ],
      0.055,
    ),
    ball(gloss(MINT_COLOUR), [0.16, 0.11, 0.11], { at: [0.64, 0.85, 1.1], turn: [0, 20, 8] }),
  ]);
}
