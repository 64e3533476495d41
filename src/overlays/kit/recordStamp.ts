import { replay } from './effects.ts';
import { loadImage } from './loadImage.ts';
import type { ParticleField } from './particles.ts';
import { showTimers } from './showTimers.ts';

const IMPACT_MS = 260;
const STAY_MS = 2300;
const REST_MS = 2600;
const GOLD = ['#fff6d8', '#ffd75e', '#ffffff'] as const;

/** A ring that grows from a point of the window and is gone again. */
export const shockwave = (x: number, y: number, diameter: number, color: string, thickness = 4): void => {
  const ring = document.createElement('div');
  ring.className = 'wk-ring';
  Object.assign(ring.style, {
    position: 'fixed',
    zIndex: '50',
    left: `${x}px`,
    top: `${y}px`,
    width: `${diameter}px`,
    height: `${diameter}px`,
    borderColor: color,
    borderWidth: `${thickness}px`,
  });
  document.body.append(ring);
  setTimeout(() => ring.remove(), 760);
};

/** Slams a `wk-stamp` onto a card for a new record, at most once for records in quick succession. */
export const recordStamp = (stamp: HTMLElement, field: ParticleField): (() => void) => {
  const steps = showTimers();
  let stampedAt = -Infinity;
  let star: HTMLImageElement | null = null;
  void loadImage('art/slots/star.png').then((image) => {
    star = image;
  });

  const impact = (): void => {
    const box = stamp.getBoundingClientRect();
    const x = box.left + box.width / 2;
    const y = box.top + box.height / 2;
    field.burst(x, y, {
      count: 16,
      kind: star ? 'image' : 'star',
      img: star,
      size: star ? [10, 18] : [4, 7],
      speed: [140, 320],
      gravity: 430,
      drag: 0.94,
      life: [650, 1150],
      spin: [2, 7],
      fade: 0.4,
      colors: GOLD,
    });
    shockwave(x, y, box.width * 0.9, '#ffdf6e');
  };

  return () => {
    const now = performance.now();
    if (now - stampedAt < REST_MS) return;
    stampedAt = now;
    steps.clear();
    stamp.classList.remove('out');
    replay(stamp, 'in');
    steps.later(IMPACT_MS, impact);
    steps.later(STAY_MS, () => stamp.classList.replace('in', 'out'));
  };
};
