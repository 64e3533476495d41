/*
 * Draws the parts of the tank that don't move, in layers: the back, the scenery under water, and
 * the front. The helpers work on the pen's current path, so a trace must come directly before the
 * fill, stroke or clip that uses it. The back and front restore the pen when they clip; the
 * underwater scenery leaves its clip in place for the caller to undo.
 */
import { seedFrom } from '../../kit/kit.ts';
import { type Rgb, formatColor, mixColors } from './colors.ts';
import { SAND, TANK, sandY } from './tank.ts';

type Pen = CanvasRenderingContext2D;
type Point = readonly [x: number, y: number];

const INK = '#0a0810';

/**
 * `d` is the depth in the sand from 0 to 1, `s` the size, and `c` the color. The random numbers have a fixed
 * seed, so every copy of the widget shows the same pebbles.
 */
const PEBBLES = (() => {
  // The calls follow a fixed order, so one more or one fewer call per pebble would change all that
  // come after it.
  const random = seedFrom('aquarium-decor');
  const colors = ['#c99a5b', '#e8c98e', '#a9855a', '#f4e2b8', '#8d9aa8'] as const;
  return Array.from({ length: 46 }, () => ({
    x: 20 + 680 * random(),
    d: random(),
    s: 2 + 5 * random(),
    c: colors[Math.floor(5 * random())] ?? colors[0],
  }));
})();

/**
 * Each entry holds x, y, width, height and color. They are drawn in this order: the second rock
 * starts at 174, and so covers the right edge of the first, which ends at 185.
 */
const ROCKS = [
  [150, SAND + 8, 70, 44, '#7d8fa6'],
  [196, SAND + 12, 44, 30, '#93a4b8'],
  [455, SAND + 10, 58, 36, '#7d8fa6'],
  [676, SAND + 4, 52, 40, '#93a4b8'],
] as const;

/**
 * Includes `to` only if the steps meet it: from 14 to 706 in steps of 8 there are 87 values, the
 * last being 702.
 */
const createRange = (from: number, to: number, step: number): number[] =>
  Array.from({ length: Math.floor((to - from) / step) + 1 }, (_, i) => from + i * step);

/** Adds a box with round corners to the path. Browsers from before 2023 may lack `roundRect`. */
export const traceRoundBox = (
  pen: Pen,
  x: number,
  y: number,
  width: number,
  height: number,
  radius: number,
): void => {
  pen.beginPath();
  // Starts after the top left corner; each `arcTo` then adds the straight side and the next
  // corner. The radius should be at most half of the shorter side, or the arcs no longer fit.
  pen.moveTo(x + radius, y);
  pen.arcTo(x + width, y, x + width, y + height, radius);
  pen.arcTo(x + width, y + height, x, y + height, radius);
  pen.arcTo(x, y + height, x, y, radius);
  pen.arcTo(x, y, x + width, y, radius);
  pen.closePath();
};

/**
 * An inset moves each side inwards, so the size shrinks by twice as much. The radius shrinks too,
 * which keeps the corners parallel to the outer ones, but it stays at 4 or more.
 */
export const traceTankOutline = (pen: Pen, inset = 0): void => {
  const { x, y, width, height, radius } = TANK;
  traceRoundBox(
    pen,
    x + inset,
    y + inset,
    width - 2 * inset,
    height - 2 * inset,
    Math.max(4, radius - inset),
  );
};

/**
 * Position 0 lies at `from` and 1 at `to`. Beyond them the canvas continues the end colors.
 */
export const createVerticalGradient = (
  pen: Pen,
  from: number,
  to: number,
  ...colors: readonly (readonly [at: number, color: string])[]
): CanvasGradient => {
  const gradient = pen.createLinearGradient(0, from, 0, to);
  for (const [position, color] of colors) gradient.addColorStop(position, color);
  return gradient;
};

const fillPolygon = (pen: Pen, points: readonly Point[], fill: string | CanvasGradient): void => {
  pen.beginPath();
  // On an empty path the first `lineTo` only sets the starting point, so no `moveTo` is needed.
  for (const [x, y] of points) pen.lineTo(x, y);
  pen.closePath();
  pen.fillStyle = fill;
  pen.fill();
};

