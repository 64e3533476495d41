import { type ParticleField, prefersReducedMotion, createElement } from '../../kit/kit.ts';
import { ember } from './icons.ts';
import type { Rocket } from './rockets.ts';

/** What a drag of 0.93 brakes away a second: a spark of speed `reach × COAST` comes to rest at `reach`. */
const COAST = 4.35;
const RAYS_MS = 1600;

/** A shell opens almost at once, then holds its size while it fades. */
export const explosion = (field: ParticleField, rays: HTMLElement) => {
  const shell = ({ x, y, radius: r, tier, isBig, palette }: Rocket): void => {
    const [first, second] = palette;
    const line = Math.max(2, 0.03 * r);
    const speed = (from: number, to: number) => [from * r * COAST, to * r * COAST] as const;
    field.burst(x, y, {
      kind: 'ring',
      count: 1,
      speed: 0,
      gravity: 0,
      drag: 1,
      life: isBig ? 620 : 420,
      size: 0.12 * r,
      grow: (isBig ? 2.7 : 2.2) * r,
      lineWidth: Math.max(2.5, 0.045 * r),
      color: isBig ? '#ffffff' : second,
      fade: 0.6,
      always: true,
    });
    field.burst(x, y, {
      kind: 'spark',
      count: Math.round(44 + 130 * tier),
      speed: speed(0.85, 1.12),
      gravity: 1.1 * r,
      drag: 0.93,
      life: [850 + 300 * tier, 1300 + 500 * tier],
      lineWidth: line,
      colors: palette,
      glow: true,
      fade: 0.5,
    });
    field.burst(x, y, {
      kind: 'image',
      img: palette.map(ember),
      count: Math.round(18 + 46 * tier),
      speed: speed(0.5, 1),
      gravity: 1.3 * r,
      drag: 0.93,
      life: [1000 + 300 * tier, 1600 + 500 * tier],
      size: [0.06 * r, 0.1 * r],
      spin: 0,
      fade: 0.4,
    });
    field.burst(x, y, {
      kind: 'spark',
      count: Math.round(12 + 36 * tier),
      speed: speed(0.25, 0.45),
      gravity: 0.9 * r,
      drag: 0.93,
      life: [500, 800],
      lineWidth: Math.max(1.6, 0.75 * line),
      colors: ['#ffffff', '#fff3c4'],
      glow: true,
    });
    field.burst(x, y, {
      kind: 'star',
      count: Math.round(4 + 12 * tier),
      speed: speed(0.35, 0.8),
      gravity: 1.2 * r,
      drag: 0.93,
      life: [1000, 1600],
      size: [0.075 * r, 0.13 * r],
      colors: [first, second, '#ffffff'],
      spin: 3,
      fade: 0.4,
    });
  };

  /** Hangs in the air where the shell opened, and drifts down. */
  const glitter = ({ x, y, radius, tier, palette: [first, second] }: Rocket): void => {
    for (let i = 0; i < Math.round(10 + 34 * tier); i++) {
      const angle = 2 * Math.PI * Math.random();
      const far = Math.sqrt(Math.random()) * 0.9 * radius;
      field.burst(x + Math.cos(angle) * far, y + Math.sin(angle) * far * 0.85, {
        kind: 'circle',
        count: 1,
        vx: [-14, 14],
        vy: [-6, 26],
        gravity: 50,
        drag: 0.99,
        life: [1300, 2300],
        size: [Math.max(2, 0.02 * radius), Math.max(3, 0.036 * radius)],
        wobble: 0.55,
        colors: ['#ffffff', second, first],
        fade: 0.6,
      });
    }
  };

  const secondary = (x: number, y: number, r: number, second: string): void => {
    field.burst(x, y, {
      kind: 'spark',
      count: 18,
      speed: [0.9 * r, 1.5 * r],
      gravity: 0.8 * r,
      drag: 0.92,
      life: [380, 680],
      lineWidth: Math.max(1.6, 0.02 * r),
      colors: ['#ffffff', '#fff3c4', second],
      glow: true,
    });
    field.burst(x, y, {
      kind: 'image',
      img: [ember('#ffffff'), ember(second)],
      count: 5,
      speed: [0.4 * r, 0.9 * r],
      gravity: 0.9 * r,
      drag: 0.92,
      life: [500, 820],
      size: [0.045 * r, 0.07 * r],
      spin: 0,
    });
  };

  const sunburst = ({ x, y, radius, palette }: Rocket): void => {
    const sun = createElement('div', 'sun wk-scope', createElement('div', 'wk-rays center'));
    sun.style.cssText = `left:${x}px;top:${y}px;font-size:${2.8 * radius}px`;
    sun.style.setProperty('--c', palette[0]);
    rays.append(sun);
    setTimeout(() => sun.remove(), RAYS_MS);
  };

  const chrysanthemum = (rocket: Rocket): void => {
    const { x, y, radius, palette } = rocket;
    const count = 5 + Math.floor(3 * Math.random());
    for (let i = 0; i < count; i++) {
      const angle = (i / count) * 2 * Math.PI + 0.6 * Math.random();
      const far = radius * (0.6 + 0.35 * Math.random());
      setTimeout(
        () => secondary(x + Math.cos(angle) * far, y + Math.sin(angle) * far, radius, palette[1]),
        240 + 75 * i + 90 * Math.random(),
      );
    }
    if (!prefersReducedMotion()) sunburst(rocket);
  };

  return (rocket: Rocket): void => {
    shell(rocket);
    setTimeout(() => glitter(rocket), 300);
    if (rocket.isBig) chrysanthemum(rocket);
  };
};
