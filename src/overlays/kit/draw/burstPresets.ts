import type { Burst } from './particles.ts';

/**
 * Ready-made settings for `ParticleField.burst`, so that celebrations look alike in all widgets. For gold
 * stars, use `createGoldStarBurst`. Example: `field.burst(x, y, { ...burstPresets.confetti, count: 80 })`
 */
export const burstPresets = {
  /** Paper that flies up and then rains over the widget. */
  confetti: {
    kind: 'confetti',
    count: 60,
    spread: 2.4,
    speed: [340, 760],
    gravity: 900,
    life: [1500, 2300],
    size: [7, 13],
  },
  /** Sparks at the point where something hits. */
  sparks: {
    kind: 'spark',
    count: 12,
    speed: [300, 740],
    gravity: 0,
    drag: 0.9,
    life: [150, 320],
    colors: ['#ffffff', '#fff3b0', '#ffd75e'],
  },
  /** A single ring that grows around the point. */
  ring: {
    kind: 'ring',
    count: 1,
    speed: 0,
    gravity: 0,
    size: 28,
    grow: 320,
    life: 380,
    lineWidth: 6,
    fade: 1,
    color: '#ffffff',
  },
  /** Dust that rises where something lands. */
  dust: {
    kind: 'circle',
    count: 10,
    spread: 2.6,
    speed: [60, 170],
    gravity: 120,
    drag: 0.94,
    life: [260, 480],
    size: [4, 8],
    colors: ['#f3ead9', '#e2d5bf', '#cbbda6'],
  },
} as const satisfies Record<string, Burst>;