/**
 * Fills a plain rectangle across the tank. Its ends follow the round corners only if the caller
 * has clipped to the outline.
 */
const fillBand = (pen: Pen, y: number, height: number, fill: string | CanvasGradient): void => {
  pen.fillStyle = fill;
  pen.fillRect(TANK.x, y, TANK.width, height);
};

const strokePath = (pen: Pen, width: number, color: string): void => {
  pen.lineWidth = width;
  pen.strokeStyle = color;
  pen.stroke();
};

/** Draws what lies behind the water: the tank with its shadow, and the air above the surface. */
export const drawTankBack = (pen: Pen, scale: number): void => {
  pen.save();
  // Moves this copy of the outline down by 8, so its lower edge shows below the tank.
  pen.translate(0, 8);
  pen.fillStyle = INK;
  traceTankOutline(pen);
  pen.shadowColor = 'rgba(0,0,0,.45)';
  // Canvas shadows ignore the pen's transform, so blur and offset must be scaled by hand.
  pen.shadowBlur = 18 * scale;
  pen.shadowOffsetY = 10 * scale;
  pen.fill();
  pen.shadowColor = 'transparent';
  pen.fill();
  pen.restore();
  pen.save();
  traceTankOutline(pen);
  // A clip can only be undone by a restore, hence the save before it.
  pen.clip();
  fillBand(
    pen,
    30,
    66,
    createVerticalGradient(pen, 30, 86, [0, 'rgba(225,246,255,.30)'], [1, 'rgba(200,236,255,.20)']),
  );
  pen.restore();
};

/**
 * The shape reaches from 0.6 of the height above y to 0.3 below it: a rock 44 high goes from y -
 * 26.4 to y + 13.2. The sand, drawn later, covers any part that reaches below its surface.
 */
const drawRock = (pen: Pen, [x, y, width, height, color]: (typeof ROCKS)[number]): void => {
  pen.beginPath();
  pen.moveTo(x - width / 2, y + height * 0.3);
  pen.bezierCurveTo(
    x - width * 0.56,
    y - height * 0.3,
    x - width * 0.3,
    y - height * 0.62,
    x - width * 0.02,
    y - height * 0.6,
  );
  pen.bezierCurveTo(
    x + width * 0.34,
    y - height * 0.58,
    x + width * 0.58,
    y - height * 0.2,
    x + width / 2,
    y + height * 0.3,
  );
  pen.closePath();
  pen.fillStyle = createVerticalGradient(
    pen,
    y - height * 0.6,
    y + height * 0.3,
    [0, '#c3d0de'],
    [0.35, color],
    [1, '#56657c'],
  );
  pen.fill();
  strokePath(pen, 3, '#1b2533');
  pen.beginPath();
  pen.ellipse(x - width * 0.16, y - height * 0.32, width * 0.14, height * 0.09, -0.4, 0, 2 * Math.PI);
  pen.fillStyle = 'rgba(255,255,255,.4)';
  pen.fill();
};

const drawSand = (pen: Pen): void => {
  const surfacePoints = createRange(14, 706, 8).map((x): Point => [x, sandY(x)]);
  const sandGradient = createVerticalGradient(
    pen,
    418,
    472,
    [0, '#f7e2ad'],
    [0.5, '#e8c57f'],
    [1, '#c99c57'],
  );
  fillPolygon(pen, [[14, 476], ...surfacePoints, [706, 476]], sandGradient);
  // Traces the surface once more without the sides and the bottom, so the dark line runs along the
  // top edge alone.
  pen.beginPath();
  for (const [x, y] of surfacePoints) pen.lineTo(x, y);
  strokePath(pen, 3.5, '#3a2a12');
  for (let i = 0; i < 9; i++) {
    const x = 60 + 76 * i;
    // The ripples repeat in three rows, 18, 28 and 38 below the surface.
    const y = sandY(x) + 18 + 10 * (i % 3);
    pen.beginPath();
    pen.moveTo(x - 22, y);
    pen.quadraticCurveTo(x, y - 6, x + 22, y);
    strokePath(pen, 2, 'rgba(160,112,52,.35)');
  }
  for (const { x, d: depth, s: size, c: color } of PEBBLES) {
    pen.beginPath();
    // A depth of 0 lies 8 below the surface of the sand, a depth of 1 lies 36 below.
    pen.ellipse(x, sandY(x) + 8 + 28 * depth, size, 0.7 * size, 0, 0, 2 * Math.PI);
    pen.fillStyle = color;
    pen.fill();
    strokePath(pen, 1.2, 'rgba(58,42,18,.7)');
  }
};

