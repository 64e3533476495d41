import { type DesignBox, type ParticleField, burstPresets, prefersReducedMotion } from '../../kit/kit.ts';
import { heatOf, meterAt } from './heat.ts';

const EMBER_MS = 90;
const HEAT = [
  ['#ffd84a', '#ffffff'],
  ['#ffd84a', '#ff9a1f', '#fff1a8'],
  ['#ff4b2b', '#ff9a1f', '#ffd84a'],
  ['#ff2d9b', '#ff8fd0', '#ffd84a'],
  ['#b25cff', '#ffd84a', '#ffffff'],
] as const;

/** What burns: the meter's edge all the time, the streak's name when it levels up. Never the number, which is read then. */
export const comboEffects = (
  field: ParticleField,
  box: DesignBox,
  { tiers, accent }: { tiers: readonly number[]; accent: string },
) => {
  const colorsOf = (level: number): readonly string[] => {
    const heat = heatOf(tiers, level);
    const colors = HEAT[heat] ?? HEAT[0];
    return heat === 0 ? [accent, ...colors] : colors;
  };
  const edgeOf = (count: number) => box.toScreen(Math.min(500, 20 + 480 * meterAt(tiers, count)), 167);
  let embers = 0;

  const glow = (at: { x: number; y: number }, level: number, count: number): void => {
    field.burst(at.x, at.y, {
      kind: 'circle',
      glow: true,
      count,
      colors: colorsOf(level),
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
    blast(power: number, level: number, count: number): void {
      const colors = colorsOf(level);
      const tier = box.toScreen(430, 34);
      const edge = edgeOf(count);
      field.burst(tier.x, tier.y, {
        kind: 'star',
        count: Math.round(12 * power),
        colors: [...colors, '#ffffff'],
        spread: 2.6,
        speed: [220, 520],
        size: [7, 14],
        gravity: 800,
        life: [700, 1100],
        spin: 7,
      });
      field.burst(edge.x, edge.y, {
        ...burstPresets.sparks,
        count: Math.round(14 * power),
        colors: ['#ffffff', '#fff3b0', ...colors],
      });
      if (power === 1) field.burst(edge.x, edge.y, { ...burstPresets.ring, size: 18, grow: 260 });
    },
    party(level: number): void {
      const { x, y } = box.toScreen(260, 96);
      field.burst(x, y, { ...burstPresets.confetti, count: 26 + 10 * level });
    },
    /** `burning` answers the combo whose meter glows now, or none for a while */
    startEmbers(burning: () => { count: number; level: number } | undefined): void {
      if (embers || prefersReducedMotion()) return;
      embers = window.setInterval(() => {
        const now = burning();
        if (!now) return;
        glow(edgeOf(now.count), now.level, 1 + Math.min(3, now.level));
        if (now.level >= 2) glow(box.toScreen(180 + 160 * Math.random(), 132), now.level, 1);
      }, EMBER_MS);
    },
    stopEmbers(): void {
      clearInterval(embers);
      embers = 0;
    },
  };
};
