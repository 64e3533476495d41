import { type ParticleField, showShockwave } from '../../kit/kit.ts';

/** The speeds below are made for a wheel of this width, in px. */
const DESIGN_SIZE = 600;

/** Throws sparks and confetti from the center of the wheel. The larger the wheel, the further they fly. */
export const createWinConfetti = (particleField: ParticleField, colors: readonly string[]) => ({
  burst(wheel: DOMRect): void {
    const x = wheel.left + wheel.width / 2;
    const y = wheel.top + wheel.height / 2;
    const scale = wheel.width / DESIGN_SIZE;
    showShockwave(x, y, 0.6 * wheel.width, '#ffe9a8');
    particleField.burst(x, y, {
      count: 46,
      kind: 'spark',
      speed: [260 * scale, 980 * scale],
      gravity: 300 * scale,
      drag: 0.95,
      life: [350, 800],
      lineWidth: Math.max(1.5, 4 * scale),
      colors: ['#fff3c4', '#ffd75e', '#ffffff'],
    });
    particleField.burst(x, y, {
      count: 110,
      colors,
      speed: [180 * scale, 900 * scale],
      size: [9 * scale, 20 * scale],
      gravity: 900 * scale,
      drag: 0.975,
      life: [1300, 2400],
      fade: 0.3,
    });
  },
  clear: (): void => particleField.clear(),
});
