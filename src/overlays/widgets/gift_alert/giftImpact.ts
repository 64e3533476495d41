import {
  GOLD_COLORS,
  type ParticleField,
  createGoldStarBurst,
  mixHex,
  showShockwave,
} from '../../kit/kit.ts';
import type { Alert, AlertLevel } from './alerts.ts';
import type { GiftPicturePosition } from './alertCard.ts';

const STAR_COUNTS: Record<AlertLevel, number> = { 0: 0, 1: 14, 2: 22, 3: 34 };

/** Creates the effects for a gift that lands on its card. `getScale` returns the scale of the card. */
export const createGiftImpact = (particleField: ParticleField, accent: string, getScale: () => number) => {
  const colors = ['#ffffff', mixHex(accent, '#ffffff', 0.26, '#ffffff'), '#ffe27a'];
  const throwStars = createGoldStarBurst(particleField);

  /** Throws stars and, from level 2 on, sparks. */
  const sparkle = ({ x, y }: GiftPicturePosition, level: AlertLevel, isGold: boolean): void => {
    throwStars(x, y, {
      count: STAR_COUNTS[level],
      size: [12, 22],
      speed: [150, 380],
      gravity: 470,
      life: [700, 1250],
      spin: [2, 8],
      fade: 0.42,
      colors: isGold ? GOLD_COLORS : colors,
    });
    if (level < 2) return;
    particleField.burst(x, y, {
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
    /** Shows a shockwave, and at level 3 a second one right after it. */
    showRings({ x, y, size }: GiftPicturePosition, { level, gold: isGold }: Alert): void {
      const color = isGold ? '#ffdf6e' : mixHex(accent, '#ffffff', 0.3);
      showShockwave(x, y, size * 1.5, color, 4 * getScale());
      if (level === 3) setTimeout(() => showShockwave(x, y, size * 2.4, color, 2.5 * getScale()), 150);
    },
  };
};
