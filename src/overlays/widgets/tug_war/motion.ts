/** A value that swings to its target like a spring, such as an angle. `speed` is its change per second. */
interface SpringValue {
  value: number;
  speed: number;
}

export interface PullerMotion {
  /** How far the figure leans, in degrees. 0 is its position in the picture. */
  lean: SpringValue;
  leanTarget: number;
  /** How far the figure has fallen over, in degrees. */
  fall: SpringValue;
  /** The angle at which a fallen figure lies; 0 for a figure that stands. */
  fallTarget: number;
  hasLanded: boolean;
  /** The height of a jump, in px; negative is up. */
  hop: SpringValue;
  /** How far the figure has moved away from its place at the rope, in px. */
  offsetX: number;
  offsetTarget: number;
}

export interface TugSizes {
  /** The height of the scene, and how far the rope has moved when a team has pulled it all the way. In px. */
  height: number;
  fullPullDistance: number;
}

export interface TugMotion {
  /** The position of the rope with both figures, in px from the center. */
  ropePosition: SpringValue;
  pullers: readonly [PullerMotion, PullerMotion];
  /** How loose the rope is: 0 is tight, 1 lies on the ground. */
  slack: number;
  /** How strongly the rope trembles, and for how many seconds it has trembled. */
  trembling: number;
  trembledSeconds: number;
  /** The angle of the flag on the rope, in degrees. */
  flagAngle: SpringValue;
}

export interface TugState {
  sizes: TugSizes;
  /**
   * Which team is ahead: 1 if the first team has pulled the rope all the way, -1 for the second. Undefined
   * after a draw: the rope then stays where it is.
   */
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
  ropePosition: createRestingValue(),
  pullers: [createPullerMotion(), createPullerMotion()],
  slack: 0,
  trembling: 0,
  trembledSeconds: 0,
  flagAngle: createRestingValue(),
});

interface Spring {
  stiffness: number;
  damping: number;
  /** If the speed and the distance to the target are below these limits, the value stops at its target. */
  restLimits: readonly [speed: number, gap: number];
}
const ROPE_SPRING: Spring = { stiffness: 46, damping: 0.42, restLimits: [0.5, 0.3] };
const LEAN_SPRING: Spring = { stiffness: 80, damping: 0.4, restLimits: [0.4, 0.08] };
const GET_UP_SPRING: Spring = { stiffness: 55, damping: 0.9, restLimits: [2, 0.2] };
const FLAG_SPRING: Spring = { stiffness: 60, damping: 0.3, restLimits: [0.3, 0.2] };

/**
 * Moves a value towards its target. `seconds`: the time since the last frame. Returns whether it is still
 * moving.
 */
const moveSpring = (
  spring: SpringValue,
  target: number,
  { stiffness, damping, restLimits }: Spring,
  seconds: number,
): boolean => {
  spring.speed +=
    (stiffness * (target - spring.value) - 2 * Math.sqrt(stiffness) * damping * spring.speed) * seconds;
  spring.value += spring.speed * seconds;
  if (Math.abs(spring.speed) > restLimits[0] || Math.abs(target - spring.value) > restLimits[1]) return true;
  spring.value = target;
  spring.speed = 0;
  return false;
};

const moveHop = ({ hop }: PullerMotion, height: number, seconds: number): boolean => {
  if (hop.value >= 0 && hop.speed === 0) return false;
  hop.speed += 7.5 * height * seconds;
  hop.value += hop.speed * seconds;
  if (hop.value >= 0) Object.assign(hop, createRestingValue());
  return true;
};

/**
 * Lets a figure fall until it lies on the ground, where it bounces. If `fallTarget` is 0, the figure gets up.
 */