/** Draws what is in the water behind the creatures: distant hills, rocks and sand. */
export const drawUnderwaterScenery = (pen: Pen, bottomColor: Rgb): void => {
  // The round line style and the clip outlast this function, so a caller that needs the whole
  // canvas again must save before and restore after.
  pen.lineJoin = pen.lineCap = 'round';
  traceTankOutline(pen);
  pen.clip();
  // Taking the absolute value of the first sine makes round hilltops with sharp valleys; y stays
  // between 350 and 404.
  const hills = createRange(20, 700, 24).map((x): Point => [
    x,
    390 - 26 * Math.abs(Math.sin(0.011 * x + 0.7)) - 14 * Math.sin(0.031 * x),
  ]);
  pen.globalAlpha = 0.55;
  fillPolygon(
    pen,
    [[20, 410], ...hills, [700, 450], [20, 450]],
    formatColor(mixColors(bottomColor, [0, 0, 0], 0.15)),
  );
  // Without this reset the rocks and the sand would be see-through like the hills.
  pen.globalAlpha = 1;
  const sideGradient = pen.createLinearGradient(TANK.x, 0, TANK.x + TANK.width, 0);
  // Dark at both walls and clear from 14% to 86% of the width. It is painted before the rocks and
  // sand, so those are not darkened.
  for (const position of [0, 1]) sideGradient.addColorStop(position, 'rgba(0,10,30,.32)');
  for (const position of [0.14, 0.86]) sideGradient.addColorStop(position, 'rgba(0,10,30,0)');
  fillBand(pen, 72, 420, sideGradient);
  for (const rock of ROCKS) drawRock(pen, rock);
  drawSand(pen);
  // The air stone, with its middle at x = 261. The page lets its bubbles rise from the same x, 4
  // above the top of this box.
  traceRoundBox(pen, 250, sandY(260) - 6, 22, 12, 5);
  pen.fillStyle = '#6c7a8c';
  pen.fill();
  strokePath(pen, 2.5, INK);
};

/** Draws what lies in front of the water: the glass, the hood and the stand. */
export const drawTankFront = (pen: Pen): void => {
  pen.save();
  traceTankOutline(pen);
  pen.clip();
  const drawReflection = (alpha: number, ...points: readonly Point[]) =>
    fillPolygon(pen, points, `rgba(255,255,255,${alpha})`);
  drawReflection(0.1, [48, 30], [106, 30], [36, 230], [10, 230]);
  drawReflection(0.06, [124, 30], [146, 30], [66, 260], [44, 260]);
  traceRoundBox(pen, 23, 48, 674, 422, 20);
  strokePath(pen, 2, 'rgba(255,255,255,.28)');
  // In the hood and the stand, the plain band must come first, as the thin light and dark lines
  // are painted over it.
  fillBand(pen, 30, 16, createVerticalGradient(pen, 30, 46, [0, '#3b3450'], [1, '#1b1726']));
  fillBand(pen, 32, 2, 'rgba(255,255,255,.22)');
  fillBand(pen, 42.5, 3, INK);
  fillBand(pen, 472, 20, createVerticalGradient(pen, 472, 492, [0, '#2e2840'], [1, '#14111c']));
  fillBand(pen, 469.5, 3, INK);
  fillBand(pen, 475, 2, 'rgba(255,255,255,.18)');
  pen.restore();
  traceTankOutline(pen, 3);
  strokePath(pen, 6, INK);
};
