/*
 * Turns the moments of a boss fight (a hit, the explosion, confetti, a landing) into particles,
 * smoke and shockwaves. Positions start out in design pixels: the particle field and the
 * shockwaves get them converted by `box.toScreen`, while the smoke layer takes them as they are.
 * The effects don't depend on each other's order; they share the field, the layer and the accent
 * colour.
 */
import {
  type ScaledBox,
  type ParticleField,
  burstPresets,
  find,
  createGoldStarBurst,
  showShockwave,
  createTimerGroup,
} from '../../kit/kit.ts';
import { type Boss, getHitPoint } from './bosses.ts';
import { showSmoke } from './smoke.ts';

const DUST = ['#f3ead9', '#e2d5bf', '#cbbda6'] as const;
const HEART_COLORS = ['#ff5a8a', '#ff8fb3', '#ffc2d6'] as const;
/** The point between the boss's feet, in design pixels. */
const FEET_POINT = { x: 260, y: 552 };

export const createBossEffects = (particleField: ParticleField, box: ScaledBox, accent: string) => {
  const throwGoldStars = createGoldStarBurst(particleField);
  const smokeLayer = find('.smoke');
  const timers = createTimerGroup();
  // The sizes must be scaled along with the point: at a scale of 0.5, a width of 300 becomes 150.
  const showRing = (x: number, y: number, width: number): void => {
    const point = box.toScreen(x, y);
    showShockwave(point.x, point.y, width * box.scale(), '#fff3c4', 7 * box.scale());
  };

  return {
    showHit(boss: Boss, isBig: boolean, isOnlyLikes: boolean): void {
      const { x, y } = getHitPoint(boss);
      // Scatters the hits up to 64 design pixels to either side and up to 64 above the hit point,
      // so that quick blows don't all burst on one spot.
      const point = box.toScreen(x + 128 * (Math.random() - 0.5), y - 64 * Math.random());
      const sparks = { ...burstPresets.sparks, colors: ['#ffffff', '#fff3b0', accent] };
      particleField.burst(point.x, point.y, { ...sparks, count: isBig ? 12 : 5 });
      // Hearts take the place of the boss's debris here; the sparks above come either way.
      if (isOnlyLikes) {
        particleField.burst(point.x, point.y, {
          kind: 'heart',
          count: 4,
          colors: HEART_COLORS,
          speed: [140, 320],
          size: [12, 20],
          gravity: 500,
          life: [500, 800],
          spin: 3,
        });
      } else {
        particleField.burst(point.x, point.y, {
          ...boss.debris,
          count: isBig ? 12 : 4,
          speed: [160, 430],
          size: [6, 13],
          gravity: 900,
          life: [420, 760],
        });
      }
      if (isBig) particleField.burst(point.x, point.y, { ...burstPresets.ring, grow: 300, life: 340 });
    },
    explode(boss: Boss): void {
      const { x, y } = getHitPoint(boss);
      const point = box.toScreen(x, y);
      // Takes `x` and `y`, not `point`: converted coordinates would put the smoke in the wrong
      // place once the box is scaled.
      showSmoke(smokeLayer, x, y, {
        puffCount: 8,
        hasCenterPuff: true,
        size: 92,
        distance: 92,
        duration: 820,
        color: '#fffaf0',
      });
      throwGoldStars(point.x, point.y, {
        count: 20,
        colors: ['#ffd84a', '#fff1a8', '#ffffff', accent],
        speed: [280, 640],
        size: [22, 48],
        gravity: 620,
        life: [900, 1500],
        spin: 7,
      });
      // The debris is spread first, so the values after it win and its colours remain.
      particleField.burst(point.x, point.y, {
        ...boss.debris,
        count: 24,
        speed: [240, 660],
        size: [8, 16],
        gravity: 980,
        life: [700, 1200],
      });
      showRing(x, y, 300);
      // The second, wider ring follows 130 ms later. It keeps this boss's hit point, but converts
      // it only then, with the scale of that moment.
      timers.schedule(130, () => showRing(x, y, 420));
    },
    throwConfetti(): void {
      const point = box.toScreen(260, 250);
      particleField.burst(point.x, point.y, {
        ...burstPresets.confetti,
        count: 64,
        spread: 2.3,
        speed: [380, 800],
        size: [8, 14],
      });
    },
    showLanding(): void {
      // One cloud for each side, at x 168 and 352: the left one drifts at an angle of π, the right
      // one at 0, so both move away from the feet.
      for (const side of [-1, 1]) {
        showSmoke(smokeLayer, FEET_POINT.x + 92 * side, FEET_POINT.y - 4, {
          puffCount: 4,
          size: 40,
          distance: 90,
          angle: side < 0 ? Math.PI : 0,
          spread: 0.7,
          heightRatio: 0.35,
          duration: 640,
          color: DUST[0],
        });
      }
      const point = box.toScreen(FEET_POINT.x, FEET_POINT.y);
      particleField.burst(point.x, point.y, {
        ...burstPresets.dust,
        count: 12,
        speed: [160, 380],
        gravity: 900,
        life: [380, 640],
      });
    },
  };
};
