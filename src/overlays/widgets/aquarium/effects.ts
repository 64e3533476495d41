import { CHEST, SURFACE_Y } from './tank.ts';
import type { Water } from './water.ts';

interface TimedItem {
  /** The item's age in s. If it is below 0, the item waits and isn't drawn. */
  t: number;
  /** How long the item is visible, in s. */
  dur: number;
}
interface MovingItem extends TimedItem {
  x: number;
  y: number;
  /** The speed in design pixels per second. */
  vx: number;
  vy: number;
  /** The size or radius. */
  s: number;
}
/**
 * A coin that flies in an arc from (`x0`, `y0`) to (`x1`, `y1`). `lift` is the arc's height, `s` the coin's
 * radius, and `last` marks the last coin of a gift.
 */
export type Coin = TimedItem & {
  k: 'coin';
  x0: number;
  y0: number;
  x1: number;
  y1: number;
  lift: number;
  s: number;
  last: boolean;
};
export type Star = MovingItem & { k: 'star'; col: string };
export type Drop = MovingItem & { k: 'drop' };
/** A ring whose radius grows from `r0` to `r1`. `flat` is its height divided by its width. */
export type Ring = TimedItem & {
  k: 'ring';
  x: number;
  y: number;
  r0: number;
  r1: number;
  col: string;
  flat: number;
};
/** Anything that is visible in the tank for a moment. */
export type FxItem = Coin | Star | Drop | Ring;

/**
 * At this limit, no further coins, stars and drops are added. A rush of gifts would otherwise slow the page
 * down.
 */
const MAX_ITEMS = 320;

export interface EffectsOptions {
  accent: string;
  /** Called when the last coin of a gift has fallen into the chest. */
  onCoinsLanded: () => void;
  random?: () => number;
}

