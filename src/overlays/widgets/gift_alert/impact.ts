import { GOLD_COLORS, type ParticleField, createGoldStarBurst, mixHex, showShockwave } from '../../kit/kit.ts';
import type { Alert, Level } from './alerts.ts';
import type { Spot } from './alertCard.ts';

const STARS: Record<Level, number> = { 0: 0, 1: 14, 2: 22, 3: 34 };

/** What flies off when a gift lands on its card. `k` is the scale of the card. */
export const giftImpact = (field: ParticleField, accent: string, k: () => number) => {
  const colors = ['#ffffff', mixHex(accent, '#ffffff', 0.26, '#ffffff'), '#ffe27a'];
  const stars = createGoldStarBurst(field);

  const sparkle = ({ x, y }: Spot, level: Level, gold: boolean): void => {
    stars(x, y, {
      count: STARS[level],
      size: [12, 22],
      speed: [150, 380],
      gravity: 470,
      life: [700, 1250],
      spin: [2, 8],
      fade: 0.42,
      colors: gold ? GOLD_COLORS : colors,
    });
    if (level < 2) return;
    field.burst(x, y, {
      count: level === 3 ? 16 : 10,
      kind: 'spark',
      speed: [280, 560],
      gravity: 0,
      drag: 0.9,
      life: [240, 420],
      lineWidth: 3,
      colors: GOLD_COLORS,
    });
  };

  return {
    sparkle,
    /** One shockwave, or two that run after one another */
    rings({ x, y, size }: Spot, { level, gold }: Alert): void {
      const color = gold ? '#ffdf6e' : mixHex(accent, '#ffffff', 0.3);
      showShockwave(x, y, size * 1.5, color, 4 * k());
      if (level === 3) setTimeout(() => showShockwave(x, y, size * 2.4, color, 2.5 * k()), 150);
    },
  };
};
