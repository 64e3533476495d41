import { type RandomGenerator, ease } from '../../kit/kit.ts';
import { type PhysicsBody, STEPS_PER_SECOND, createPhysics } from './physics.ts';

/** The time between two icons that start to fall, in ms. */
const DROP_GAP_MS = 45;
/** If frames come late, missed icons are caught up for at most this time, in ms. */
const MAX_LAG_MS = 90;
/** How long an icon takes to disappear, in ms. */
const FADE_MS = 520;
/** How long an icon takes to disappear when it makes room for new ones, in ms. */
const EARLY_FADE_MS = 320;
/** How many steps a frame may simulate. */
const MAX_STEPS_PER_FRAME = 6;
/** After this number of frames in which no icon has moved by `CALM_PX`, the heap counts as still. */
const CALM_FRAMES = 20;
const CALM_PX = 0.06;

/** An icon that waits to fall. `Picture` is the type of its picture. */
export interface WaitingIcon<Picture> {
  sticker: Picture;
  /** The width, in design pixels. */
  size: number;
}

/** An icon that falls or lies in the heap. */
export interface RainIcon<Picture> extends PhysicsBody, WaitingIcon<Picture> {
  /** When the icon starts to disappear, in ms of `performance.now()`. Undefined while it stays. */
  fadeAt?: number;
  fadeMs: number;
  scale: number;
  opacity: number;
  /** The position in the previous frame. */
  previousFrameX: number;
  previousFrameY: number;
}

export interface FallingIconsOptions<Picture> {
  /** How many icons may be visible at once, and how many may wait to fall. */
  maxIcons: number;
  isMotionReduced: boolean;
  random: RandomGenerator;
  /** Called when an icon lands. See `PhysicsOptions.onLand`. */
  onLand: (icon: RainIcon<Picture>, impact: number) => void;
}

/**
 * Gifts that fall, pile up and disappear. This code needs no canvas and no timers, so tests can run it
 * directly. `now` is in ms, and lengths are in design pixels.
 */
