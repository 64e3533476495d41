/*
 * Turns the state of a round into moving figures, a rope and effects. layOut measures the window
 * and fills the shared `sizes`, which are all 0 until then, so it has to run before anything is
 * drawn. In each step, the loop reads the round, lets updateMotion change the shared `motion`, and
 * draws from it. The rope comes last, because it hangs between the fists of the figures. The
 * methods for pulls, results and resets change `motion` and call updateLean, which wakes the loop.
 */
import {
  type ParticleField,
  burstPresets,
  find,
  createAnimationLoop,
  createGoldStarBurst,
  mixHex,
  replay,
  sfx,
} from '../../kit/kit.ts';
import type { Point } from './figures.ts';
import {
  MAX_LEAN,
  type TugMotion,
  pullRope,
  knockOver,
  setLeanTargets,
  releaseRope,
  createTugMotion,
  standUp,
  updateMotion,
} from './motion.ts';
import {
  type Puller,
  type TeamLook,
  getWidthOutsideBox,
  createPuller,
  convertToScenePoint,
} from './puller.ts';

const DUST = ['#e9d8b8', '#cdb48c', '#f6ead2', '#b89c74'] as const;
const SETTLE_MS = 2500;

/**
 * The state of the round, as far as the scene shows it. `balance` is 1 if the first team has pulled the rope
 * all the way, and -1 for the second.
 */
export interface TugRound {
  phase: 'idle' | 'live' | 'over';
  balance: number;
  isDraw: boolean;
}

const px = (value: number): string => `${value.toFixed(1)}px`;