/** Creates and moves the coins, stars, drops and rings in the tank. */
export const createEffects = (
  { bubblesAt, addRipple }: Pick<Water, 'bubblesAt' | 'addRipple'>,
  { accent, onCoinsLanded, random = Math.random }: EffectsOptions,
) => {
  let items: FxItem[] = [];
  /**
   * How much the chest hops and glows. Both values are 1 when a coin has just landed in it, and then fall to
   * 0.
   */
  const chest = { hop: 0, glow: 0 };
  const randomBetween = (low: number, high: number): number => low + (high - low) * random();
  const pickColor = (colors: readonly string[]): string =>
    colors[Math.floor(random() * colors.length)] ?? '#fff';
  /** Adds items until the limit is reached. */
  const addItems = (count: number, createItem: (i: number) => FxItem): void => {
    for (let i = 0; i < count && items.length < MAX_ITEMS; i++) items.push(createItem(i));
  };
  const addRing = (
    x: number,
    y: number,
    startRadius: number,
    endRadius: number,
    options: Partial<Ring> = {},
  ): void => {
    items.push({
      k: 'ring',
      x,
      y,
      r0: startRadius,
      r1: endRadius,
      col: '#ffffff',
      flat: 1,
      t: 0,
      dur: 0.5,
      ...options,
    });
  };

  const landCoin = ({ x1: endX, y1: endY, last: isLast }: Coin): void => {
    chest.hop = chest.glow = 1;
    for (let i = 0; i < 3; i++) {
      items.push({
        k: 'star',
        x: endX + randomBetween(-20, 20),
        y: endY - randomBetween(0, 20),
        vx: randomBetween(-30, 30),
        vy: randomBetween(-90, -40),
        s: randomBetween(6, 11),
        col: pickColor(['#fff6c4', '#ffd23f']),
        t: 0,
        dur: randomBetween(0.6, 0.9),
      });
    }
    if (isLast) onCoinsLanded();
  };

  return {
    items: (): readonly FxItem[] => items,
    chest,
    /** Throws stars and bubbles around a creature that has grown. */
    sparkle(x: number, y: number, width: number, isBig: boolean) {
      addItems(isBig ? 22 : 12, () => {
        const angle = randomBetween(0, 2 * Math.PI);
        const speed = 60 + randomBetween(0, isBig ? 220 : 140);
        const [directionX, directionY] = [Math.cos(angle), Math.sin(angle)];
        return {
          k: 'star',
          x: x + 0.2 * width * directionX,
          y: y + 0.15 * width * directionY,
          vx: speed * directionX,
          vy: speed * directionY,
          s: (isBig ? 7 : 5) + randomBetween(0, 6),
          col: pickColor(['#ffffff', '#fff3b0', '#ffd23f', accent]),
          t: 0,
          dur: randomBetween(0.6, 1.1),
        };
      });
      addRing(x, y, 0.3 * width, (isBig ? 1.3 : 0.9) * width);
      bubblesAt(x, y, isBig ? 10 : 5, 6);
    },
    /** Shows the waves, drops and bubbles of a creature that falls into the water. */
    splash(x: number, width: number) {
      addRipple(x, Math.min(9, 3 + 0.04 * width));
      addRing(x, SURFACE_Y, 0.2 * width, 0.9 * width + 30, { dur: 0.7, flat: 0.22 });
      addRing(x, SURFACE_Y, 0.1 * width, 0.6 * width + 20, {
        t: -0.12,
        dur: 0.8,
        flat: 0.22,
        col: 'rgba(255,255,255,.8)',
      });
      addItems(Math.min(16, Math.round(6 + width / 14)), () => {
        const angle = randomBetween(-1.1, 1.1);
        const speed = randomBetween(120, 320);
        return {
          k: 'drop',
          x: x + randomBetween(-width / 4, width / 4),
          y: SURFACE_Y - 2,
          vx: Math.sin(angle) * speed,
          vy: -Math.cos(angle) * speed,
          s: randomBetween(2.5, 6),
          t: 0,
          dur: 0.9,
        };
      });
      bubblesAt(x, SURFACE_Y + 30, 8, 5);
    },
    /** Lets a gift's coins fly into the chest after a delay, in s. */
    flyCoins(x: number, y: number, coins: number, delay: number) {
      const count = Math.min(8, Math.max(1, Math.round(1 + 1.6 * Math.log10(1 + coins))));
      addItems(count, (i) => {
        const startY = y + randomBetween(-7, 7);
        return {
          k: 'coin',
          x0: x + randomBetween(-10, 10),
          y0: startY,
          x1: CHEST.opening.x + randomBetween(-15, 15),
          y1: CHEST.opening.y + randomBetween(-3, 3),
          // Coins that start near the surface fly in a flat arc, so that they stay in the water.
          lift: Math.min(randomBetween(70, 130), Math.max(8, startY - SURFACE_Y - 26)),
          s: randomBetween(7, 10),
          last: i === count - 1,
          t: -delay - 0.07 * i,
          dur: randomBetween(0.75, 0.95),
        };
      });
    },
    update(dt: number) {
      chest.hop = Math.max(0, chest.hop - 3.2 * dt);
      chest.glow = Math.max(0, chest.glow - 1.6 * dt);
      const landedCoins: Coin[] = [];
      items = items.filter((item) => {
        item.t += dt;
        if (item.t >= item.dur) {
          if (item.k === 'coin') landedCoins.push(item);
          return false;
        }
        if (item.t < 0 || (item.k !== 'star' && item.k !== 'drop')) return true;
        if (item.k === 'star') {
          item.vx *= Math.exp(-3 * dt);
          item.vy *= Math.exp(-3 * dt);
        } else item.vy += 900 * dt;
        item.x += item.vx * dt;
        item.y += item.vy * dt;
        return item.k === 'star' || item.vy < 0 || item.y <= SURFACE_Y + 4;
      });
      for (const coin of landedCoins) landCoin(coin);
    },
  };
};
export type Effects = ReturnType<typeof createEffects>;
