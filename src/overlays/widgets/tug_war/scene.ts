import {
  type ParticleField,
  burstPresets,
  find,
  createFrameLoop,
  createGoldStarBurst,
  mixHex,
  replay,
  sfx,
} from '../../kit/kit.ts';
import type { Spot } from './figures.ts';
import {
  MOST_LEAN,
  type TugMotion,
  heave,
  knockOver,
  leanBy,
  letGo,
  newMotion,
  standUp,
  stepTug,
} from './motion.ts';
import { type Puller, type TeamLook, overhang, puller, spotOf } from './puller.ts';

const DUST = ['#e9d8b8', '#cdb48c', '#f6ead2', '#b89c74'] as const;
const SETTLE_MS = 2500;

/** What the scene must know of the round: how it stands, from 1, all the way to the first team, to -1 */
export interface Standing {
  phase: 'idle' | 'live' | 'over';
  standing: number;
  isDraw: boolean;
}

const px = (value: number): string => `${value.toFixed(1)}px`;

/** The figures, their rope and the ground: everything that moves. It follows the round, and never feeds back into it. */
export const tugScene = (
  teams: readonly [TeamLook, TeamLook],
  field: ParticleField,
  round: () => Standing,
) => {
  const root = find('.tug');
  const rope = find<HTMLElement>('.rope');
  const strokes = rope.querySelectorAll('path');
  const braid = find<HTMLElement>('#braid');
  const flag = find<HTMLElement>('.flag');
  const flagShadow = find('.flag-shadow');
  const dizzy = find('.stars');
  const sunburst = find('.wk-sunburst');
  const stars = createGoldStarBurst(field);
  const motion: TugMotion = newMotion();
  const pullers = [puller(teams[0], 'a'), puller(teams[1], 'b')] as const;
  rope.after(...pullers.map(({ element }) => element));
  const sizes = { width: 0, height: 0, top: 0, travel: 0, ground: 0, mat: 0, rope: 0 };

  const lay = (): void => {
    const width = window.innerWidth;
    const height = Math.max(60, Math.min(window.innerHeight, width / 1.75));
    const edge = Math.max(4, 0.02 * width);
    const tall = 0.5 * height;
    const [a, b] = pullers;
    for (const { size, art } of pullers) Object.assign(size, { width: tall * art.aspect, height: tall });
    const travel = Math.max(
      8,
      Math.min(0.12 * width, 0.8 * tall, 0.28 * (width - 2 * edge - a.size.width - b.size.width)),
    );
    const ground = 0.9 * height;
    Object.assign(sizes, {
      width,
      height,
      top: (window.innerHeight - height) / 2,
      travel,
      ground,
      mat: ground - 0.035 * height,
      rope: Math.max(3, 0.034 * height),
    });
    // All the way out and leaning back, a figure is still whole.
    a.size.left = Math.max(edge, overhang(a, -MOST_LEAN)) + travel;
    b.size.left = width - Math.max(edge, overhang(b, MOST_LEAN)) - travel - b.size.width;
    for (const one of pullers) {
      one.size.top = ground - one.art.feet * tall;
      one.lay();
    }
    for (const [name, value] of Object.entries({ w: width, h: height, edge, travel, rope: sizes.rope }))
      root.style.setProperty(`--${name}`, px(value));
    root.style.top = px(sizes.top);
    braid.setAttribute('patternTransform', `rotate(42) scale(${(sizes.rope / 10).toFixed(3)})`);
    draw();
  };

  const drawRope = (from: Spot, to: Spot): void => {
    const { height } = sizes;
    const { slack } = motion;
    const floor = sizes.mat + 0.4 * sizes.rope;
    const [a, b] = [from, to].map(([x, y]): Spot => [x, y + (floor - y) * slack]) as [Spot, Spot];
    const sag = 0.012 * height + motion.twang * Math.sin(34 * motion.twangTime) * 0.035 * height;
    const low = 1.33 * sag * (1 - slack);
    const across = [b[0] - a[0], b[1] - a[1]] as const;
    const bend = (share: number, by: number): Spot => [
      a[0] + share * across[0],
      a[1] + share * across[1] + low + by * height * slack,
    ];
    const c = bend(0.33, -0.03);
    const d = bend(0.67, 0.02);
    const length = Math.max(1, Math.hypot(...across));
    const tail = (0.28 * Math.min(pullers[0].size.width, pullers[1].size.width)) / length;
    const path = [
      `M${[a[0] - tail * across[0], a[1] - tail * across[1]].map((at) => at.toFixed(1)).join(' ')}`,
      `L${[...a].map((at) => at.toFixed(1)).join(' ')}`,
      `C${[...c, ...d, ...b].map((at) => at.toFixed(1)).join(' ')}`,
      `L${[b[0] + tail * across[0], b[1] + tail * across[1]].map((at) => at.toFixed(1)).join(' ')}`,
    ].join('');
    for (const stroke of strokes) stroke.setAttribute('d', path);

    const x = 0.125 * (a[0] + b[0]) + 0.375 * (c[0] + d[0]);
    const y = 0.125 * (a[1] + b[1]) + 0.375 * (c[1] + d[1]);
    const turn = motion.flag.at + 78 * slack;
    flag.style.transform = `translate(${px(x - 0.06 * height)}, ${px(y - 0.012 * height)}) rotate(${turn.toFixed(1)}deg)`;
    flagShadow.style.transform = `translate(${px(x - 0.045 * height)}, ${px(sizes.mat + 0.022 * height)})`;
  };

  const draw = (): void => {
    const { height } = sizes;
    const fists = pullers.map((one, i) => {
      const moves = motion.pullers[i === 0 ? 0 : 1];
      one.draw(moves, motion.rig.at, sizes.width);
      if (moves.fallsTo !== 0) {
        const [x, y] = spotOf(one, moves, one.art.head);
        dizzy.style.transform = `translate(${px(x - 0.11 * height)}, ${px(y - 0.09 * height)})`;
      }
      return spotOf(one, moves, one.art.fist);
    }) as [Spot, Spot];
    drawRope(...fists);
  };

  /** Where an effect begins: a share of the figure from its left and its top, in the whole frame */
  const onFrame = ({ size, art, place }: Puller, x: number, y: number) =>
    [place.x + (art.body + x) * size.width, sizes.top + place.y + y * size.height] as const;

  const dust = (one: Puller, amount: number): void => {
    const { height } = sizes;
    for (const side of [-1, 1]) {
      field.burst(...onFrame(one, side * 0.28, one.art.feet), {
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

  const thud = (side: 0 | 1): void => {
    const one = pullers[side];
    const { height } = sizes;
    const [x] = onFrame(one, 0.5 - one.art.body + (side === 0 ? 0.3 : -0.3), 0);
    field.burst(x, sizes.top + sizes.ground - 0.01 * height, {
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
    dizzy.classList.add('on');
    sfx('pack:thud', { vol: 0.35, rate: 0.95 });
  };

  const loop = createFrameLoop(
    (seconds) => {
      const { phase, standing, isDraw } = round();
      const moves = stepTug(
        motion,
        {
          sizes,
          standing: phase === 'idle' ? 0 : phase === 'over' && isDraw ? undefined : standing,
          isOver: phase === 'over',
        },
        seconds,
        thud,
      );
      draw();
      return moves;
    },
    { maxStepSeconds: 0.033, firstStepSeconds: 0.016 },
  );

  const lean = (): void => {
    const { phase, standing } = round();
    if (phase !== 'over') leanBy(motion, phase === 'idle' ? 0 : standing);
    root.classList.toggle('live', phase === 'live');
    loop.wake();
  };

  let settling = 0;

  return {
    lay,
    /** The round stands otherwise: they lean and slide to where it has them */
    lean,
    isMoving: loop.isRunning,
    /** In window px: above a figure's head */
    over: (side: 0 | 1) => onFrame(pullers[side], 0, 0.08),
    heave(side: 0 | 1, strength: number) {
      heave(motion, side, strength, sizes);
      dust(pullers[side], 0.4 + strength);
      dust(pullers[side === 0 ? 1 : 0], 0.3 + 0.8 * strength);
      lean();
    },
    /** What came during a result opens the round with a jerk */
    kick(side: 0 | 1) {
      motion.rig.speed += (side === 0 ? -2 : 2) * sizes.travel;
      lean();
    },
    /** Is there at once, as on a sample */
    place() {
      lean();
      motion.rig.at = -round().standing * sizes.travel;
      for (const one of motion.pullers) one.lean.at = one.leansTo;
    },
    /** Nobody has won */
    letGo() {
      letGo(motion);
      lean();
    },
    win(side: 0 | 1, isNew = true) {
      const other = side === 0 ? 1 : 0;
      const winner = pullers[side];
      const { width, height } = sizes;
      letGo(motion);
      knockOver(motion.pullers[other], other, pullers[other].size.width);
      winner.cheer('won');
      clearTimeout(settling);
      settling = window.setTimeout(() => winner.cheer('settled'), SETTLE_MS);

      // Towards the middle, where the whole jump is seen
      const half = 0.56 * 1.02 * winner.size.height * winner.art.winAspect;
      const middle = winner.size.left - round().standing * sizes.travel + winner.art.body * winner.size.width;
      const margin = Math.max(6, 0.015 * width);
      motion.pullers[side].goesAside =
        Math.max(0, margin + half - middle) + Math.min(0, width - margin - half - middle);
      if (!isNew) {
        lean();
        return;
      }

      const { color } = teams[side];
      const [x, y] = onFrame(winner, 0, 0.3);
      sunburst.style.setProperty('--c', color);
      sunburst.style.left = px(x - 0.65 * height);
      sunburst.style.top = px(winner.place.y + 0.5 * winner.size.height - 0.65 * height);
      replay(sunburst, 'on');
      field.burst(x, y, {
        ...burstPresets.confetti,
        count: 90,
        spread: 2 * Math.PI,
        speed: [0.9 * height, 2.1 * height],
        gravity: 1.9 * height,
        life: [1400, 2300],
        size: [0.025 * height, 0.045 * height],
        colors: [color, color, '#ffffff', '#ffd36b', mixHex(color, '#ffffff', 0.4)],
      });
      stars(x, y, {
        count: 14,
        speed: [0.8 * height, 1.6 * height],
        gravity: 1.2 * height,
        size: [0.06 * height, 0.1 * height],
        life: [800, 1300],
      });
      dust(pullers[other], 1.4);
      lean();
    },
    /** Both stand at the rope again */
    reset() {
      clearTimeout(settling);
      standUp(motion);
      for (const one of pullers) one.cheer('');
      sunburst.classList.remove('on');
      dizzy.classList.remove('on');
      lean();
    },
  };
};
