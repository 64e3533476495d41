import { createElement, type ReactElement } from 'react';

/** A shape or a group of shapes. A drawing is 24 units wide and high, with the origin at the top left. */
export type Shape = ReactElement;
/** The shapes of a drawing. Later shapes cover earlier ones. */
export type Shapes = readonly (Shape | Shapes)[];
/** Drawings by key. They are functions, so that shapes are only created for drawings that are shown. */
export type Drawings = Readonly<Record<string, () => Shapes>>;

export const flattenShapes = (shapes: Shapes): Shape[] =>
  shapes.flatMap((shape) => ('type' in shape ? [shape] : flattenShapes(shape)));

export const INK = '#1c1c24';
export const TYRE = '#2b2f36';
export const STEEL = '#93a1ae';
export const SHINE = '#c3ced9';
export const WOOD = '#a56644';
export const PLANK = '#c07f52';
export const RED = '#ff4b4b';
export const ORANGE = '#ff9600';
export const GOLD = '#ffc800';
export const YELLOW = '#ffd23f';
export const GREEN = '#58cc02';
export const SKY = '#1cb0f6';
export const BLUE = '#3a8bff';
export const WIND = '#9fb0c4';
export const WHITE = '#ffffff';
export const HAY = '#f2b92e';
export const MUD = '#8a5a32';
export const LAVA = '#ff7a2a';
export const TEAL = '#22c3c9';
export const EGG = '#fff6e2';
export const PINK = '#ff8fc4';
/** For black objects. Light enough to be visible on dark panels. */
export const SOOT = '#4b5263';

export const disc = (x: number, y: number, r: number, fill: string, opacity?: number): Shape => (
  <circle cx={x} cy={y} r={r} fill={fill} opacity={opacity} />
);
export const oval = (x: number, y: number, rx: number, ry: number, fill: string, opacity?: number): Shape => (
  <ellipse cx={x} cy={y} rx={rx} ry={ry} fill={fill} opacity={opacity} />
);
export const box = (x: number, y: number, w: number, h: number, fill: string, cornerRadius = 1): Shape => (
  <rect x={x} y={y} width={w} height={h} rx={cornerRadius} fill={fill} />
);
export const filledPath = (fill: string, pathData: string, opacity?: number): Shape => (
  <path d={pathData} fill={fill} opacity={opacity} />
);
export const strokedPath = (stroke: string, pathData: string, width = 1.6, dash?: string): Shape => (
  <path
    d={pathData}
    stroke={stroke}
    strokeWidth={width}
    strokeDasharray={dash}
    strokeLinecap="round"
    strokeLinejoin="round"
  />
);
export const outlinedPath = (fill: string, stroke: string, pathData: string, width = 1): Shape => (
  <path d={pathData} fill={fill} stroke={stroke} strokeWidth={width} strokeLinejoin="round" />
);
export const ring = (x: number, y: number, r: number, stroke: string, width = 1.6, dash?: string): Shape => (
  <circle cx={x} cy={y} r={r} stroke={stroke} strokeWidth={width} strokeDasharray={dash} />
);
/** A ring in perspective, as an ellipse. */
export const ellipseRing = (
  x: number,
  y: number,
  rx: number,
  ry: number,
  stroke: string,
  width = 1.6,
): Shape => <ellipse cx={x} cy={y} rx={rx} ry={ry} stroke={stroke} strokeWidth={width} />;
const group = (transform: string, shapes: Shapes) =>
  createElement('g', { transform }, ...flattenShapes(shapes));
/** Rotates shapes clockwise around the center of the drawing. */
export const tilt = (degrees: number, ...shapes: Shapes) => group(`rotate(${degrees} 12 12)`, shapes);
/** Moves and scales shapes that are drawn around the origin. */
export const placeAt = (x: number, y: number, scale: number, ...shapes: Shapes) =>
  group(`translate(${x} ${y}) scale(${scale})`, shapes);

/**
 * A star with the given number of points. `depth` is the distance of its inner corners from the center, as a
 * part of `r`.
 */