export const createFallingIcons = <Picture>({
  maxIcons,
  isMotionReduced,
  random,
  onLand,
}: FallingIconsOptions<Picture>) => {
  const physics = createPhysics({
    isMotionReduced,
    onLand: (body, impact) => onLand(body as RainIcon<Picture>, impact),
  });
  let frameWidth = 1;
  let frameHeight = 1;
  /** The oldest first. */
  let icons: RainIcon<Picture>[] = [];
  /**
   * The same icons from left to right. The physics simulation needs them in this order, and keeps them
   * sorted.
   */
  let sortedIcons: RainIcon<Picture>[] = [];
  let waitingIcons: WaitingIcon<Picture>[] = [];
  let nextDropAt = 0;
  let pendingPhysicsSteps = 0;
  let calmFrames = 0;

  const getStayingIcons = (): RainIcon<Picture>[] => icons.filter(({ fadeAt }) => fadeAt === undefined);

  /** Lets the oldest icons disappear. */
  const fadeOldest = (count: number, now: number): void => {
    for (const icon of getStayingIcons().slice(0, Math.max(0, count))) {
      icon.fadeAt = now;
      icon.fadeMs = EARLY_FADE_MS;
    }
  };

  /** Lets an icon fall from a random position above the frame. `fields` replace its initial values. */
  const spawn = (
    waitingIcon: WaitingIcon<Picture>,
    now: number,
    fields: Partial<RainIcon<Picture>> = {},
  ): void => {
    const { size } = waitingIcon;
    const radius = 0.42 * size;
    const icon: RainIcon<Picture> = {
      ...waitingIcon,
      r: radius,
      x: radius + random() * Math.max(1, frameWidth - 2 * radius),
      y: -0.7 * size,
      vx: (random() - 0.5) * 120,
      vy: 60 + random() * 180,
      rotation: (random() - 0.5) * 1.2,
      spin: isMotionReduced ? 0 : (random() - 0.5) * 7,
      landed: false,
      previousX: 0,
      previousY: 0,
      fadeMs: FADE_MS,
      scale: 1,
      opacity: 1,
      previousFrameX: 0,
      previousFrameY: 0,
      ...fields,
    };
    icons.push(icon);
    sortedIcons.push(icon);
    fadeOldest(getStayingIcons().length - maxIcons, now);
  };

  const dropWaitingIcons = (now: number): void => {
    while (waitingIcons.length > 0 && now >= nextDropAt) {
      spawn(waitingIcons.shift() as WaitingIcon<Picture>, now);
      nextDropAt = Math.max(nextDropAt + DROP_GAP_MS, now - MAX_LAG_MS);
    }
    if (waitingIcons.length === 0) nextDropAt = Math.max(nextDropAt, now);
  };

  /**
   * Updates a disappearing icon: it grows briefly and then shrinks. Icons that lie on it sink. Returns false
   * when the icon is gone.
   */
  const updateFade = (icon: RainIcon<Picture>, now: number): boolean => {
    const progress = icon.fadeAt === undefined ? -1 : (now - icon.fadeAt) / icon.fadeMs;
    if (progress >= 1) return false;
    if (progress < 0) return true;
    icon.scale =
      progress < 0.22 ? 1 + (0.14 * progress) / 0.22 : 1.14 * (1 - ease.inCubic((progress - 0.22) / 0.78));
    icon.opacity = Math.min(1, 2 * (1 - progress));
    icon.r = Math.max(0.5, 0.42 * icon.size * Math.min(1, icon.scale));
    return true;
  };

  /** Returns the largest distance that any icon has moved since the previous frame. */
  const getLargestMove = (): number =>
    icons.reduce((largest, icon) => {
      const distance = Math.abs(icon.x - icon.previousFrameX) + Math.abs(icon.y - icon.previousFrameY);
      icon.previousFrameX = icon.x;
      icon.previousFrameY = icon.y;
      return Math.max(largest, distance);
    }, 0);

  return {
    icons: (): readonly RainIcon<Picture>[] => icons,
    spawn,
    /** Lets the oldest icons disappear, so that only `limit` stay. */
    trim: (limit: number, now: number): void => fadeOldest(getStayingIcons().length - limit, now),
    resize(width: number, height: number): void {
      frameWidth = width;
      frameHeight = height;
      physics.resize(frameWidth, frameHeight, icons);
    },
    /** Lets icons fall, one after another. If too many wait, the oldest of them are dropped. */
    add(newIcons: readonly WaitingIcon<Picture>[]): void {
      waitingIcons = [...waitingIcons, ...newIcons].slice(-maxIcons);
    },
    /** Call this before the first frame after a pause. The time of the pause isn't simulated. */
    wake(): void {
      pendingPhysicsSteps = 0;
      calmFrames = 0;
    },
    /** Lets the heap disappear within 0.7 s, the oldest icons first. */
    clear(now: number): void {
      const landedIcons = getStayingIcons().filter(({ landed }) => landed);
      const gap = Math.min(30, 700 / Math.max(1, landedIcons.length));
      for (const [i, icon] of landedIcons.entries()) icon.fadeAt = now + i * gap;
    },
    /** Simulates a new heap until it lies still. Call this before it is drawn. */
    settle(seconds: number): void {
      for (let i = 0; i < seconds * STEPS_PER_SECOND; i++) physics.step(sortedIcons);
      for (const icon of icons) Object.assign(icon, { vx: 0, vy: 0, spin: 0 });
    },
    /** Advances to the next frame. Returns whether anything still moves. */
    advanceFrame(seconds: number, now: number): boolean {
      dropWaitingIcons(now);
      const previousCount = icons.length;
      icons = icons.filter((icon) => updateFade(icon, now));
      if (icons.length < previousCount) {
        const remainingIcons = new Set(icons);
        sortedIcons = sortedIcons.filter((icon) => remainingIcons.has(icon));
      }
      pendingPhysicsSteps += seconds * STEPS_PER_SECOND;
      // After a long frame, don't simulate all of the missed time.
      for (let i = 0; i < MAX_STEPS_PER_FRAME && pendingPhysicsSteps >= 1; i++, pendingPhysicsSteps--)
        physics.step(sortedIcons);
      pendingPhysicsSteps = Math.min(pendingPhysicsSteps, 1);
      calmFrames = getLargestMove() < CALM_PX ? calmFrames + 1 : 0;
      return (
        calmFrames < CALM_FRAMES ||
        waitingIcons.length > 0 ||
        icons.some(({ fadeAt }) => fadeAt !== undefined)
      );
    },
  };
};
