import type { CSSProperties } from 'react';

const COLOURS = ['#ff8a3d', '#ffd166', '#5eead4', '#ffffff', '#7dd3fc'];

const fraction = (value: number) => value - Math.floor(value);

/** The sizes and movements of the pieces. They look random, but are the same each time. */
const CONFETTI_PIECES: readonly CSSProperties[] = Array.from({ length: 34 }, (_, i) => {
  const getPseudoRandom = (seed: number) =>
    fraction(43758.5453 * Math.sin(12.9898 * (i + 1) + 78.233 * seed));
  const isRound = i % 4 === 0;
  const width = 5 + 5 * getPseudoRandom(5);
  return {
    left: `${6 + 88 * fraction(0.618034 * i)}%`,
    width,
    height: isRound ? width : 8 + 8 * getPseudoRandom(6),
    borderRadius: isRound ? '50%' : 2,
    background: COLOURS[i % COLOURS.length],
    animationDelay: `${380 * getPseudoRandom(4)}ms`,
    '--dx': `${160 * (getPseudoRandom(1) - 0.5)}px`,
    '--rot': `${(getPseudoRandom(2) > 0.5 ? 1 : -1) * (240 + 480 * getPseudoRandom(3))}deg`,
  };
});

/** Confetti that falls once over the top of the dialog. */
export const ConfettiBurst = () => (
  <div aria-hidden className="pointer-events-none absolute inset-x-0 top-0 h-64 overflow-hidden">
    {CONFETTI_PIECES.map((style, index) => (
      // oxlint-disable-next-line react/no-array-index-key -- the pieces never change
      <span key={index} className="absolute top-6 animate-confetti-fall" style={style} />
    ))}
  </div>
);
