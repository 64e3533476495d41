import type { PrizeEntry } from '../../kit/kit.ts';
import { draw } from './draw.ts';

/*
 * The wheel's drawing is 112 units wide around (0, 0); its wedges reach to the radius R, rope and pegs lie outside.
 * Only what looks the same from every side is painted here: light and shadow stay in place while the wheel turns.
 */
export const R = 47;
const INK = 'var(--ink-deep)';
const ROPE = R + 3.4;
/** Divides the rope into whole strands */
const STRANDS = 132;

/** A point at an angle clockwise from 12 o'clock. */
const at = (degrees: number, radius: number): string => {
  const radians = (degrees * Math.PI) / 180;
  return `${(Math.sin(radians) * radius).toFixed(3)} ${(-Math.cos(radians) * radius).toFixed(3)}`;
};

const sector = (from: number, to: number): string => `M0 0L${at(from, R)}A${R} ${R} 0 0 1 ${at(to, R)}Z`;

/** A sector drawn `inset` units inside another's edges. */
const bevel = (from: number, to: number, inset: number): string => {
  const half = ((to - from) * Math.PI) / 360;
  const radius = R - inset;
  const slack = (Math.asin(inset / radius) * 180) / Math.PI;
  return `M${at((from + to) / 2, inset / Math.sin(half))}L${at(from + slack, radius)}A${radius} ${radius} 0 0 1 ${at(to - slack, radius)}Z`;
};

const rope = (): SVGElement[] => {
  const strands = Array.from({ length: STRANDS }, (_, i) => {
    const from = (i * 360) / STRANDS;
    return `M${at(from, ROPE - 1.35)}Q${at(from + 0.4, ROPE)} ${at(from + 2.6, ROPE + 1.35)}`;
  });
  return [
    draw('circle', { r: ROPE, fill: 'none', stroke: INK, 'stroke-width': 5.6 }),
    draw('circle', { r: ROPE, fill: 'none', stroke: '#b5761c', 'stroke-width': 3.6 }),
    draw('path', {
      d: strands.join(''),
      fill: 'none',
      stroke: '#f6d27a',
      'stroke-width': 1.15,
      'stroke-linecap': 'round',
    }),
    draw('circle', { r: ROPE, fill: 'none', stroke: '#fff6d0', 'stroke-width': 0.9, 'stroke-opacity': 0.4 }),
  ];
};

const peg = (degrees: number): SVGElement =>
  draw(
    'g',
    { transform: `rotate(${degrees}) translate(0 ${-R - 0.9})` },
    draw('circle', { r: 1.25, fill: '#f7f2e6', stroke: INK, 'stroke-width': 0.42 }),
    draw('circle', { r: 0.62, fill: '#fff' }),
  );

export interface WheelFace {
  /** Paints a wedge; without a color, in its own */
  paint(wedge: number, color?: string): void;
  /** Where the labels go, between the wedges and the pegs */
  labels: SVGGElement;
}

/** Draws the turning part of the wheel into its element. */
export const wheelFace = (host: Element, prizes: readonly PrizeEntry[]): WheelFace => {
  const wedge = 360 / prizes.length;
  const shapes = prizes.map((_, i) =>
    draw('path', {
      d: sector(i * wedge, (i + 1) * wedge),
      stroke: INK,
      'stroke-width': 0.55,
      'stroke-linejoin': 'round',
    }),
  );
  const paint: WheelFace['paint'] = (i, color = prizes[i]?.color) => {
    // A property, so that a color from the address is never anything but a color.
    if (color) shapes[i]?.style.setProperty('fill', color);
  };
  for (const i of prizes.keys()) paint(i);

  const labels = draw('g', { class: 'labels' });
  host.append(
    draw(
      'svg',
      { viewBox: '-56 -56 112 112' },
      draw(
        'defs',
        {},
        draw(
          'radialGradient',
          { id: 'dish' },
          draw('stop', { offset: 0.3, 'stop-color': '#fff', 'stop-opacity': 0.16 }),
          draw('stop', { offset: 0.74, 'stop-color': '#fff', 'stop-opacity': 0 }),
          draw('stop', { offset: 0.76, 'stop-color': '#0a0810', 'stop-opacity': 0 }),
          draw('stop', { offset: 1, 'stop-color': '#0a0810', 'stop-opacity': 0.34 }),
        ),
      ),
      ...rope(),
      draw('circle', { r: R + 1, fill: INK }),
      ...shapes,
      draw('circle', { r: R, fill: 'url(#dish)' }),
      draw('path', {
        d: prizes.map((_, i) => bevel(i * wedge, (i + 1) * wedge, 0.75)).join(''),
        fill: 'none',
        stroke: '#fff',
        'stroke-width': 0.5,
        'stroke-opacity': 0.3,
        'stroke-linejoin': 'round',
      }),
      labels,
      ...prizes.map((_, i) => peg(i * wedge)),
    ),
  );
  return { paint, labels };
};
