import { type ParticleField, showShockwave } from '../../kit/kit.ts';

/** The wheel's side at which the speeds below are right, px */
const USUAL = 600;

/** What flies from the hub when a prize is won, as wide as the wheel is large. */
export const winnersConfetti = (field: ParticleField, colors: readonly string[]) => ({
  burst(wheel: DOMRect): void {
    const x = wheel.left + wheel.width / 2;
    const y = wheel.top + wheel.height / 2;
    const k = wheel.width / USUAL;
    showShockwave(x, y, 0.6 * wheel.width, '#ffe9a8');
    field.burst(x, y, {
      count: 46,
      kind: 'spark',
      speed: [260 * k, 980 * k],
      gravity: 300 * k,
      drag: 0.95,
      life: [350, 800],
      lineWidth: Math.max(1.5, 4 * k),
      colors: ['#fff3c4', '#ffd75e', '#ffffff'],
    });
    field.burst(x, y, {
      count: 110,
      colors,
      speed: [180 * k, 900 * k],
      size: [9 * k, 20 * k],
      gravity: 900 * k,
      drag: 0.975,
      life: [1300, 2400],
      fade: 0.3,
    });
  },
  clear: (): void => field.clear(),
});
