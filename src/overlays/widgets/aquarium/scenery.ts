import { seedFrom } from '../../kit/kit.ts';
import { type Rgb, cssOf, mixRgb } from './colors.ts';
import { SAND, TANK, sandY } from './tank.ts';

type Pen = CanvasRenderingContext2D;
type Point = readonly [x: number, y: number];

const INK = '#0a0810';

/** Every copy of the widget shows the same ones. */
const PEBBLES = (() => {
  const draw = seedFrom('aquarium-decor');
  const colors = ['#c99a5b', '#e8c98e', '#a9855a', '#f4e2b8', '#8d9aa8'] as const;
  return Array.from({ length: 46 }, () => ({
    x: 20 + 680 * draw(),
    d: draw(),
    s: 2 + 5 * draw(),
    c: colors[Math.floor(5 * draw())] ?? colors[0],
  }));
})();

const ROCKS = [
  [150, SAND + 8, 70, 44, '#7d8fa6'],
  [196, SAND + 12, 44, 30, '#93a4b8'],
  [455, SAND + 10, 58, 36, '#7d8fa6'],
  [676, SAND + 4, 52, 40, '#93a4b8'],
] as const;

const steps = (from: number, to: number, step: number): number[] =>
  Array.from({ length: Math.floor((to - from) / step) + 1 }, (_, i) => from + i * step);

/** Browsers before 2023 have no boxes with round corners. */
export const roundBox = (pen: Pen, x: number, y: number, w: number, h: number, r: number): void => {
  pen.beginPath();
  pen.moveTo(x + r, y);
  pen.arcTo(x + w, y, x + w, y + h, r);
  pen.arcTo(x + w, y + h, x, y + h, r);
  pen.arcTo(x, y + h, x, y, r);
  pen.arcTo(x, y, x + w, y, r);
  pen.closePath();
};

export const tankOutline = (pen: Pen, inset = 0): void => {
  const { x, y, width, height, round } = TANK;
  roundBox(pen, x + inset, y + inset, width - 2 * inset, height - 2 * inset, Math.max(4, round - inset));
};

export const downward = (
  pen: Pen,
  from: number,
  to: number,
  ...colors: readonly (readonly [at: number, color: string])[]
): CanvasGradient => {
  const shade = pen.createLinearGradient(0, from, 0, to);
  for (const [at, color] of colors) shade.addColorStop(at, color);
  return shade;
};

const polygon = (pen: Pen, points: readonly Point[], fill: string | CanvasGradient): void => {
  pen.beginPath();
  for (const [x, y] of points) pen.lineTo(x, y);
  pen.closePath();
  pen.fillStyle = fill;
  pen.fill();
};

const band = (pen: Pen, y: number, height: number, fill: string | CanvasGradient): void => {
  pen.fillStyle = fill;
  pen.fillRect(TANK.x, y, TANK.width, height);
};

const line = (pen: Pen, width: number, color: string): void => {
  pen.lineWidth = width;
  pen.strokeStyle = color;
  pen.stroke();
};

/** Behind the water: the tank's body with its shadow, and the air */
export const drawBack = (pen: Pen, scale: number): void => {
  pen.save();
  pen.translate(0, 8);
  pen.fillStyle = INK;
  tankOutline(pen);
  pen.shadowColor = 'rgba(0,0,0,.45)';
  pen.shadowBlur = 18 * scale;
  pen.shadowOffsetY = 10 * scale;
  pen.fill();
  pen.shadowColor = 'transparent';
  pen.fill();
  pen.restore();
  pen.save();
  tankOutline(pen);
  pen.clip();
  band(pen, 30, 66, downward(pen, 30, 86, [0, 'rgba(225,246,255,.30)'], [1, 'rgba(200,236,255,.20)']));
  pen.restore();
};

