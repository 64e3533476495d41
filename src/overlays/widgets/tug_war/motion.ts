/** What moves swings on springs: its place and its speed a second. */
interface Moving {
  at: number;
  speed: number;
}

export interface PullerMotion {
  /** How far it leans, degrees; 0 is as drawn */
  lean: Moving;
  leansTo: number;
  /** How far it has toppled over, degrees */
  fall: Moving;
  /** 0 while it stands */
  fallsTo: number;
  hasLanded: boolean;
  /** Above the ground, px; negative is up */
  hop: Moving;
  /** Aside of where the rope has it, px */
  aside: number;
  goesAside: number;
}

export interface TugSizes {
  /** px: how high the scene is, and how far the rope can go to either side */
  height: number;
  travel: number;
}

export interface TugMotion {
  /** Both figures and the rope between them, px from the middle */
  rig: Moving;
  pullers: readonly [PullerMotion, PullerMotion];
  /** 0 is taut, 1 lies on the ground */
  slack: number;
  /** The rope's trembling: how much, and since when, s */
  twang: number;
  twangTime: number;
  /** The swing of the flag on the rope, degrees */
  flag: Moving;
}

export interface TugState {
  sizes: TugSizes;
  /** The standing: 1 is all the way to the first team, -1 to the second. None after a draw: the rope stays where it is */
  standing: number | undefined;
  isOver: boolean;
}

const still = (): Moving => ({ at: 0, speed: 0 });
const standing = (): PullerMotion => ({
  lean: still(),
  leansTo: 0,
  fall: still(),
  fallsTo: 0,
  hasLanded: false,
  hop: still(),
  aside: 0,
  goesAside: 0,
});

export const newMotion = (): TugMotion => ({
  rig: still(),
  pullers: [standing(), standing()],
  slack: 0,
  twang: 0,
  twangTime: 0,
  flag: still(),
});

interface Spring {
  stiffness: number;
  damping: number;
  /** Slower and nearer than this, it rests */
  rest: readonly [speed: number, gap: number];
}
const RIG: Spring = { stiffness: 46, damping: 0.42, rest: [0.5, 0.3] };
const LEAN: Spring = { stiffness: 80, damping: 0.4, rest: [0.4, 0.08] };
const GET_UP: Spring = { stiffness: 55, damping: 0.9, rest: [2, 0.2] };
const FLAG: Spring = { stiffness: 60, damping: 0.3, rest: [0.3, 0.2] };

/** Answers whether it still moves. */
const swing = (moving: Moving, target: number, { stiffness, damping, rest }: Spring, dt: number): boolean => {
  moving.speed += (stiffness * (target - moving.at) - 2 * Math.sqrt(stiffness) * damping * moving.speed) * dt;
  moving.at += moving.speed * dt;
  if (Math.abs(moving.speed) > rest[0] || Math.abs(target - moving.at) > rest[1]) return true;
  moving.at = target;
  moving.speed = 0;
  return false;
};

const hop = ({ hop }: PullerMotion, height: number, dt: number): boolean => {
  if (hop.at >= 0 && hop.speed === 0) return false;
  hop.speed += 7.5 * height * dt;
  hop.at += hop.speed * dt;
  if (hop.at >= 0) Object.assign(hop, still());
  return true;
};

/** Over and onto the ground, with one bounce; back up when it has nowhere to fall any more. */
const topple = (puller: PullerMotion, dt: number, landed: () => void): boolean => {
  const { fall, fallsTo } = puller;
  if (fallsTo === 0) return (fall.at !== 0 || fall.speed !== 0) && swing(fall, 0, GET_UP, dt);
  const way = Math.sign(fallsTo);
  if (way * fall.at >= way * fallsTo && Math.abs(fall.speed) <= 1) return false;
  fall.speed += way * 1250 * dt;
  fall.at += fall.speed * dt;
  if (way * fall.at < way * fallsTo) return true;
  fall.at = fallsTo;
  if (Math.abs(fall.speed) <= 140) {
    fall.speed = 0;
    return true;
  }
  fall.speed *= -0.28;
  if (!puller.hasLanded) {
    puller.hasLanded = true;
    landed();
  }
  return true;
};

