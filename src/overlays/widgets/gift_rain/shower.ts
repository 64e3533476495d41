import { type RandomSource, ease } from '../../kit/kit.ts';
import { type Body, STEPS, physics } from './physics.ts';

/** Between two that leave the queue, and how far it may lag behind, ms */
const GAP_MS = 45;
const LAG_MS = 90;
const FADE_MS = 520;
/** Where the oldest make room for new ones */
const ROOM_FADE_MS = 320;
const MOST_STEPS = 6;
/** Frames without a motion that anybody sees, after which the heap lies still */
const CALM_FRAMES = 20;
const CALM_PX = 0.06;

export interface Drop<S> {
  /** What is drawn */
  sticker: S;
  /** Design pixels */
  size: number;
}

export interface Icon<S> extends Body, Drop<S> {
  /** The page's clock at which it begins to shrink away, ms */
  fadeAt?: number;
  fadeMs: number;
  scale: number;
  opacity: number;
  /** At the last frame */
  lastX: number;
  lastY: number;
}

export interface ShowerOptions<S> {
  /** In the air and on the heap; as many may wait */
  most: number;
  isStill: boolean;
  chance: RandomSource;
  land: (icon: Icon<S>, impact: number) => void;
}

/** Gifts that fall, heap up and shrink away. No clock and no canvas here: `now` is in ms, lengths are design pixels. */
export const shower = <S>({ most, isStill, chance, land }: ShowerOptions<S>) => {
  const laws = physics({ isStill, land: (body, impact) => land(body as Icon<S>, impact) });
  let w = 1;
  let h = 1;
  /** The oldest first */
  let icons: Icon<S>[] = [];
  /** The same ones, as the physics sorts them */
  let sorted: Icon<S>[] = [];
  let waiting: Drop<S>[] = [];
  let nextAt = 0;
  let owed = 0;
  let calm = 0;

  const staying = (): Icon<S>[] => icons.filter(({ fadeAt }) => fadeAt === undefined);

  /** The oldest of those that stay */
  const retire = (count: number, now: number): void => {
    for (const icon of staying().slice(0, Math.max(0, count))) {
      icon.fadeAt = now;
      icon.fadeMs = ROOM_FADE_MS;
    }
  };

  const spawn = (drop: Drop<S>, now: number, given: Partial<Icon<S>> = {}): void => {
    const { size } = drop;
    const r = 0.42 * size;
    const icon: Icon<S> = {
      ...drop,
      r,
      x: r + chance() * Math.max(1, w - 2 * r),
      y: -0.7 * size,
      vx: (chance() - 0.5) * 120,
      vy: 60 + chance() * 180,
      turn: (chance() - 0.5) * 1.2,
      spin: isStill ? 0 : (chance() - 0.5) * 7,
      landed: false,
      fromX: 0,
      fromY: 0,
      fadeMs: FADE_MS,
      scale: 1,
      opacity: 1,
      lastX: 0,
      lastY: 0,
      ...given,
    };
    icons.push(icon);
    sorted.push(icon);
    retire(staying().length - most, now);
  };

  const pour = (now: number): void => {
    while (waiting.length > 0 && now >= nextAt) {
      spawn(waiting.shift() as Drop<S>, now);
      nextAt = Math.max(nextAt + GAP_MS, now - LAG_MS);
    }
    if (waiting.length === 0) nextAt = Math.max(nextAt, now);
  };

  /** A brief swell, then it is gone. What rests on it sinks as it shrinks. */
  const fade = (icon: Icon<S>, now: number): boolean => {
    const k = icon.fadeAt === undefined ? -1 : (now - icon.fadeAt) / icon.fadeMs;
    if (k >= 1) return false;
    if (k < 0) return true;
    icon.scale = k < 0.22 ? 1 + (0.14 * k) / 0.22 : 1.14 * (1 - ease.inCubic((k - 0.22) / 0.78));
    icon.opacity = Math.min(1, 2 * (1 - k));
    icon.r = Math.max(0.5, 0.42 * icon.size * Math.min(1, icon.scale));
    return true;
  };

  const moved = (): number =>
    icons.reduce((farthest, icon) => {
      const way = Math.abs(icon.x - icon.lastX) + Math.abs(icon.y - icon.lastY);
      icon.lastX = icon.x;
      icon.lastY = icon.y;
      return Math.max(farthest, way);
    }, 0);

  return {
    icons: (): readonly Icon<S>[] => icons,
    spawn,
    /** How many stay, and lets the oldest go beyond `limit` */
    trim: (limit: number, now: number): void => retire(staying().length - limit, now),
    resize(width: number, height: number): void {
      w = width;
      h = height;
      laws.resize(w, h, icons);
    },
    /** The oldest that wait give way: what lies on the heap stays. */
    add(drops: readonly Drop<S>[]): void {
      waiting = [...waiting, ...drops].slice(-most);
    },
    /** After a sleep, whose time must not count */
    wake(): void {
      owed = 0;
      calm = 0;
    },
    /** Lets the heap go, the oldest first, all within 0.7 s. */
    clear(now: number): void {
      const resting = staying().filter(({ landed }) => landed);
      const gap = Math.min(30, 700 / Math.max(1, resting.length));
      for (const [i, icon] of resting.entries()) icon.fadeAt = now + i * gap;
    },
    /** Brings a new heap to rest before anybody sees it. */
    settle(seconds: number): void {
      for (let i = 0; i < seconds * STEPS; i++) laws.step(sorted);
      for (const icon of icons) Object.assign(icon, { vx: 0, vy: 0, spin: 0 });
    },
    /** One display frame. Answers whether anything still moves. */
    frame(seconds: number, now: number): boolean {
      pour(now);
      const before = icons.length;
      icons = icons.filter((icon) => fade(icon, now));
      if (icons.length < before) {
        const alive = new Set(icons);
        sorted = sorted.filter((icon) => alive.has(icon));
      }
      owed += seconds * STEPS;
      // After a stall the rest is forgotten.
      for (let i = 0; i < MOST_STEPS && owed >= 1; i++, owed--) laws.step(sorted);
      owed = Math.min(owed, 1);
      calm = moved() < CALM_PX ? calm + 1 : 0;
      return calm < CALM_FRAMES || waiting.length > 0 || icons.some(({ fadeAt }) => fadeAt !== undefined);
    },
  };
};
