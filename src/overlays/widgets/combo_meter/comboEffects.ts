import { type ScaledBox, type ParticleField, burstPresets, prefersReducedMotion } from '../../kit/kit.ts';
import { heatOf, getMeterFillShare } from './tiers.ts';

const EMBER_GAP_MS = 90;
const TIER_COLORS = [
  ['#ffd84a', '#ffffff'],
  ['#ffd84a', '#ff9a1f', '#fff1a8'],
  ['#ff4b2b', '#ff9a1f', '#ffd84a'],
  ['#ff2d9b', '#ff8fd0', '#ffd84a'],
  ['#b25cff', '#ffd84a', '#ffffff'],
] as const;

/**
 * Creates the card's particles. Embers rise from the end of the meter's bar all the time. When a combo
 * reaches a tier, stars also fly off the tier's name. No particles start at the count, so that viewers can
 * read it.
 */
export const createComboEffects = (
  particleField: ParticleField,
  box: ScaledBox,
  { tiers: tierThresholds, accent }: { tiers: readonly number[]; accent: string },
) => {
  const getColors = (reachedTierCount: number): readonly string[] => {
    const colorIndex = heatOf(tierThresholds, reachedTierCount);
    const colors = TIER_COLORS[colorIndex] ?? TIER_COLORS[0];
    return colorIndex === 0 ? [accent, ...colors] : colors;
  };
  const getMeterEnd = (comboCount: number) =>
    box.toScreen(Math.min(500, 20 + 480 * getMeterFillShare(tierThresholds, comboCount)), 167);
  let emberTimer = 0;

  const throwEmbers = (
    point: { x: number; y: number },
    reachedTierCount: number,
    emberCount: number,
  ): void => {
    particleField.burst(point.x, point.y, {
      kind: 'circle',
      glow: true,
      count: emberCount,
      colors: getColors(reachedTierCount),
      spread: 1.3,
      speed: [50, 150],
      gravity: -260,
      size: [6, 10],
      grow: -5,
      life: [380, 720],
      jitter: 5,
    });
  };

  return {
    /** Lets stars fly off the tier's name, and sparks off the meter. */
    showTierBurst(strength: number, reachedTierCount: number, comboCount: number): void {
      const colors = getColors(reachedTierCount);
      const tierPoint = box.toScreen(430, 34);
      const meterEnd = getMeterEnd(comboCount);
      particleField.burst(tierPoint.x, tierPoint.y, {
        kind: 'star',
        count: Math.round(12 * strength),
        colors: [...colors, '#ffffff'],
        spread: 2.6,
        speed: [220, 520],
        size: [7, 14],
        gravity: 800,
        life: [700, 1100],
        spin: 7,
      });
      particleField.burst(meterEnd.x, meterEnd.y, {
        ...burstPresets.sparks,
        count: Math.round(14 * strength),
        colors: ['#ffffff', '#fff3b0', ...colors],
      });
      if (strength === 1)
        particleField.burst(meterEnd.x, meterEnd.y, { ...burstPresets.ring, size: 18, grow: 260 });
    },
    throwConfetti(reachedTierCount: number): void {
      const { x, y } = box.toScreen(260, 96);
      particleField.burst(x, y, { ...burstPresets.confetti, count: 26 + 10 * reachedTierCount });
    },
    /**
     * Lets embers rise until `stopEmbers` is called. `getBurningCombo` returns the combo on the card, or
     * undefined if no embers should rise at the moment.
     */
    startEmbers(getBurningCombo: () => { count: number; level: number } | undefined): void {
      if (emberTimer || prefersReducedMotion()) return;
      emberTimer = window.setInterval(() => {
        const combo = getBurningCombo();
        if (!combo) return;
        throwEmbers(getMeterEnd(combo.count), combo.level, 1 + Math.min(3, combo.level));
        if (combo.level >= 2) throwEmbers(box.toScreen(180 + 160 * Math.random(), 132), combo.level, 1);
      }, EMBER_GAP_MS);
    },
    stopEmbers(): void {
      clearInterval(emberTimer);
      emberTimer = 0;
    },
  };
};
