/** What moves swings on springs: its place and its speed a second. */
interface SpringValue {
  value: number;
  speed: number;
}

export interface PullerMotion {
  /** How far it leans, degrees; 0 is as drawn */
  lean: SpringValue;
  leanTarget: number;
  /** How far it has toppled over, degrees */
  fall: SpringValue;
  /** 0 while it stands */
  fallTarget: number;
  hasLanded: boolean;
  /** Above the ground, px; negative is up */
  hop: SpringValue;
  /** Aside of where the rope has it, px */
  offsetX: number;
  offsetTarget: number;
}

export interface TugSizes {
  /** px: how high the scene is, and how far the rope can go to either side */
  height: number;
  travel: number;
}

export interface TugMotion {
  /** Both figures and the rope between them, px from the middle */
  rig: SpringValue;
  pullers: readonly [PullerMotion, PullerMotion];
  /** 0 is taut, 1 lies on the ground */
  slack: number;
  /** The rope's trembling: how much, and since when, s */
  twang: number;
  twangTime: number;
  /** The swing of the flag on the rope, degrees */
  flag: SpringValue;
}

export interface TugState {
  sizes: TugSizes;
  /** The standing: 1 is all the way to the first team, -1 to the second. None after a draw: the rope stays where it is */
  balance: number | undefined;
  isOver: boolean;
}

const createRestingValue = (): SpringValue => ({ value: 0, speed: 0 });
const createPullerMotion = (): PullerMotion => ({
  lean: createRestingValue(),
  leanTarget: 0,
  fall: createRestingValue(),
  fallTarget: 0,
  hasLanded: false,
  hop: createRestingValue(),
  offsetX: 0,
  offsetTarget: 0,
});

export const createTugMotion = (): TugMotion => ({
  rig: createRestingValue(),
  pullers: [createPullerMotion(), createPullerMotion()],
  slack: 0,
  twang: 0,
  twangTime: 0,
  flag: createRestingValue(),
});

interface Spring {
  stiffness: number;
  damping: number;
  /** Slower and nearer than this, it rests */
  restLimits: readonly [speed: number, gap: number];
}
const RIG: Spring = { stiffness: 46, damping: 0.42, restLimits: [0.5, 0.3] };
const LEAN: Spring = { stiffness: 80, damping: 0.4, restLimits: [0.4, 0.08] };
const GET_UP: Spring = { stiffness: 55, damping: 0.9, restLimits: [2, 0.2] };
const FLAG: Spring = { stiffness: 60, damping: 0.3, restLimits: [0.3, 0.2] };

/** Answers whether it still moves. */
const moveSpring = (spring: SpringValue, target: number, { stiffness, damping, restLimits }: Spring, dt: number): boolean => {
  spring.speed += (stiffness * (target - spring.value) - 2 * Math.sqrt(stiffness) * damping * spring.speed) * dt;
  spring.value += spring.speed * dt;
  if (Math.abs(spring.speed) > restLimits[0] || Math.abs(target - spring.value) > restLimits[1]) return true;
  spring.value = target;
  spring.speed = 0;
  return false;
};

const moveHop = ({ hop }: PullerMotion, height: number, dt: number): boolean => {
  if (hop.value >= 0 && hop.speed === 0) return false;
  hop.speed += 7.5 * height * dt;
  hop.value += hop.speed * dt;
  if (hop.value >= 0) Object.assign(hop, createRestingValue());
  return true;
};

/** Over and onto the ground, with one bounce; back up when it has nowhere to fall any more. */
const moveFall = (puller: PullerMotion, dt: number, onLanded: () => void): boolean => {
  const { fall, fallTarget: fallsTo } = puller;
  if (fallsTo === 0) return (fall.value !== 0 || fall.speed !== 0) && moveSpring(fall, 0, GET_UP, dt);
  const direction = Math.sign(fallsTo);
  if (direction * fall.value >= direction * fallsTo && Math.abs(fall.speed) <= 1) return false;
  fall.speed += direction * 1250 * dt;
  fall.value += fall.speed * dt;
  if (direction * fall.value < direction * fallsTo) return true;
  fall.value = fallsTo;
  if (Math.abs(fall.speed) <= 140) {
    fall.speed = 0;
    return true;
  }
  fall.speed *= -0.28;
  if (!puller.hasLanded) {
    puller.hasLanded = true;
    onLanded();
  }
  return true;
};

/** Where a thrown rope turns back: further out, the frame would cut a figure off. As a share of its travel */
const MAX_TRAVEL_SHARE = 1.3;

