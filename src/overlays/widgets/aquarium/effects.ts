import { CHEST, SURFACE } from './tank.ts';
import type { Water } from './water.ts';

interface Timed {
  /** s; below 0 it waits */
  t: number;
  dur: number;
}
interface Moving extends Timed {
  x: number;
  y: number;
  vx: number;
  vy: number;
  s: number;
}
export type Coin = Timed & {
  k: 'coin';
  x0: number;
  y0: number;
  x1: number;
  y1: number;
  lift: number;
  s: number;
  last: boolean;
};
export type Star = Moving & { k: 'star'; col: string };
export type Drop = Moving & { k: 'drop' };
export type Ring = Timed & {
  k: 'ring';
  x: number;
  y: number;
  r0: number;
  r1: number;
  col: string;
  flat: number;
};
export type FxItem = Coin | Star | Drop | Ring;

const MOST = 320;

export interface EffectsOptions {
  accent: string;
  /** A payment's last coin has fallen into the chest */
  paid: () => void;
  chance?: () => number;
}

/** What flies in the tank. Past its limit, new sparks are left out: a rush must not slow the picture. */
export const effects = (
  { bubblesAt, ripple }: Pick<Water, 'bubblesAt' | 'ripple'>,
  { accent, paid, chance = Math.random }: EffectsOptions,
) => {
  let items: FxItem[] = [];
  /** 1 when a coin has just landed */
  const chest = { hop: 0, glow: 0 };
  const between = (low: number, high: number): number => low + (high - low) * chance();
  const oneOf = (colors: readonly string[]): string => colors[Math.floor(chance() * colors.length)] ?? '#fff';
  /** Only while there is room */
  const addSome = (count: number, make: (i: number) => FxItem): void => {
    for (let i = 0; i < count && items.length < MOST; i++) items.push(make(i));
  };
  const ring = (x: number, y: number, from: number, to: number, look: Partial<Ring> = {}): void => {
    items.push({ k: 'ring', x, y, r0: from, r1: to, col: '#ffffff', flat: 1, t: 0, dur: 0.5, ...look });
  };

  const land = ({ x1, y1, last }: Coin): void => {
    chest.hop = chest.glow = 1;
    for (let i = 0; i < 3; i++) {
      items.push({
        k: 'star',
        x: x1 + between(-20, 20),
        y: y1 - between(0, 20),
        vx: between(-30, 30),
        vy: between(-90, -40),
        s: between(6, 11),
        col: oneOf(['#fff6c4', '#ffd23f']),
        t: 0,
        dur: between(0.6, 0.9),
      });
    }
    if (last) paid();
  };

  return {
    all: (): readonly FxItem[] => items,
    chest,
    /** One grows up */
    sparkle(x: number, y: number, width: number, isBig: boolean) {
      addSome(isBig ? 22 : 12, () => {
        const angle = between(0, 2 * Math.PI);
        const speed = 60 + between(0, isBig ? 220 : 140);
        const [across, up] = [Math.cos(angle), Math.sin(angle)];
        return {
          k: 'star',
          x: x + 0.2 * width * across,
          y: y + 0.15 * width * up,
          vx: speed * across,
          vy: speed * up,
          s: (isBig ? 7 : 5) + between(0, 6),
          col: oneOf(['#ffffff', '#fff3b0', '#ffd23f', accent]),
          t: 0,
          dur: between(0.6, 1.1),
        };
      });
      ring(x, y, 0.3 * width, (isBig ? 1.3 : 0.9) * width);
      bubblesAt(x, y, isBig ? 10 : 5, 6);
    },
    /** One falls into the water */
    splash(x: number, width: number) {
      ripple(x, Math.min(9, 3 + 0.04 * width));
      ring(x, SURFACE, 0.2 * width, 0.9 * width + 30, { dur: 0.7, flat: 0.22 });
      ring(x, SURFACE, 0.1 * width, 0.6 * width + 20, {
        t: -0.12,
        dur: 0.8,
        flat: 0.22,
        col: 'rgba(255,255,255,.8)',
      });
      addSome(Math.min(16, Math.round(6 + width / 14)), () => {
        const angle = between(-1.1, 1.1);
        const speed = between(120, 320);
        return {
          k: 'drop',
          x: x + between(-width / 4, width / 4),
          y: SURFACE - 2,
          vx: Math.sin(angle) * speed,
          vy: -Math.cos(angle) * speed,
          s: between(2.5, 6),
          t: 0,
          dur: 0.9,
        };
      });
      bubblesAt(x, SURFACE + 30, 8, 5);
    },
    /** A gift's coins fly into the chest. */
    pay(x: number, y: number, coins: number, wait: number) {
      const count = Math.min(8, Math.max(1, Math.round(1 + 1.6 * Math.log10(1 + coins))));
      addSome(count, (i) => {
        const y0 = y + between(-7, 7);
        return {
          k: 'coin',
          x0: x + between(-10, 10),
          y0,
          x1: CHEST.mouth.x + between(-15, 15),
          y1: CHEST.mouth.y + between(-3, 3),
          // Those that start near the surface stay under it.
          lift: Math.min(between(70, 130), Math.max(8, y0 - SURFACE - 26)),
          s: between(7, 10),
          last: i === count - 1,
          t: -wait - 0.07 * i,
          dur: between(0.75, 0.95),
        };
      });
    },
    fly(dt: number) {
      chest.hop = Math.max(0, chest.hop - 3.2 * dt);
      chest.glow = Math.max(0, chest.glow - 1.6 * dt);
      const landed: Coin[] = [];
      items = items.filter((item) => {
        item.t += dt;
        if (item.t >= item.dur) {
          if (item.k === 'coin') landed.push(item);
          return false;
        }
        if (item.t < 0 || (item.k !== 'star' && item.k !== 'drop')) return true;
        if (item.k === 'star') {
          item.vx *= Math.exp(-3 * dt);
          item.vy *= Math.exp(-3 * dt);
        } else item.vy += 900 * dt;
        item.x += item.vx * dt;
        item.y += item.vy * dt;
        return item.k === 'star' || item.vy < 0 || item.y <= SURFACE + 4;
      });
      for (const coin of landed) land(coin);
    },
  };
};
export type Effects = ReturnType<typeof effects>;