export function star(x: number, y: number, r: number, fill: string, points = 5, depth = 0.45): Shape {
  const corners = Array.from({ length: points * 2 }, (_, corner) => {
    const radius = corner % 2 ? r * depth : r;
    const angle = (corner * Math.PI) / points;
    return `${(x + radius * Math.sin(angle)).toFixed(2)} ${(y - radius * Math.cos(angle)).toFixed(2)}`;
  });
  return filledPath(fill, `M${corners.join('L')}Z`);
}
export const explosion = (x: number, y: number, r: number) => [
  star(x, y, r, ORANGE, 9, 0.66),
  star(x, y, r * 0.6, YELLOW, 9, 0.66),
];
/** Two crossing strokes: a sparkle, or something added. */
export const plus = (x: number, y: number, size = 3, color = YELLOW, width = 1.3) =>
  strokedPath(color, `M${x - size / 2} ${y}h${size}M${x} ${y - size / 2}v${size}`, width);
export const minus = (x: number, y: number, size = 4, color = RED) =>
  strokedPath(color, `M${x - size / 2} ${y}h${size}`, 2);

/** A drop with its round part at (x, y) and its tip above. */
export const drop = (x: number, y: number, r: number, fill: string) =>
  filledPath(
    fill,
    `M${x} ${y - 2.1 * r}c${0.3 * r} ${0.8 * r} ${r} ${1.3 * r} ${r} ${2.1 * r}a${r} ${r} 0 0 1 ${-2 * r} 0c0 ${-0.8 * r} ${0.7 * r} ${-1.3 * r} ${r} ${-2.1 * r}Z`,
  );
export const flame = (x: number, y: number, r: number, outer = ORANGE, inner = YELLOW) => [
  drop(x, y, r, outer),
  drop(x, y + r * 0.3, r * 0.5, inner),
];
export const heart = (x: number, y: number, r: number, fill: string) =>
  filledPath(
    fill,
    `M${x} ${y + r}C${x - 2.2 * r} ${y - 0.3 * r} ${x - r} ${y - 1.6 * r} ${x} ${y - 0.5 * r}C${x + r} ${y - 1.6 * r} ${x + 2.2 * r} ${y - 0.3 * r} ${x} ${y + r}Z`,
  );
export const cloud = (x: number, y: number, r: number, fill: string) =>
  filledPath(
    fill,
    `M${x - r} ${y + 0.5 * r}a${0.45 * r} ${0.45 * r} 0 0 1 ${0.1 * r} ${-0.9 * r}a${0.6 * r} ${0.6 * r} 0 0 1 ${1.1 * r} ${-0.2 * r}a${0.5 * r} ${0.5 * r} 0 0 1 ${0.8 * r} ${1.1 * r}Z`,
  );
export const lightningBolt = (x: number, y: number, h: number, fill = YELLOW) =>
  filledPath(
    fill,
    `M${x + 0.12 * h} ${y - h / 2}l${-0.42 * h} ${0.56 * h}h${0.24 * h}l${-0.1 * h} ${0.44 * h}l${0.46 * h} ${-0.58 * h}h${-0.26 * h}Z`,
  );

/** A thick arrow that points up, or down if `signedHeight` is negative. */
export const arrow = (x: number, y: number, signedHeight: number, fill: string) => {
  const size = Math.abs(signedHeight);
  return filledPath(
    fill,
    `M${x} ${y - signedHeight / 2}l${0.45 * size} ${0.5 * signedHeight}h${-0.25 * size}v${0.5 * signedHeight}h${-0.4 * size}v${-0.5 * signedHeight}h${-0.25 * size}Z`,
  );
};
/**
 * Chevrons (arrowheads) below each other, the first at `y`. They are `rise` high; a negative `rise` makes
 * them point down.
 */
export const chevrons = (x: number, y: number, count: number, rise: number, color: string, width = 2.4) =>
  strokedPath(
    color,
    Array.from({ length: count }, (_, index) => `M${x - 4.5} ${y + index * 5}l4.5 ${-rise}l4.5 ${rise}`).join(
      '',
    ),
    width,
  );
/** Speed lines behind a moving object. */
export const speedLines = (x = 1.2, y = 12, gap = 3.6, length = 3.4) =>
  strokedPath(WIND, `M${x} ${y - gap}h${length}M${x} ${y}h${length * 0.7}M${x} ${y + gap}h${length}`, 1.2);

export const eyes = (x: number, y: number, gap: number, r = 1, color = INK) =>
  filledPath(
    color,
    [x - gap, x + gap]
      .map((eye) => `M${eye - r} ${y}a${r} ${r} 0 1 0 ${2 * r} 0a${r} ${r} 0 1 0 ${-2 * r} 0Z`)
      .join(''),
  );