/** One frame: answers whether anything still moves. `landed` says that this side has hit the ground. */
export const updateMotion = (
  motion: TugMotion,
  { sizes, balance, isOver }: TugState,
  dt: number,
  onLanded: (side: 0 | 1) => void,
): boolean => {
  const { rig, pullers, flag } = motion;
  let isMoving = moveSpring(rig, balance === undefined ? rig.value : -balance * sizes.travel, RIG, dt);
  const maxDistance = MAX_TRAVEL_SHARE * sizes.travel;
  if (Math.abs(rig.value) > maxDistance) {
    rig.value = Math.sign(rig.value) * maxDistance;
    rig.speed *= -0.2;
  }
  for (const side of [0, 1] as const) {
    const puller = pullers[side];
    isMoving = moveSpring(puller.lean, puller.leanTarget, LEAN, dt) || isMoving;
    isMoving = moveHop(puller, sizes.height, dt) || isMoving;
    isMoving = moveFall(puller, dt, () => onLanded(side)) || isMoving;
    puller.offsetX += (puller.offsetTarget - puller.offsetX) * (1 - Math.exp(-6 * dt));
    isMoving ||= Math.abs(puller.offsetTarget - puller.offsetX) > 0.3;
  }

  if (motion.twang > 0.05) {
    motion.twangTime += dt;
    motion.twang *= Math.exp(-5 * dt);
    isMoving = true;
  } else motion.twang = 0;

  const targetSlack = isOver ? 1 : 0;
  motion.slack += (targetSlack - motion.slack) * (1 - Math.exp((isOver ? -5.5 : -7) * dt));
  if (Math.abs(targetSlack - motion.slack) > 0.002) isMoving = true;
  else motion.slack = targetSlack;

  // Against the way that the rope goes
  return moveSpring(flag, Math.min(28, Math.max(-28, 0.06 * rig.speed)), FLAG, dt) || isMoving;
};

/** Degrees by which everybody leans back, and by which the leader does */
const LEAN_AT_REST = 4;
export const MAX_LEAN = 12;

/** The leader leans back further, and whoever trails is pulled upright. */
export const setLeanTargets = ({ pullers: [a, b] }: TugMotion, balance: number): void => {
  const extraLean = (MAX_LEAN - LEAN_AT_REST) * balance;
  a.leanTarget = -LEAN_AT_REST - extraLean;
  b.leanTarget = LEAN_AT_REST - extraLean;
};

/** A rush of gifts moves nothing faster than one large gift: the figures would fly out of the frame. */
const pushSpring = (spring: SpringValue, direction: number, extraSpeed: number, maxSpeed: number): void => {
  const speed = direction * spring.speed;
  spring.speed = direction * Math.max(speed, Math.min(maxSpeed, speed + extraSpeed));
};

/** One gift: its side heaves, and the other is jerked off its feet. A strength of 1 is a gift that could win alone. */
export const pullRope = (
  motion: TugMotion,
  side: 0 | 1,
  strength: number,
  { height, travel }: TugSizes,
): void => {
  const direction = side === 0 ? -1 : 1;
  const puller = motion.pullers[side];
  const opponent = motion.pullers[side === 0 ? 1 : 0];
  pushSpring(motion.rig, direction, travel * (2.2 + 7 * strength), travel * 9.2);
  pushSpring(puller.lean, direction, 70 + 260 * strength, 330);
  pushSpring(opponent.lean, direction, 60 + 200 * strength, 260);
  opponent.hop.speed = Math.min(opponent.hop.speed, -height * (0.28 + 0.9 * strength));
  motion.twang = Math.min(1.4, motion.twang + 0.45 + strength);
  motion.twangTime = 0;
};

/** Both let go. */
export const releaseRope = ({ pullers }: TugMotion): void => {
  for (const puller of pullers) puller.leanTarget = 0;
};

/** Degrees at which a figure has come down on its hands; further over, it would stand on them alone */
const FALLEN_DEGREES = 72;

/** The loser goes over towards the winner. */
export const knockOver = (loser: PullerMotion, side: 0 | 1, width: number): void => {
  const direction = side === 0 ? 1 : -1;
  loser.fallTarget = direction * FALLEN_DEGREES;
  loser.fall.speed = direction * 70;
  loser.hasLanded = false;
  loser.offsetTarget = direction * 0.12 * width;
};

export const standUp = ({ pullers }: TugMotion): void => {
  for (const puller of pullers) {
    puller.fallTarget = 0;
    puller.offsetTarget = 0;
  }
};
