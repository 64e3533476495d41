import { MORPHS, type Morph } from '../../src/overlays/widgets/puddle_cam/presenterMoves.ts';
import { clamp, mix, step } from './curves.ts';
import { featured } from './features.ts';
import type { Field, Human, Place, Points } from './human.ts';
import { MOVES } from './moves.ts';
import { fastAt, muscleMove, restingMouth } from './muscles.ts';
import type { Person } from './people.ts';

export { bell, clamp, mix, step } from './curves.ts';

export type Weights = Readonly<Record<string, number>>;
/** `*` stands for either side. */
export const bothSides = (targets: Weights): [string, number][] =>
  Object.entries(targets).flatMap(([name, weight]): [string, number][] => {
    if (!name.includes('*')) return [[name, weight]];
    const sides = name.startsWith('expression') ? ['left', 'right'] : ['l', 'r'];
    return sides.map((side) => [name.replace('*', side), weight]);
  });

/** Points of the skin itself; what follows helps clothes and eyes along */
export const SKIN = 13380;

/** On the free model itself */
export const isEar = (x: number, y: number, z: number) =>
  Math.abs(x) > 0.68 && y > 6.6 && y < 7.6 && z < 0.75;

/** Of the race's own units; a name with a folder is a target for everybody. */
export const unitOf = (race: string, name: string) =>
  name.includes('/') ? name : `expression/units/${race}/${name}`;
export const unitsOf = (race: string, units: Weights) =>
  bothSides(Object.fromEntries(Object.entries(units).map(([name, weight]) => [unitOf(race, name), weight])));

/** Radians from the free model's arms to straight ones */
const HANG = 0.8;
/** Turns the points of one arm about its shoulder, until it hangs. */
function lowerArm(human: Human, body: Points, side: 'L' | 'R') {
  const arm = human.share(`arm.${side}`);
  const [jx, jy] = human.joint(`upperarm01.${side}`, body);
  for (let i = 0; i < human.count; i++) {
    if (!arm[i]) continue;
    const [x, y, angle] = [body[3 * i] - jx, body[3 * i + 1] - jy, HANG * (side === 'L' ? -arm[i] : arm[i])];
    body[3 * i] = jx + x * Math.cos(angle) - y * Math.sin(angle);
    body[3 * i + 1] = jy + x * Math.sin(angle) + y * Math.cos(angle);
  }
}

/** Nears `most` without ever reaching it: `soft` is how far below it that begins. */
const below = (most: number, soft: number, value: number) =>
  value < most - soft ? value : most - soft * Math.exp((most - soft - value) / soft);

/** They slope from the neck to the bones' ends, from where arms hang straight: turned arms alone would be balls. */
function squareShoulders(human: Human, body: Points) {
  const [LIFT, HIGH, SLOPE, WIDE, SOFT] = [0.4, 0.42, 0.38, 0.27, 0.3];
  const [jx, jy] = human.joint('upperarm01.L', body);
  for (let i = 0; i < human.count; i++) {
    const x = Math.abs(body[3 * i]);
    if (x < 0.5 || human.points[3 * i + 1] > 6.3) continue;
    const high = body[3 * i + 1] + LIFT * step(0.5, jx, x);
    const side = below(jx + WIDE, SOFT, x);
    body[3 * i] = Math.sign(body[3 * i]) * side;
    body[3 * i + 1] = below(jy + HIGH - SLOPE * (side - jx), 1e-3 + SOFT * step(0.5, 1, x), high);
  }
}

/** Between chin and collar bones: 0 in the head, 1 in the body */
const belowHead = (y: number, z: number) => step(6.5, 5.65, y + 0.55 * (z - 0.3));
/** A body that is smaller than its head asks for, and nearer to it */
function drawIn(human: Human, body: Points, { small, near }: NonNullable<Person['build']>) {
  const top = human.joint('neck02', body);
  for (let i = 0; i < human.count; i++) {
    const share = belowHead(human.points[3 * i + 1], human.points[3 * i + 2]);
    for (let k = 0; k < 3; k++)
      body[3 * i + k] += share * (small * (top[k] - body[3 * i + k]) + (k === 1 ? near : 0));
  }
}

/** Of something that moves with the head alone, or in part with the jaw */
export const headOnly = (count: number, ofJaw = 0): Field =>
  Float64Array.from({ length: 4 * count }, (_, i) => [0, 0, 1 - ofJaw, ofJaw][i % 4]);

export interface Body {
  points: Points;
  joints: Record<'neck01' | 'neck02' | 'head' | 'jaw' | 'clavicle.L' | 'eye.L' | 'eye.R', Place>;
  /** Of root, neck, head and jaw in each point */
  shares: Float64Array;
  moves: Record<Morph, Points>;
  hinge: Place;
  /** Their hair is cropped at the sides. */
  isCropped: boolean;
}

