import type { PrizeEntry } from '../../kit/kit.ts';
import { createSvgElement } from './svgElement.ts';

// Draws the turning part of the wheel. Light and shadow aren't part of the drawing, because they must stay in
// place while the wheel turns.
//
// The drawing is 112 units wide, with its center at (0, 0). The wedges end at `WHEEL_RADIUS`. The rope and
// the pegs lie outside of it.
export const WHEEL_RADIUS = 47;
const INK = 'var(--ink-deep)';
const ROPE_RADIUS = WHEEL_RADIUS + 3.4;
const STRAND_COUNT = 132;

/** Returns a point on a circle, as in the path of an SVG. The angle is measured clockwise from the top. */
const getPoint = (degrees: number, radius: number): string => {
  const radians = (degrees * Math.PI) / 180;
  return `${(Math.sin(radians) * radius).toFixed(3)} ${(-Math.cos(radians) * radius).toFixed(3)}`;
};

const getSectorPath = (from: number, to: number): string =>
  `M0 0L${getPoint(from, WHEEL_RADIUS)}A${WHEEL_RADIUS} ${WHEEL_RADIUS} 0 0 1 ${getPoint(to, WHEEL_RADIUS)}Z`;

/** Returns the outline of a sector, moved inwards by `inset` units on all sides. */
const getBevelPath = (from: number, to: number, inset: number): string => {
  const halfAngle = ((to - from) * Math.PI) / 360;
  const radius = WHEEL_RADIUS - inset;
  const insetAngle = (Math.asin(inset / radius) * 180) / Math.PI;
  return `M${getPoint((from + to) / 2, inset / Math.sin(halfAngle))}L${getPoint(from + insetAngle, radius)}A${radius} ${radius} 0 0 1 ${getPoint(to - insetAngle, radius)}Z`;
};

const createRope = (): SVGElement[] => {
  const strands = Array.from({ length: STRAND_COUNT }, (_, i) => {
    const from = (i * 360) / STRAND_COUNT;
    return `M${getPoint(from, ROPE_RADIUS - 1.35)}Q${getPoint(from + 0.4, ROPE_RADIUS)} ${getPoint(from + 2.6, ROPE_RADIUS + 1.35)}`;
  });
  return [
    createSvgElement('circle', { r: ROPE_RADIUS, fill: 'none', stroke: INK, 'stroke-width': 5.6 }),
    createSvgElement('circle', { r: ROPE_RADIUS, fill: 'none', stroke: '#b5761c', 'stroke-width': 3.6 }),
    createSvgElement('path', {
      d: strands.join(''),
      fill: 'none',
      stroke: '#f6d27a',
      'stroke-width': 1.15,
      'stroke-linecap': 'round',
    }),
    createSvgElement('circle', {
      r: ROPE_RADIUS,
      fill: 'none',
      stroke: '#fff6d0',
      'stroke-width': 0.9,
      'stroke-opacity': 0.4,
    }),
  ];
};

const createPeg = (degrees: number): SVGElement =>
  createSvgElement(
    'g',
    { transform: `rotate(${degrees}) translate(0 ${-WHEEL_RADIUS - 0.9})` },
    createSvgElement('circle', { r: 1.25, fill: '#f7f2e6', stroke: INK, 'stroke-width': 0.42 }),
    createSvgElement('circle', { r: 0.62, fill: '#fff' }),
  );

export interface WheelFace {
  /** Colors a wedge. Without `color`, it gets the color of its prize again. */
  paint(wedge: number, color?: string): void;
  /** The element for the labels. It lies above the wedges and below the pegs. */
  labels: SVGGElement;
}

/** Adds the drawing of the wheel to `host`. */
export const createWheelFace = (host: Element, prizes: readonly PrizeEntry[]): WheelFace => {
  const wedgeAngle = 360 / prizes.length;
  const shapes = prizes.map((_, i) =>
    createSvgElement('path', {
      d: getSectorPath(i * wedgeAngle, (i + 1) * wedgeAngle),
      stroke: INK,
      'stroke-width': 0.55,
      'stroke-linejoin': 'round',
    }),
  );
  const paint: WheelFace['paint'] = (i, color = prizes[i]?.color) => {
    // Use a style property: whatever the URL contains, the browser reads it as a color and never as markup.
    if (color) shapes[i]?.style.setProperty('fill', color);
  };
  for (const i of prizes.keys()) paint(i);

  const labels = createSvgElement('g', { class: 'labels' });
  host.append(
    createSvgElement(
      'svg',
      { viewBox: '-56 -56 112 112' },
      createSvgElement(
        'defs',
        {},
        createSvgElement(
          'radialGradient',
          { id: 'dish' },
          createSvgElement('stop', { offset: 0.3, 'stop-color': '#fff', 'stop-opacity': 0.16 }),
          createSvgElement('stop', { offset: 0.74, 'stop-color': '#fff', 'stop-opacity': 0 }),
          createSvgElement('stop', { offset: 0.76, 'stop-color': '#0a0810', 'stop-opacity': 0 }),
          createSvgElement('stop', { offset: 1, 'stop-color': '#0a0810', 'stop-opacity': 0.34 }),
        ),
      ),
      ...createRope(),
      createSvgElement('circle', { r: WHEEL_RADIUS + 1, fill: INK }),
      ...shapes,
      createSvgElement('circle', { r: WHEEL_RADIUS, fill: 'url(#dish)' }),
      createSvgElement('path', {
        d: prizes.map((_, i) => getBevelPath(i * wedgeAngle, (i + 1) * wedgeAngle, 0.75)).join(''),
        fill: 'none',
        stroke: '#fff',
        'stroke-width': 0.5,
        'stroke-opacity': 0.3,
        'stroke-linejoin': 'round',
      }),
      labels,
      ...prizes.map((_, i) => createPeg(i * wedgeAngle)),
    ),
  );
  return { paint, labels };
};
