import { ease } from '../../kit/kit.ts';
import type { Coin, Drop, Effects, Ring, Star } from './effects.ts';
import type { Water } from './water.ts';

type Pen = CanvasRenderingContext2D;

const disc = (pen: Pen, x: number, y: number, radius: number): void => {
  pen.moveTo(x + radius, y);
  pen.arc(x, y, Math.max(0, radius), 0, 2 * Math.PI);
};

const paint = (pen: Pen, fill: string, width: number, edge: string): void => {
  pen.fillStyle = fill;
  pen.fill();
  pen.lineWidth = width;
  pen.strokeStyle = edge;
  pen.stroke();
};

/** All at once: two paths, however many there are */
export const drawBubbles = (pen: Pen, bubbles: ReturnType<Water['bubbles']>): void => {
  pen.beginPath();
  for (const { x, y, r } of bubbles) disc(pen, x, y, r);
  paint(pen, 'rgba(255,255,255,.14)', 1.6, 'rgba(255,255,255,.78)');
  pen.beginPath();
  for (const { x, y, r } of bubbles) if (r >= 2.5) disc(pen, x - 0.35 * r, y - 0.35 * r, 0.22 * r);
  pen.fillStyle = 'rgba(255,255,255,.9)';
  pen.fill();
};

const drawCoin = (pen: Pen, { x0, y0, x1, y1, lift, s }: Coin, k: number, spin: number): void => {
  const way = ease.inOutSine(k);
  pen.translate(x0 + (x1 - x0) * way, y0 + (y1 - y0) * way - Math.sin(Math.PI * k) * lift);
  pen.scale(Math.max(0.25, Math.abs(Math.cos(spin))), 1);
  disc(pen, 0, 0, s);
  paint(pen, '#ffd23f', 1.8, '#5a3600');
  pen.beginPath();
  disc(pen, -0.3 * s, -0.3 * s, 0.28 * s);
  pen.fillStyle = 'rgba(255,250,210,.9)';
  pen.fill();
};

const drawStar = (pen: Pen, { x, y, s, col }: Star, k: number, turn: number): void => {
  const alpha = k < 0.2 ? k / 0.2 : 1 - (k - 0.2) / 0.8;
  const z = s * (0.6 + 0.4 * alpha);
  const c = 0.16 * z;
  pen.globalAlpha = alpha;
  pen.translate(x, y);
  pen.rotate(turn);
  pen.moveTo(0, -z);
  pen.quadraticCurveTo(c, -c, z, 0);
  pen.quadraticCurveTo(c, c, 0, z);
  pen.quadraticCurveTo(-c, c, -z, 0);
  pen.quadraticCurveTo(-c, -c, 0, -z);
  paint(pen, col, 1.4, 'rgba(10,8,16,.7)');
};

const drawRing = (pen: Pen, { x, y, r0, r1, col, flat }: Ring, k: number): void => {
  const radius = r0 + (r1 - r0) * ease.outCubic(k);
  pen.globalAlpha = 1 - k;
  pen.ellipse(x, y, radius, radius * flat, 0, 0, 2 * Math.PI);
  pen.lineWidth = 3 * (1 - k) + 1;
  pen.strokeStyle = col;
  pen.stroke();
};

const drawDrop = (pen: Pen, { x, y, s }: Drop, k: number): void => {
  pen.globalAlpha = 1 - k / 2;
  disc(pen, x, y, s);
  paint(pen, '#e8fbff', 1, 'rgba(10,40,70,.6)');
};

export const drawEffects = (pen: Pen, items: ReturnType<Effects['all']>, now: number): void => {
  for (const [i, item] of items.entries()) {
    if (item.t < 0) continue;
    const k = item.t / item.dur;
    pen.save();
    pen.beginPath();
    if (item.k === 'coin') drawCoin(pen, item, k, 9 * now + i);
    else if (item.k === 'star') drawStar(pen, item, k, 2 * now + i);
    else if (item.k === 'ring') drawRing(pen, item, k);
    else drawDrop(pen, item, k);
    pen.restore();
  }
};
