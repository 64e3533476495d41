/*
 * Turns one rocket into a timed series of particle bursts. The main burst is emitted at once and
 * the glitter 300 ms later; a big rocket also schedules small bursts around the center and, unless
 * reduced motion is preferred, adds a DOM element with rays. Distances, sizes and most speeds
 * derive from `burstRadius`, while `tier` raises the particle counts. The timers are never
 * cancelled, so a burst plays to its end once it has begun.
 */
import { type ParticleField, prefersReducedMotion, createElement } from '../../kit/kit.ts';
import { ember } from './drawIcon.ts';
import type { Rocket } from './rocketLayer.ts';

/**
 * The speed at the start with which a spark flies 1 px far. For other distances, multiply this speed by the
 * distance. Only valid for a `drag` of 0.93.
 */
const SPEED_PER_DISTANCE = 4.35;
const SUNBURST_MS = 1600;

/**
 * Creates the function that shows a rocket's burst. Its sparks fly outwards at once, and then fade in place.
 */
export const createExplosion = (particleField: ParticleField, raysLayer: HTMLElement) => {
  const showMainBurst = ({ x, y, burstRadius, tier, isBig, palette }: Rocket): void => {
    const [mainColor, lightColor] = palette;
    const lineWidth = Math.max(2, 0.03 * burstRadius);
    // Turns distances, given as shares of the radius, into start speeds. For a radius of 200, 0.85
    // becomes 0.85 × 200 × 4.35 = 739.5. Use it only with a `drag` of 0.93; `showSmallBurst` has
    // 0.92 and sets its speeds directly.
    const getSpeedRange = (minDistance: number, maxDistance: number) =>
      [
        minDistance * burstRadius * SPEED_PER_DISTANCE,
        maxDistance * burstRadius * SPEED_PER_DISTANCE,
      ] as const;
    // A single ring without speed or gravity stays at the center and only grows.
    particleField.burst(x, y, {
      kind: 'ring',
      count: 1,
      speed: 0,
      gravity: 0,
      drag: 1,
      life: isBig ? 620 : 420,
      size: 0.12 * burstRadius,
      grow: (isBig ? 2.7 : 2.2) * burstRadius,
      lineWidth: Math.max(2.5, 0.045 * burstRadius),
      color: isBig ? '#ffffff' : lightColor,
      fade: 0.6,
      always: true,
    });
    // The sparks that fly farthest draw the rim, at 0.85 to 1.12 of the radius. Their count goes
    // from 44 at tier 0 to 174 at tier 1.
    particleField.burst(x, y, {
      kind: 'spark',
      count: Math.round(44 + 130 * tier),
      speed: getSpeedRange(0.85, 1.12),
      gravity: 1.1 * burstRadius,
      drag: 0.93,
      life: [850 + 300 * tier, 1300 + 500 * tier],
      lineWidth,
      colors: palette,
      glow: true,
      fade: 0.5,
    });
    // Embers fill the space between half the radius and the rim. `map` also passes an index, which
    // `ember` ignores as long as it takes one parameter.
    particleField.burst(x, y, {
      kind: 'image',
      img: palette.map(ember),
      count: Math.round(18 + 46 * tier),
      speed: getSpeedRange(0.5, 1),
      gravity: 1.3 * burstRadius,
      drag: 0.93,
      life: [1000 + 300 * tier, 1600 + 500 * tier],
      size: [0.06 * burstRadius, 0.1 * burstRadius],
      spin: 0,
      fade: 0.4,
    });
    // A short-lived pale core, gone after 800 ms at most, before the rim's sparks start to expire.
    particleField.burst(x, y, {
      kind: 'spark',
      count: Math.round(12 + 36 * tier),
      speed: getSpeedRange(0.25, 0.45),
      gravity: 0.9 * burstRadius,
      drag: 0.93,
      life: [500, 800],
      lineWidth: Math.max(1.6, 0.75 * lineWidth),
      colors: ['#ffffff', '#fff3c4'],
      glow: true,
    });
    particleField.burst(x, y, {
      kind: 'star',
      count: Math.round(4 + 12 * tier),
      speed: getSpeedRange(0.35, 0.8),
      gravity: 1.2 * burstRadius,
      drag: 0.93,
      life: [1000, 1600],
      size: [0.075 * burstRadius, 0.13 * burstRadius],
      colors: [mainColor, lightColor, '#ffffff'],
      spin: 3,
      fade: 0.4,
    });
  };

  /** Shows glitter that hangs in the air where the rocket has burst, and drifts down. */
  const showGlitter = ({ x, y, burstRadius, tier, palette: [mainColor, lightColor] }: Rocket): void => {
    for (let i = 0; i < Math.round(10 + 34 * tier); i++) {
      const angle = 2 * Math.PI * Math.random();
      // The square root spreads the points evenly over the disc; without it they would crowd at
      // the center. A random 0.25 gives half of the largest distance.
      const distance = Math.sqrt(Math.random()) * 0.9 * burstRadius;
      particleField.burst(x + Math.cos(angle) * distance, y + Math.sin(angle) * distance * 0.85, {
        kind: 'circle',
        count: 1,
        vx: [-14, 14],
        vy: [-6, 26],
        gravity: 50,
        drag: 0.99,
        life: [1300, 2300],
        size: [Math.max(2, 0.02 * burstRadius), Math.max(3, 0.036 * burstRadius)],
        wobble: 0.55,
        colors: ['#ffffff', lightColor, mainColor],
        fade: 0.6,
      });
    }
  };

  // `burstRadius` is still the main burst's radius. The burst stays small because its speeds are
  // at most 1.5 times the radius, against at least 3.7 times for the main rim.
  const showSmallBurst = (x: number, y: number, burstRadius: number, lightColor: string): void => {
    particleField.burst(x, y, {
      kind: 'spark',
      count: 18,
      speed: [0.9 * burstRadius, 1.5 * burstRadius],
      gravity: 0.8 * burstRadius,
      drag: 0.92,
      life: [380, 680],
      lineWidth: Math.max(1.6, 0.02 * burstRadius),
      colors: ['#ffffff', '#fff3c4', lightColor],
      glow: true,
    });
    particleField.burst(x, y, {
      kind: 'image',
      img: [ember('#ffffff'), ember(lightColor)],
      count: 5,
      speed: [0.4 * burstRadius, 0.9 * burstRadius],
      gravity: 0.9 * burstRadius,
      drag: 0.92,
      life: [500, 820],
      size: [0.045 * burstRadius, 0.07 * burstRadius],
      spin: 0,
    });
  };

  const showSunburst = ({ x, y, burstRadius, palette }: Rocket): void => {
    const sunburst = createElement('div', 'sun wk-scope', createElement('div', 'wk-rays center'));
    // The font size carries the burst's size, so that lengths in `em` scale with it: a radius of
    // 200 gives 560px.
    sunburst.style.cssText = `left:${x}px;top:${y}px;font-size:${2.8 * burstRadius}px`;
    sunburst.style.setProperty('--c', palette[0]);
    raysLayer.append(sunburst);
    setTimeout(() => sunburst.remove(), SUNBURST_MS);
  };

  /** Shows what only big bursts have: small bursts around the first one, and light rays. */
  const showBigBurstExtras = (rocket: Rocket): void => {
    const { x, y, burstRadius, palette } = rocket;
    const count = 5 + Math.floor(3 * Math.random());
    for (let i = 0; i < count; i++) {
      // Equal steps around the circle, each shifted by less than 0.6 radians. Even with seven
      // bursts a step is about 0.9, so neighbors keep their order.
      const angle = (i / count) * 2 * Math.PI + 0.6 * Math.random();
      const distance = burstRadius * (0.6 + 0.35 * Math.random());
      // The first burst starts after 240 to 330 ms, the second after 315 to 405 ms, so neighbors
      // can overlap or swap.
      setTimeout(
        () =>
          showSmallBurst(
            x + Math.cos(angle) * distance,
            y + Math.sin(angle) * distance,
            burstRadius,
            palette[1],
          ),
        240 + 75 * i + 90 * Math.random(),
      );
    }
    if (!prefersReducedMotion()) showSunburst(rocket);
  };

  return (rocket: Rocket): void => {
    showMainBurst(rocket);
    // The rocket is read again when the timer fires, so its position and palette must not change
    // until then.
    setTimeout(() => showGlitter(rocket), 300);
    if (rocket.isBig) showBigBurstExtras(rocket);
  };
};