/** Draws everything that moves: the figures, the rope and the ground. The scene never changes the round. */
export const createTugScene = (
  teams: readonly [TeamLook, TeamLook],
  particleField: ParticleField,
  getRound: () => TugRound,
) => {
  const root = find('.tug');
  const rope = find<HTMLElement>('.rope');
  const strokes = rope.querySelectorAll('path');
  const braid = find<HTMLElement>('#braid');
  const flag = find<HTMLElement>('.flag');
  const flagShadow = find('.flag-shadow');
  const dizzyStars = find('.stars');
  const sunburst = find('.wk-sunburst');
  const throwStars = createGoldStarBurst(particleField);
  const motion: TugMotion = createTugMotion();
  const pullers = [createPuller(teams[0], 'a'), createPuller(teams[1], 'b')] as const;
  rope.after(...pullers.map(({ element }) => element));
  const sizes = { width: 0, height: 0, top: 0, fullPullDistance: 0, ground: 0, mat: 0, rope: 0 };

  const layOut = (): void => {
    const width = window.innerWidth;
    // In a tall window, the height follows the width: 1050 by 1200 px gives a height of 600, and
    // `top` becomes 300 to center the scene.
    const height = Math.max(60, Math.min(window.innerHeight, width / 1.75));
    const edge = Math.max(4, 0.02 * width);
    const figureHeight = 0.5 * height;
    const [a, b] = pullers;
    for (const { size, figure } of pullers)
      Object.assign(size, { width: figureHeight * figure.aspect, height: figureHeight });
    // The smallest of three limits wins, and the last one keeps space between the figures. With a
    // scene of 1000 by 500 px, edges of 20 and figures 200 wide, they are 120, 200 and 157, so the
    // rope moves 120 px. The 8 holds even if the figures leave no space.
    const fullPullDistance = Math.max(
      8,
      Math.min(0.12 * width, 0.8 * figureHeight, 0.28 * (width - 2 * edge - a.size.width - b.size.width)),
    );
    const ground = 0.9 * height;
    Object.assign(sizes, {
      width,
      height,
      top: (window.innerHeight - height) / 2,
      fullPullDistance,
      ground,
      mat: ground - 0.035 * height,
      rope: Math.max(3, 0.034 * height),
    });
    // Keep a figure inside the frame even if it leans back and the rope has moved all the way.
    a.size.left = Math.max(edge, getWidthOutsideBox(a, -MAX_LEAN)) + fullPullDistance;
    b.size.left = width - Math.max(edge, getWidthOutsideBox(b, MAX_LEAN)) - fullPullDistance - b.size.width;
    for (const puller of pullers) {
      puller.size.top = ground - puller.figure.feet * figureHeight;
      puller.applySize();
    }
    for (const [name, value] of Object.entries({
      w: width,
      h: height,
      edge,
      travel: fullPullDistance,
      rope: sizes.rope,
    }))
      root.style.setProperty(`--${name}`, px(value));
    root.style.top = px(sizes.top);
    braid.setAttribute('patternTransform', `rotate(42) scale(${(sizes.rope / 10).toFixed(3)})`);
    // layOut doesn't wake the loop, so a scene at rest would otherwise keep its old positions.
    draw();
  };

  const drawRope = (from: Point, to: Point): void => {
    const { height } = sizes;
    const { slack } = motion;
    const floor = sizes.mat + 0.4 * sizes.rope;
    // With a `slack` of 0, the ends of the rope are in the fists. With 1, they lie on the mat. In
    // between, they sink in proportion.
    const [a, b] = [from, to].map(([x, y]): Point => [x, y + (floor - y) * slack]) as [Point, Point];
    const sag = 0.012 * height + motion.trembling * Math.sin(34 * motion.trembledSeconds) * 0.035 * height;
    // In its middle, a cubic curve reaches only 3/4 of the way to its control points. The 1.33
    // makes up for this, so a tight rope really hangs by `sag`.
    const low = 1.33 * sag * (1 - slack);
    const across = [b[0] - a[0], b[1] - a[1]] as const;
    const getRopePoint = (lengthShare: number, extraSag: number): Point => [
      a[0] + lengthShare * across[0],
      a[1] + lengthShare * across[1] + low + extraSag * height * slack,
    ];
    const c = getRopePoint(0.33, -0.03);
    const d = getRopePoint(0.67, 0.02);
    const length = Math.max(1, Math.hypot(...across));
    // The ends stick out behind the fists by 28% of the narrower figure's width, as a share of the
    // rope's length: 56 px on 400 px are 0.14.
    const tail = (0.28 * Math.min(pullers[0].size.width, pullers[1].size.width)) / length;
    const path = [
      `M${[a[0] - tail * across[0], a[1] - tail * across[1]].map((at) => at.toFixed(1)).join(' ')}`,
      `L${[...a].map((at) => at.toFixed(1)).join(' ')}`,
      `C${[...c, ...d, ...b].map((at) => at.toFixed(1)).join(' ')}`,
      `L${[b[0] + tail * across[0], b[1] + tail * across[1]].map((at) => at.toFixed(1)).join(' ')}`,
    ].join('');
    for (const stroke of strokes) stroke.setAttribute('d', path);

    // The middle of the cubic curve: half-way, its four points weigh 1/8, 3/8, 3/8 and 1/8. This
    // keeps the flag on the rope while it sags or trembles.
    const x = 0.125 * (a[0] + b[0]) + 0.375 * (c[0] + d[0]);
    const y = 0.125 * (a[1] + b[1]) + 0.375 * (c[1] + d[1]);
    const flagAngle = motion.flagAngle.value + 78 * slack;
    flag.style.transform = `translate(${px(x - 0.06 * height)}, ${px(y - 0.012 * height)}) rotate(${flagAngle.toFixed(1)}deg)`;
    flagShadow.style.transform = `translate(${px(x - 0.045 * height)}, ${px(sizes.mat + 0.022 * height)})`;
  };

  const draw = (): void => {
    const { height } = sizes;
    const fists = pullers.map((puller, i) => {
      const pullerMotion = motion.pullers[i === 0 ? 0 : 1];
      puller.draw(pullerMotion, motion.ropePosition.value, sizes.width);
      // The stars follow the head as soon as the fall has begun, so they are in place when
      // showImpact adds their class.
      if (pullerMotion.fallTarget !== 0) {
        const [x, y] = convertToScenePoint(puller, pullerMotion, puller.figure.headTop);
        dizzyStars.style.transform = `translate(${px(x - 0.11 * height)}, ${px(y - 0.09 * height)})`;
      }
      return convertToScenePoint(puller, pullerMotion, puller.figure.fist);
    }) as [Point, Point];
    drawRope(...fists);
  };

  /**
   * Returns where an effect starts, in px of the window. `x` and `y` are shares of the figure's size: `x`
   * from the center of its body, `y` from its top.
   */
  const getFramePoint = ({ size, figure, position }: Puller, x: number, y: number) =>
    [position.x + (figure.body + x) * size.width, sizes.top + position.y + y * size.height] as const;

  const throwDust = (puller: Puller, amount: number): void => {
    const { height } = sizes;
    for (const side of [-1, 1]) {
      particleField.burst(...getFramePoint(puller, side * 0.28, puller.figure.feet), {
        ...burstPresets.dust,
        count: Math.ceil(Math.round(3 + 8 * amount) / 2),
        angle: side < 0 ? Math.PI : 0,
        spread: 0.9,
        speed: [0.12 * height, height * (0.35 + 0.5 * amount)],
        gravity: -0.25 * height,
        drag: 0.93,
        size: [0.025 * height, 0.06 * height],
        life: [450, 850],
        fade: 0.7,
        colors: DUST,
      });
    }
  };

  const showImpact = (side: 0 | 1): void => {
    const puller = pullers[side];
    const { height } = sizes;
    // `0.5 - body` cancels the body's center in getFramePoint, so the offset counts from the
    // middle of the box. The dust rises 80% across it for the first figure and 20% for the second,
    // on the side of the opponent.
    const [x] = getFramePoint(puller, 0.5 - puller.figure.body + (side === 0 ? 0.3 : -0.3), 0);
    particleField.burst(x, sizes.top + sizes.ground - 0.01 * height, {
      ...burstPresets.dust,
      count: 12,
      spread: 0.9 * Math.PI,
      speed: [0.2 * height, 0.7 * height],
      gravity: 0.6 * height,
      drag: 0.92,
      size: [0.03 * height, 0.07 * height],
      life: [500, 900],
      fade: 0.7,
      colors: DUST,
    });
    dizzyStars.classList.add('on');
    sfx('pack:thud', { vol: 0.35, rate: 0.95 });
  };

  const loop = createAnimationLoop(
    (seconds) => {
      const { phase, balance, isDraw } = getRound();
      // An idle round counts as balanced, whatever `balance` holds. After a draw, updateMotion
      // gets undefined instead of a number.
      const isMoving = updateMotion(
        motion,
        {
          sizes,
          balance: phase === 'idle' ? 0 : phase === 'over' && isDraw ? undefined : balance,
          isOver: phase === 'over',
        },
        seconds,
        showImpact,
      );
      draw();
      return isMoving;
    },
    { maxStepSeconds: 0.033, firstStepSeconds: 0.016 },
  );

  const updateLean = (): void => {
    const { phase, balance } = getRound();
    // Once the round is over, the lean targets stay as they are, so later calls of updateLean
    // don't overwrite them.
    if (phase !== 'over') setLeanTargets(motion, phase === 'idle' ? 0 : balance);
    root.classList.toggle('live', phase === 'live');
    loop.wake();
  };

  let settleTimer = 0;

  return {
    layOut,
    /** Lets the figures move to their new positions after the score has changed. */
    updateLean,
    isMoving: loop.isRunning,
    /** Returns the point above a figure's head, in px of the window. */
    getFigureTop: (side: 0 | 1) => getFramePoint(pullers[side], 0, 0.08),
    pullRope(side: 0 | 1, strength: number) {
      // This calls the imported function, not the method itself: a shorthand method adds no name
      // to its own scope.
      pullRope(motion, side, strength, sizes);
      throwDust(pullers[side], 0.4 + strength);
      throwDust(pullers[side === 0 ? 1 : 0], 0.3 + 0.8 * strength);
      updateLean();
    },
    /** Jerks the rope. Used when a round starts with gifts that arrived while the last result was shown. */
    jerkRope(side: 0 | 1) {
      // Negative is to the left, towards the first team. The jerk is added to the present speed,
      // so several of them sum up.
      motion.ropePosition.speed += (side === 0 ? -2 : 2) * sizes.fullPullDistance;
      updateLean();
    },
    /** Moves the figures to their positions without an animation. */
    moveInstantly() {
      // This has to come first: during a round, it sets the lean targets that the loop below
      // copies.
      updateLean();
      motion.ropePosition.value = -getRound().balance * sizes.fullPullDistance;
      for (const pullerMotion of motion.pullers) pullerMotion.lean.value = pullerMotion.leanTarget;
    },
    showDraw() {
      releaseRope(motion);
      updateLean();
    },
    showWin(side: 0 | 1, isAnimated = true) {
      const loser = side === 0 ? 1 : 0;
      const winner = pullers[side];
      const { width, height } = sizes;
      releaseRope(motion);
      knockOver(motion.pullers[loser], loser, pullers[loser].size.width);
      winner.setWinPose('won');
      // A timer from an earlier win would otherwise still fire and set 'settled' too soon.
      clearTimeout(settleTimer);
      settleTimer = window.setTimeout(() => winner.setWinPose('settled'), SETTLE_MS);

      // Move the winner towards the center, so that its whole jump is visible.
      const halfWidth = 0.56 * 1.02 * winner.size.height * winner.figure.winAspect;
      // Where the winner's body will be once the rope has reached its final place, not where it is
      // now. So the round must already hold the final balance when showWin is called.
      const centerX =
        winner.size.left -
        getRound().balance * sizes.fullPullDistance +
        winner.figure.body * winner.size.width;
      const margin = Math.max(6, 0.015 * width);
      // Zero if the jump fits already. With a width of 1000, a margin of 15 and a half width of
      // 150, a center at 100 gives 65, one at 900 gives -65, and one at 500 gives 0.
      motion.pullers[side].offsetTarget =
        Math.max(0, margin + halfWidth - centerX) + Math.min(0, width - margin - halfWidth - centerX);
      if (!isAnimated) {
        updateLean();
        return;
      }

      const { color } = teams[side];
      const [x, y] = getFramePoint(winner, 0, 0.3);
      sunburst.style.setProperty('--c', color);
      sunburst.style.left = px(x - 0.65 * height);
      // Measured within the scene, so this leaves out `sizes.top`, which getFramePoint adds for
      // the particles.
      sunburst.style.top = px(winner.position.y + 0.5 * winner.size.height - 0.65 * height);
      replay(sunburst, 'on');
      particleField.burst(x, y, {
        ...burstPresets.confetti,
        count: 90,
        spread: 2 * Math.PI,
        speed: [0.9 * height, 2.1 * height],
        gravity: 1.9 * height,
        life: [1400, 2300],
        size: [0.025 * height, 0.045 * height],
        colors: [color, color, '#ffffff', '#ffd36b', mixHex(color, '#ffffff', 0.4)],
      });
      throwStars(x, y, {
        count: 14,
        speed: [0.8 * height, 1.6 * height],
        gravity: 1.2 * height,
        size: [0.06 * height, 0.1 * height],
        life: [800, 1300],
      });
      throwDust(pullers[loser], 1.4);
      updateLean();
    },
    /** Puts both figures back at the rope. */
    reset() {
      // Otherwise the timer could set 'settled' after the poses have been cleared below.
      clearTimeout(settleTimer);
      standUp(motion);
      for (const puller of pullers) puller.setWinPose('');
      sunburst.classList.remove('on');
      dizzyStars.classList.remove('on');
      updateLean();
    },
  };
};
