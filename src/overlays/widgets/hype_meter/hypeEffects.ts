import {
  type ParticleField,
  GOLD_COLORS,
  createRateLimit,
  compact,
  find,
  mixHex,
  popText,
  sfx,
  createAmountBatches,
  t,
  burstPresets,
} from '../../kit/kit.ts';
import type { MeterView } from './meterView.ts';

const STARS = ['#fff3c4', '#ffd36b', '#ffffff'] as const;
/** After LEVEL UP! the place is taken for so long, ms */
const TITLE_MS = 700;

const middleOf = (element: Element, down = 0.5) => {
  const { left, top, width, height } = element.getBoundingClientRect();
  return { x: left + width / 2, y: top + height * down };
};

/** What flies and is said as the meter moves. Lengths follow the mascot's height. */
export const hypeEffects = (
  field: ParticleField,
  view: MeterView,
  { accent, isVertical }: { accent: string; isVertical: boolean },
) => {
  const colors = ['#fff3c4', '#ffd36b', accent, accent];
  const pops = find('.pops');
  const band = find('.band');
  const mayWisp = createRateLimit(160);
  const mayPump = createRateLimit(140);
  let titleAt = -Infinity;

  const unit = (): number => view.mascot.offsetHeight;

  /** Where words appear: above the fuse, in the free strip beside the mascot */
  const spot = (size: number) => {
    const fuse = middleOf(view.fuse);
    const strip = band.getBoundingClientRect();
    if (isVertical) return { x: strip.left, y: fuse.y + 0.3 * size };
    const air = Math.min(0.62 * unit(), strip.width / 2);
    const x = Math.min(strip.right - air, Math.max(strip.left + air, fuse.x));
    return { x, y: strip.top + 0.3 * size };
  };

  const plus = createAmountBatches<'all'>(280, (_, amount) => {
    if (view.root.classList.contains('max') || performance.now() - titleAt < TITLE_MS) return;
    const size = Math.max(11, 0.13 * unit());
    popText(pops, `+${compact(amount)}`, {
      ...spot(size),
      size,
      rise: 0.16 * unit(),
      drift: (isVertical ? 0.12 : 0.05) * unit(),
      dur: 1000,
    });
  });

  const sparks = (from: Element, count: number, speed: readonly [number, number]): void => {
    const { x, y } = middleOf(from);
    field.burst(x, y, {
      kind: 'spark',
      count,
      colors,
      spread: 1.15 * Math.PI,
      speed,
      gravity: 420,
      life: [380, 760],
      lineWidth: Math.max(2, 0.015 * unit()),
    });
  };

  return {
    plus: (points: number): void => plus.add('all', points),

    /** A like is a wisp; a gift throws sparks by its share of the meter */
    feed(share: number, isLike: boolean): void {
      const { x, y } = middleOf(view.fuse);
      if (isLike) {
        if (mayWisp()) {
          field.burst(x, y, {
            kind: 'circle',
            count: 2,
            colors,
            spread: 1.2,
            speed: [20, 60],
            gravity: -90,
            size: [3, 5],
            life: [700, 1100],
            drag: 0.97,
          });
        }
      } else {
        const count = Math.round(Math.min(26, Math.max(3, 3 + 60 * share)));
        sparks(view.fuse, count, [140, 340 + 300 * Math.min(1, share)]);
        field.burst(x, y, {
          kind: 'circle',
          count: Math.ceil(count / 3),
          colors,
          spread: 1.4,
          speed: [30, 90],
          gravity: -70,
          size: [3, 6],
          life: [800, 1400],
          wobble: 0.6,
        });
      }
      if (mayPump()) view.strike('pump');
    },

    ignite: (socket: Element): void => sparks(socket, 9, [120, 300]),

    levelUp(level: number): void {
      const { x, y } = middleOf(view.mascot, 0.55);
      const u = unit();
      field.burst(x, y, {
        kind: 'star',
        count: 8 + 2 * level,
        colors: STARS,
        speed: [220, 380],
        gravity: 260,
        size: [6, 11],
        life: [600, 1000],
      });
      field.burst(x, y, {
        ...burstPresets.ring,
        color: '#ffe9b0',
        size: 0.42 * u,
        grow: 2.2 * u,
        life: 300,
        fade: 0.8,
        lineWidth: Math.max(2, 0.04 * u),
      });
    },

    title(): void {
      titleAt = performance.now();
      sfx('hype_up', { vol: 0.75 });
      const size = Math.max(12, (isVertical ? 0.15 : 0.17) * unit());
      popText(pops, t('hype_meter.levelUp'), {
        ...spot(size),
        size,
        rise: 0.18 * unit(),
        dur: 1300,
        color: mixHex(accent, '#ffffff', 0.4, '#ffffff'),
        cls: 'fun',
      });
    },

    max(): void {
      plus.clear();
      pops.replaceChildren();
      sfx('hype_max', { vol: 0.9 });
      const { x, y } = middleOf(view.mascot, 0.55);
      field.burst(x, y, {
        count: 70,
        speed: [260, 620],
        gravity: 520,
        life: [1300, 2100],
        size: [7, 12],
      });
      field.burst(x, y, {
        kind: 'star',
        count: 16,
        colors: GOLD_COLORS,
        speed: [240, 440],
        gravity: 320,
        size: [7, 13],
        life: [800, 1300],
      });
      for (const socket of view.sockets) sparks(socket, 7, [160, 360]);
    },
  };
};