export const smile = (x: number, y: number, w: number, color = INK) =>
  strokedPath(color, `M${x - w} ${y}q${w} ${w * 1.3} ${2 * w} 0`, 1.1);
export const angryBrows = (x: number, y: number, gap: number, color = INK) =>
  strokedPath(color, `M${x - gap - 1.4} ${y - 1}l2.4 1.3M${x + gap + 1.4} ${y - 1}l-2.4 1.3`, 1.1);

export const wheel = (x: number, y: number, r: number) => [disc(x, y, r, TYRE), disc(x, y, r * 0.5, SHINE)];

export const burningFuse = (x: number, y: number) => [
  strokedPath(PLANK, `M${x} ${y}q.3-2.6 2.8-2.6`, 1.2),
  star(x + 3.4, y - 2.8, 2, ORANGE, 6),
];
export const bomb = (x: number, y: number, r: number) => [
  disc(x, y, r, SOOT),
  disc(x - r * 0.35, y - r * 0.35, r * 0.22, SHINE),
  ...burningFuse(x + r * 0.5, y - r * 0.8),
];
export const dynamite = (x: number, y: number, w: number, h: number, count: number, red = RED) => [
  ...Array.from({ length: count }, (_, index) => box(x + index * (w + 0.5), y, w, h, red, 1)),
  box(x - 0.4, y + h * 0.42, count * (w + 0.5) + 0.3, h * 0.2, YELLOW, 0.5),
];
/** The ball that is the main character of some games. */
export const ball = (x: number, y: number, r: number) => [
  disc(x, y, r, TEAL),
  disc(x - r * 0.35, y - r * 0.4, r * 0.26, '#bff5f7'),
];
const PLAY_COLORS = ['#ff3344', '#1f8fff', '#ffd21e', '#3ecf5b', '#ff7ac0'];
/** Colored balls, as in a ball pit, at the given positions. */
export const balls = (r: number, ...places: readonly (readonly [number, number])[]) =>
  places.map(([x, y], index) => disc(x, y, r, PLAY_COLORS[index % PLAY_COLORS.length] ?? RED));
export const egg = (x: number, y: number, r: number, fill = EGG) =>
  filledPath(
    fill,
    `M${x} ${y - 1.3 * r}c${0.7 * r} 0 ${r} ${0.9 * r} ${r} ${1.4 * r}a${r} ${r} 0 0 1 ${-2 * r} 0c0 ${-0.5 * r} ${0.3 * r} ${-1.4 * r} ${r} ${-1.4 * r}Z`,
  );
export const crate = (x: number, y: number, size: number, fill = PLANK, slat = WOOD) => [
  box(x, y, size, size, fill, 0.8),
  strokedPath(
    slat,
    `M${x + 1} ${y + 1}L${x + size - 1} ${y + size - 1}M${x + 0.6} ${y + 0.6}h${size - 1.2}v${size - 1.2}h${1.2 - size}Z`,
    1.2,
  ),
];
export const block = (x: number, y: number, size: number, fill: string) => [
  box(x, y, size, size, fill, 1.2),
  filledPath(
    WHITE,
    `M${x + size * 0.15} ${y + size * 0.14}h${size * 0.7}v${size * 0.2}h${-size * 0.7}Z`,
    0.4,
  ),
];
export const bucket = (x: number, y: number, w: number, fill: string, rim = SHINE) => [
  filledPath(fill, `M${x} ${y}h${w}l${-0.14 * w} ${w * 0.95}h${-0.72 * w}Z`),
  box(x - 0.6, y - 0.8, w + 1.2, 1.8, rim, 0.9),
];
export const hayBale = (x: number, y: number, w: number, h: number) => [
  box(x, y, w, h, HAY, 1.2),
  strokedPath('#b5791a', `M${x + w * 0.3} ${y}v${h}M${x + w * 0.7} ${y}v${h}`, 1.1),
];
/** A pickup driving right, its load bed at the left. */
export const pickupTruck = (fill: string, y = 13) => [
  filledPath(fill, `M2 ${y + 1}h10v-5h4.5l3 4.6h1.3q1.4 0 1.4 1.4v3.4h-20.2Z`),
  filledPath('#bfeaff', `M13.6 ${y - 2.6}h2.2l2.2 3.4h-4.4Z`),
  ...wheel(6.5, y + 5.6, 2.6),
  ...wheel(17.6, y + 5.6, 2.6),
];
export const helicopter = (fill: string, y = 10) => [
  filledPath(fill, `M22 ${y - 3.6}v4l-7 1.4a5 4 0 0 1-5 3h-3.4a5 4.6 0 0 1 0-9.2h3.4a5 4 0 0 1 4.4 2.6Z`),
  filledPath('#bfeaff', `M2.6 ${y}a4 3.6 0 0 1 4-3.2v3.6Z`),
  strokedPath(SHINE, `M1.5 ${y - 7}h14M8.5 ${y - 7}v2.4`, 1.3),
];
export const chainLink = (x: number, y: number, w: number, h: number, color = STEEL) => (
  <rect x={x} y={y} width={w} height={h} rx={h / 2} stroke={color} strokeWidth={2} />
);
export const nail = (x: number, y: number, h: number) =>
  strokedPath('#9aa4ae', `M${x - 1.4} ${y}h2.8M${x} ${y}v${h}`, 1.5);