/** Where a thrown rope turns back: further out, the frame would cut a figure off. As a share of its travel */
const FURTHEST = 1.3;

/** One frame: answers whether anything still moves. `landed` says that this side has hit the ground. */
export const stepTug = (
  motion: TugMotion,
  { sizes, standing, isOver }: TugState,
  dt: number,
  landed: (side: 0 | 1) => void,
): boolean => {
  const { rig, pullers, flag } = motion;
  let moves = swing(rig, standing === undefined ? rig.at : -standing * sizes.travel, RIG, dt);
  const furthest = FURTHEST * sizes.travel;
  if (Math.abs(rig.at) > furthest) {
    rig.at = Math.sign(rig.at) * furthest;
    rig.speed *= -0.2;
  }
  for (const side of [0, 1] as const) {
    const puller = pullers[side];
    moves = swing(puller.lean, puller.leansTo, LEAN, dt) || moves;
    moves = hop(puller, sizes.height, dt) || moves;
    moves = topple(puller, dt, () => landed(side)) || moves;
    puller.aside += (puller.goesAside - puller.aside) * (1 - Math.exp(-6 * dt));
    moves ||= Math.abs(puller.goesAside - puller.aside) > 0.3;
  }

  if (motion.twang > 0.05) {
    motion.twangTime += dt;
    motion.twang *= Math.exp(-5 * dt);
    moves = true;
  } else motion.twang = 0;

  const slack = isOver ? 1 : 0;
  motion.slack += (slack - motion.slack) * (1 - Math.exp((isOver ? -5.5 : -7) * dt));
  if (Math.abs(slack - motion.slack) > 0.002) moves = true;
  else motion.slack = slack;

  // Against the way that the rope goes
  return swing(flag, Math.min(28, Math.max(-28, 0.06 * rig.speed)), FLAG, dt) || moves;
};

/** Degrees by which everybody leans back, and by which the leader does */
const LEAN_AT_REST = 4;
export const MOST_LEAN = 12;

/** The leader leans back further, and whoever trails is pulled upright. */
export const leanBy = ({ pullers: [a, b] }: TugMotion, standing: number): void => {
  const more = (MOST_LEAN - LEAN_AT_REST) * standing;
  a.leansTo = -LEAN_AT_REST - more;
  b.leansTo = LEAN_AT_REST - more;
};

/** A rush of gifts moves nothing faster than one large gift: the figures would fly out of the frame. */
const push = (moving: Moving, way: number, by: number, most: number): void => {
  const speed = way * moving.speed;
  moving.speed = way * Math.max(speed, Math.min(most, speed + by));
};

/** One gift: its side heaves, and the other is jerked off its feet. A strength of 1 is a gift that could win alone. */
export const heave = (
  motion: TugMotion,
  side: 0 | 1,
  strength: number,
  { height, travel }: TugSizes,
): void => {
  const way = side === 0 ? -1 : 1;
  const puller = motion.pullers[side];
  const other = motion.pullers[side === 0 ? 1 : 0];
  push(motion.rig, way, travel * (2.2 + 7 * strength), travel * 9.2);
  push(puller.lean, way, 70 + 260 * strength, 330);
  push(other.lean, way, 60 + 200 * strength, 260);
  other.hop.speed = Math.min(other.hop.speed, -height * (0.28 + 0.9 * strength));
  motion.twang = Math.min(1.4, motion.twang + 0.45 + strength);
  motion.twangTime = 0;
};

/** Both let go. */
export const letGo = ({ pullers }: TugMotion): void => {
  for (const puller of pullers) puller.leansTo = 0;
};

/** Degrees at which a figure has come down on its hands; further over, it would stand on them alone */
const ON_ALL_FOURS = 72;

/** The loser goes over towards the winner. */
export const knockOver = (loser: PullerMotion, side: 0 | 1, width: number): void => {
  const way = side === 0 ? 1 : -1;
  loser.fallsTo = way * ON_ALL_FOURS;
  loser.fall.speed = way * 70;
  loser.hasLanded = false;
  loser.goesAside = way * 0.12 * width;
};

export const standUp = ({ pullers }: TugMotion): void => {
  for (const puller of pullers) {
    puller.fallsTo = 0;
    puller.goesAside = 0;
  }
};