const moveFall = (puller: PullerMotion, seconds: number, onLanded: () => void): boolean => {
  const { fall, fallTarget } = puller;
  if (fallTarget === 0)
    return (fall.value !== 0 || fall.speed !== 0) && moveSpring(fall, 0, GET_UP_SPRING, seconds);
  const direction = Math.sign(fallTarget);
  if (direction * fall.value >= direction * fallTarget && Math.abs(fall.speed) <= 1) return false;
  fall.speed += direction * 1250 * seconds;
  fall.value += fall.speed * seconds;
  if (direction * fall.value < direction * fallTarget) return true;
  fall.value = fallTarget;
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

/**
 * How far the rope may swing out, as a multiple of `fullPullDistance`. Further out, the frame would cut off a
 * figure.
 */
const MAX_SWING_FACTOR = 1.3;

/**
 * Calculates the next frame. Returns whether something is still moving. `onLanded` is called when a figure
 * hits the ground.
 */
export const updateMotion = (
  motion: TugMotion,
  { sizes, balance, isOver }: TugState,
  seconds: number,
  onLanded: (side: 0 | 1) => void,
): boolean => {
  const { ropePosition, pullers, flagAngle } = motion;
  let isMoving = moveSpring(
    ropePosition,
    balance === undefined ? ropePosition.value : -balance * sizes.fullPullDistance,
    ROPE_SPRING,
    seconds,
  );
  const maxDistance = MAX_SWING_FACTOR * sizes.fullPullDistance;
  if (Math.abs(ropePosition.value) > maxDistance) {
    ropePosition.value = Math.sign(ropePosition.value) * maxDistance;
    ropePosition.speed *= -0.2;
  }
  for (const side of [0, 1] as const) {
    const puller = pullers[side];
    isMoving = moveSpring(puller.lean, puller.leanTarget, LEAN_SPRING, seconds) || isMoving;
    isMoving = moveHop(puller, sizes.height, seconds) || isMoving;
    isMoving = moveFall(puller, seconds, () => onLanded(side)) || isMoving;
    puller.offsetX += (puller.offsetTarget - puller.offsetX) * (1 - Math.exp(-6 * seconds));
    isMoving ||= Math.abs(puller.offsetTarget - puller.offsetX) > 0.3;
  }

  if (motion.trembling > 0.05) {
    motion.trembledSeconds += seconds;
    motion.trembling *= Math.exp(-5 * seconds);
    isMoving = true;
  } else motion.trembling = 0;

  const targetSlack = isOver ? 1 : 0;
  motion.slack += (targetSlack - motion.slack) * (1 - Math.exp((isOver ? -5.5 : -7) * seconds));
  if (Math.abs(targetSlack - motion.slack) > 0.002) isMoving = true;
  else motion.slack = targetSlack;

  // The flag lags behind the rope, so it swings against the rope's direction.
  return (
    moveSpring(flagAngle, Math.min(28, Math.max(-28, 0.06 * ropePosition.speed)), FLAG_SPRING, seconds) ||
    isMoving
  );
};

/** How far the figures lean back, in degrees: in a tie, and for a team that is far ahead. */
const LEAN_AT_REST = 4;
export const MAX_LEAN = 12;

/** The leader leans back further, and the other figure is pulled upright. */
export const setLeanTargets = ({ pullers: [leftPuller, rightPuller] }: TugMotion, balance: number): void => {
  const extraLean = (MAX_LEAN - LEAN_AT_REST) * balance;
  leftPuller.leanTarget = -LEAN_AT_REST - extraLean;
  rightPuller.leanTarget = LEAN_AT_REST - extraLean;
};

/**
 * Adds speed, up to a limit. Without the limit, many gifts at once would throw the figures out of the frame.
 */
const pushSpring = (spring: SpringValue, direction: number, extraSpeed: number, maxSpeed: number): void => {
  const speed = direction * spring.speed;
  spring.speed = direction * Math.max(speed, Math.min(maxSpeed, speed + extraSpeed));
};

/**
 * Shows a gift: its team pulls the rope, and the opponent is lifted off the ground. With a strength of 1, the
 * gift alone could win the round.
 */
export const pullRope = (
  motion: TugMotion,
  side: 0 | 1,
  strength: number,
  { height, fullPullDistance }: TugSizes,
): void => {
  const direction = side === 0 ? -1 : 1;
  const puller = motion.pullers[side];
  const opponent = motion.pullers[side === 0 ? 1 : 0];
  pushSpring(motion.ropePosition, direction, fullPullDistance * (2.2 + 7 * strength), fullPullDistance * 9.2);
  pushSpring(puller.lean, direction, 70 + 260 * strength, 330);
  pushSpring(opponent.lean, direction, 60 + 200 * strength, 260);
  opponent.hop.speed = Math.min(opponent.hop.speed, -height * (0.28 + 0.9 * strength));
  motion.trembling = Math.min(1.4, motion.trembling + 0.45 + strength);
  motion.trembledSeconds = 0;
};

/** Both figures let go of the rope and stand upright. */
export const releaseRope = ({ pullers }: TugMotion): void => {
  for (const puller of pullers) puller.leanTarget = 0;
};

/** The angle of a figure that has fallen onto its hands and feet, in degrees. */
const FALLEN_DEGREES = 72;

/** Lets the loser fall towards the winner. */
export const knockOver = (loser: PullerMotion, loserSide: 0 | 1, figureWidth: number): void => {
  const direction = loserSide === 0 ? 1 : -1;
  loser.fallTarget = direction * FALLEN_DEGREES;
  loser.fall.speed = direction * 70;
  loser.hasLanded = false;
  loser.offsetTarget = direction * 0.12 * figureWidth;
};

export const standUp = ({ pullers }: TugMotion): void => {
  for (const puller of pullers) {
    puller.fallTarget = 0;
    puller.offsetTarget = 0;
  }
};