export function buildBody(human: Human, person: Person): Body {
  const { race } = person;
  const base = human.points;
  const points = human.move(base.slice(), bothSides(person.shape));
  human.move(points, unitsOf(race, person.rest));
  for (let i = 0; i < SKIN; i++)
    featured(person.features ?? {}, base[3 * i], base[3 * i + 1], base[3 * i + 2]).forEach(
      (by, k) => (points[3 * i + k] += by),
    );
  lowerArm(human, points, 'L');
  lowerArm(human, points, 'R');
  squareShoulders(human, points);
  if (person.build) drawIn(human, points, person.build);

  // Under hair, ears lie within the head, or they would show through.
  const [side, stand] = person.hair.isOverEars ? [0.58, 0.1] : [0.69, 0.75];
  for (let i = 0; i < SKIN; i++) {
    const [x, high] = [points[3 * i], base[3 * i + 1]];
    // Lobes grow narrow towards the jaw.
    if (isEar(base[3 * i], high, base[3 * i + 2]))
      points[3 * i] = Math.sign(x) * mix(side, Math.abs(x), stand * mix(0.2, 1, step(6.84, 7.05, high)));
  }

  const joint = (name: string) => human.joint(name, points);
  const joints = {
    neck01: joint('neck01'),
    neck02: joint('neck02'),
    head: joint('head'),
    jaw: joint('jaw'),
    'clavicle.L': joint('clavicle.L'),
    'eye.L': joint('eye.L'),
    'eye.R': joint('eye.R'),
  };

  const hinge: Place = [0, joints.jaw[1] + 0.02, joints.jaw[2] - 1.35];
  const jaw = jawShare(human, points, hinge, race);
  for (let i = 0; i < SKIN; i++)
    restingMouth(spotAt(base, jaw, i), person).forEach((by, k) => (points[3 * i + k] += by));
  const [head, neck, neckLow] = ['head', 'neck', 'neckLow'].map((name) => human.share(name));
  const shares = new Float64Array(human.count * 4);
  for (let i = 0; i < human.count; i++) {
    const ofNeck = neck[i] + 0.5 * neckLow[i];
    shares.set([Math.max(0, 1 - ofNeck - head[i]), ofNeck, head[i] * (1 - jaw[i]), head[i] * jaw[i]], 4 * i);
  }
  return {
    points,
    joints,
    hinge,
    shares,
    isCropped: Boolean(person.hair.fade),
    moves: buildMoves(human, person, jaw),
  };
}

/** An open mouth turns each point about the hinge: by how much, compared with the chin. */
function jawShare(human: Human, points: Points, hinge: Place, race: string): Field {
  const open = human.move(new Float64Array(points.length), [[unitOf(race, 'mouth-open'), 1]]);
  const turns = new Float64Array(human.count);
  let most = 0;
  for (let i = 0; i < human.count; i++) {
    const [y, z] = [points[3 * i + 1] - hinge[1], points[3 * i + 2] - hinge[2]];
    turns[i] = (open[3 * i + 2] * y - open[3 * i + 1] * z) / Math.max(0.12, y * y + z * z);
    if (i < SKIN && human.points[3 * i + 1] < 6.35 && human.points[3 * i + 2] > 1.2)
      most = Math.max(most, turns[i]);
  }
  // The lips part like a lens: at its corners the mouth stays shut.
  return turns.map((turn, i) => {
    const fast = i < SKIN ? fastAt(human.points[3 * i], human.points[3 * i + 1], human.points[3 * i + 2]) : 0;
    return mix(clamp(turn / (0.9 * most)), 0.42, fast);
  });
}

const spotAt = (base: Points, jaw: Field, i: number) => ({
  x: base[3 * i],
  y: base[3 * i + 1],
  z: base[3 * i + 2],
  // At the corners, the upper lip follows the jaw nearly as far as the lower one.
  low: step(0.4, 0.5, jaw[i]),
});

function buildMoves(human: Human, { race, accent }: Person, jaw: Field): Record<Morph, Points> {
  const base = human.points;
  return Object.fromEntries(
    MORPHS.map((name): [Morph, Points] => {
      const sum = new Float64Array(base.length);
      human.move(sum, unitsOf(race, MOVES[name]));
      for (let i = 0; i < SKIN; i++)
        muscleMove(name, spotAt(base, jaw, i), accent).forEach((by, k) => (sum[3 * i + k] += by));
      return [name, sum];
    }),
  ) as Record<Morph, Points>;
}