export const banknote = (x: number, y: number, w = 8) => [
  box(x, y, w, w * 0.55, '#4cc46a', 0.7),
  disc(x + w / 2, y + w * 0.275, w * 0.15, '#d8f7dd'),
];
export const letterA = (x: number, y: number, h: number, color: string) =>
  strokedPath(
    color,
    `M${x - h * 0.36} ${y + h / 2}L${x} ${y - h / 2}L${x + h * 0.36} ${y + h / 2}M${x - h * 0.2} ${y + h * 0.15}h${h * 0.4}`,
    1.8,
  );
export const parachute = (fill: string) => [
  filledPath(fill, 'M3 9.5a9 8 0 0 1 18 0q-2.25-2-4.5 0q-2.25-2-4.5 0q-2.25-2-4.5 0q-2.25-2-4.5 0Z'),
  strokedPath(SHINE, 'M3.5 9.5L12 16.5L20.5 9.5M9 9.5l3 7l3-7', 0.8),
];
export const ghost = (x: number, y: number, r: number, fill: string) => [
  filledPath(
    fill,
    `M${x - r} ${y + 1.3 * r}V${y}a${r} ${r} 0 0 1 ${2 * r} 0V${y + 1.3 * r}l${-0.5 * r} ${-0.4 * r}l${-0.5 * r} ${0.4 * r}l${-0.5 * r} ${-0.4 * r}Z`,
  ),
  oval(x, y + r * 0.05, r * 0.68, r * 0.6, '#ffe2c4'),
  eyes(x, y, r * 0.3, r * 0.16),
];
export const zombie = (x: number, y: number, r: number) => [
  box(x - r, y - r, 2 * r, 2 * r, '#8fd16a', r * 0.5),
  eyes(x, y - r * 0.15, r * 0.42, r * 0.27, WHITE),
  eyes(x, y - r * 0.15, r * 0.42, r * 0.12),
  strokedPath(INK, `M${x - r * 0.45} ${y + r * 0.5}h${r * 0.9}`, 0.9),
];

/** A small chick in side view, facing right, shaped like a bath duck. */
export const ChickFigure = ({
  x,
  y,
  scale = 1,
  color = '#ffc61a',
}: {
  x: number;
  y: number;
  scale?: number;
  color?: string;
}) =>
  placeAt(
    x,
    y,
    scale,
    filledPath(
      color,
      'M-4.2-1C-3-.5-1.5-.3 1-1C.8-3.5 2.2-5 4.2-5C6-5 7.2-3.9 7.4-2.5L9.5-1.9L7.3-.8C7 .2 6.6.8 6.3 1.4C6.3 4 4 5.2 1.2 5.2C-2.3 5.2-4.2 3-4.2-1Z',
    ),
    disc(5, -2.8, 0.55, INK),
    filledPath('#ff8a1e', 'M7.2-2.9L9.5-1.9L7.2-1Z'),
    strokedPath('#e0a200', 'M-1.5 1.2Q.8 3.8 3 1', 0.7),
  );
export const chick = (x: number, y: number, scale?: number, color?: string): Shape => (
  <ChickFigure x={x} y={y} scale={scale} color={color} />
);
