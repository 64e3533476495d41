/*
 * Turns moments of the fight into particles, smoke and shockwaves. Positions begin in design
 * pixels; they are converted to screen positions for particles and shockwaves, but smoke receives
 * them unconverted, together with its host element. The accent color is mixed into the sparks of a
 * hit and the stars of an explosion.
 */
import {
  type DesignBox,
  type ParticleField,
  burstPresets,
  find,
  createGoldStarBurst,
  showShockwave,
  createShowTimers,
} from '../../kit/kit.ts';
import { type Boss, hitPoint } from './bosses.ts';
import { smoke } from './smoke.ts';

const DUST = ['#f3ead9', '#e2d5bf', '#cbbda6'] as const;
const HEARTS = ['#ff5a8a', '#ff8fb3', '#ffc2d6'] as const;
/** His feet, in design pixels */
const GROUND = { x: 260, y: 552 };

export const bossEffects = (field: ParticleField, box: DesignBox, accent: string) => {
  const stars = createGoldStarBurst(field);
  const host = find('.smoke');
  const steps = createShowTimers();
  // Size and line width are scaled like the position: at a scale of 0.5, a ring of 300 with a line
  // of 7 becomes 150 and 3.5.
  const ring = (x: number, y: number, wide: number): void => {
    const at = box.toScreen(x, y);
    showShockwave(at.x, at.y, wide * box.scale(), '#fff3c4', 7 * box.scale());
  };

  return {
    hit(boss: Boss, isBig: boolean, isOnlyLikes: boolean): void {
      const { x, y } = hitPoint(boss);
      // Moves the burst up to 64 design pixels to either side and up to 64 upwards, so that hits
      // in quick succession don't cover each other.
      const at = box.toScreen(x + 128 * (Math.random() - 0.5), y - 64 * Math.random());
      // The copy leaves the shared preset unchanged.
      const sparks = { ...burstPresets.sparks, colors: ['#ffffff', '#fff3b0', accent] };
      field.burst(at.x, at.y, { ...sparks, count: isBig ? 12 : 5 });
      if (isOnlyLikes) {
        field.burst(at.x, at.y, {
          kind: 'heart',
          count: 4,
          colors: HEARTS,
          speed: [140, 320],
          size: [12, 20],
          gravity: 500,
          life: [500, 800],
          spin: 3,
        });
      } else {
        // The boss's own values are spread first, so that the numbers below win over them.
        field.burst(at.x, at.y, {
          ...boss.bits,
          count: isBig ? 12 : 4,
          speed: [160, 430],
          size: [6, 13],
          gravity: 900,
          life: [420, 760],
        });
      }
      if (isBig) field.burst(at.x, at.y, { ...burstPresets.ring, grow: 300, life: 340 });
    },
    explode(boss: Boss): void {
      const { x, y } = hitPoint(boss);
      const at = box.toScreen(x, y);
      smoke(host, x, y, { puffs: 8, hasCore: true, size: 92, fling: 92, ms: 820, color: '#fffaf0' });
      stars(at.x, at.y, {
        count: 20,
        colors: ['#ffd84a', '#fff1a8', '#ffffff', accent],
        speed: [280, 640],
        size: [22, 48],
        gravity: 620,
        life: [900, 1500],
        spin: 7,
      });
      field.burst(at.x, at.y, {
        ...boss.bits,
        count: 24,
        speed: [240, 660],
        size: [8, 16],
        gravity: 980,
        life: [700, 1200],
      });
      ring(x, y, 300);
      // A wider ring follows the first one after 130 ms, around the same point.
      steps.schedule(130, () => ring(x, y, 420));
    },
    party(): void {
      const at = box.toScreen(260, 250);
      field.burst(at.x, at.y, {
        ...burstPresets.confetti,
        count: 64,
        spread: 2.3,
        speed: [380, 800],
        size: [8, 14],
      });
    },
    land(): void {
      // -1 puts smoke at x = 168, drifting left (an angle of π), and 1 at x = 352, drifting right
      // (0), so both clouds move away from the feet.
      for (const side of [-1, 1]) {
        smoke(host, GROUND.x + 92 * side, GROUND.y - 4, {
          puffs: 4,
          size: 40,
          fling: 90,
          angle: side < 0 ? Math.PI : 0,
          arc: 0.7,
          flat: 0.35,
          ms: 640,
          color: DUST[0],
        });
      }
      const at = box.toScreen(GROUND.x, GROUND.y);
      field.burst(at.x, at.y, {
        ...burstPresets.dust,
        count: 12,
        speed: [160, 380],
        gravity: 900,
        life: [380, 640],
      });
    },
  };
};