const drawRock = (pen: Pen, [x, y, w, h, color]: (typeof ROCKS)[number]): void => {
  pen.beginPath();
  pen.moveTo(x - w / 2, y + h * 0.3);
  pen.bezierCurveTo(x - w * 0.56, y - h * 0.3, x - w * 0.3, y - h * 0.62, x - w * 0.02, y - h * 0.6);
  pen.bezierCurveTo(x + w * 0.34, y - h * 0.58, x + w * 0.58, y - h * 0.2, x + w / 2, y + h * 0.3);
  pen.closePath();
  pen.fillStyle = downward(pen, y - h * 0.6, y + h * 0.3, [0, '#c3d0de'], [0.35, color], [1, '#56657c']);
  pen.fill();
  line(pen, 3, '#1b2533');
  pen.beginPath();
  pen.ellipse(x - w * 0.16, y - h * 0.32, w * 0.14, h * 0.09, -0.4, 0, 2 * Math.PI);
  pen.fillStyle = 'rgba(255,255,255,.4)';
  pen.fill();
};

const drawSand = (pen: Pen): void => {
  const top = steps(14, 706, 8).map((x): Point => [x, sandY(x)]);
  const sand = downward(pen, 418, 472, [0, '#f7e2ad'], [0.5, '#e8c57f'], [1, '#c99c57']);
  polygon(pen, [[14, 476], ...top, [706, 476]], sand);
  pen.beginPath();
  for (const [x, y] of top) pen.lineTo(x, y);
  line(pen, 3.5, '#3a2a12');
  for (let k = 0; k < 9; k++) {
    const x = 60 + 76 * k;
    const y = sandY(x) + 18 + 10 * (k % 3);
    pen.beginPath();
    pen.moveTo(x - 22, y);
    pen.quadraticCurveTo(x, y - 6, x + 22, y);
    line(pen, 2, 'rgba(160,112,52,.35)');
  }
  for (const { x, d, s, c } of PEBBLES) {
    pen.beginPath();
    pen.ellipse(x, sandY(x) + 8 + 28 * d, s, 0.7 * s, 0, 0, 2 * Math.PI);
    pen.fillStyle = c;
    pen.fill();
    line(pen, 1.2, 'rgba(58,42,18,.7)');
  }
};

/** In the water, behind everybody: far hills, rocks and sand */
export const drawMiddle = (pen: Pen, deep: Rgb): void => {
  pen.lineJoin = pen.lineCap = 'round';
  tankOutline(pen);
  pen.clip();
  const hills = steps(20, 700, 24).map((x): Point => [
    x,
    390 - 26 * Math.abs(Math.sin(0.011 * x + 0.7)) - 14 * Math.sin(0.031 * x),
  ]);
  pen.globalAlpha = 0.55;
  polygon(pen, [[20, 410], ...hills, [700, 450], [20, 450]], cssOf(mixRgb(deep, [0, 0, 0], 0.15)));
  pen.globalAlpha = 1;
  const sides = pen.createLinearGradient(TANK.x, 0, TANK.x + TANK.width, 0);
  for (const at of [0, 1]) sides.addColorStop(at, 'rgba(0,10,30,.32)');
  for (const at of [0.14, 0.86]) sides.addColorStop(at, 'rgba(0,10,30,0)');
  band(pen, 72, 420, sides);
  for (const rock of ROCKS) drawRock(pen, rock);
  drawSand(pen);
  roundBox(pen, 250, sandY(260) - 6, 22, 12, 5);
  pen.fillStyle = '#6c7a8c';
  pen.fill();
  line(pen, 2.5, INK);
};

/** Before the water: glass, hood and stand */
export const drawFront = (pen: Pen): void => {
  pen.save();
  tankOutline(pen);
  pen.clip();
  const streak = (alpha: number, ...points: readonly Point[]) =>
    polygon(pen, points, `rgba(255,255,255,${alpha})`);
  streak(0.1, [48, 30], [106, 30], [36, 230], [10, 230]);
  streak(0.06, [124, 30], [146, 30], [66, 260], [44, 260]);
  roundBox(pen, 23, 48, 674, 422, 20);
  line(pen, 2, 'rgba(255,255,255,.28)');
  band(pen, 30, 16, downward(pen, 30, 46, [0, '#3b3450'], [1, '#1b1726']));
  band(pen, 32, 2, 'rgba(255,255,255,.22)');
  band(pen, 42.5, 3, INK);
  band(pen, 472, 20, downward(pen, 472, 492, [0, '#2e2840'], [1, '#14111c']));
  band(pen, 469.5, 3, INK);
  band(pen, 475, 2, 'rgba(255,255,255,.18)');
  pen.restore();
  tankOutline(pen, 3);
  line(pen, 6, INK);
};
