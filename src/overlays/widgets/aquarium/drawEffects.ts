/*
 * Paints the bubbles and the short-lived effects. For each effect, a saved pen state and an empty
 * path are prepared before the function for its kind runs, so those functions can change alpha,
 * transform and path without undoing it. Bubbles are drawn without that protection and leave their
 * fill and stroke styles on the pen.
 */
import { ease } from '../../kit/kit.ts';
import type { Coin, Drop, Effects, Ring, Star } from './effects.ts';
import type { Water } from './water.ts';

type Pen = CanvasRenderingContext2D;

const addDisc = (pen: Pen, x: number, y: number, radius: number): void => {
  // Start where the arc starts. Otherwise a line would connect this disc to the previous one in
  // the same path.
  pen.moveTo(x + radius, y);
  pen.arc(x, y, Math.max(0, radius), 0, 2 * Math.PI);
};

const fillAndStroke = (pen: Pen, fill: string, lineWidth: number, strokeColor: string): void => {
  pen.fillStyle = fill;
  pen.fill();
  pen.lineWidth = lineWidth;
  pen.strokeStyle = strokeColor;
  pen.stroke();
};

/** Draws all bubbles as two paths. A path for each bubble would be much slower. */
export const drawBubbles = (pen: Pen, bubbles: ReturnType<Water['bubbles']>): void => {
  pen.beginPath();
  for (const { x, y, r: radius } of bubbles) addDisc(pen, x, y, radius);
  fillAndStroke(pen, 'rgba(255,255,255,.14)', 1.6, 'rgba(255,255,255,.78)');
  pen.beginPath();
  // Only bubbles with a radius of at least 2.5 get a highlight, up and to the left of their
  // center.
  for (const { x, y, r: radius } of bubbles)
    if (radius >= 2.5) addDisc(pen, x - 0.35 * radius, y - 0.35 * radius, 0.22 * radius);
  pen.fillStyle = 'rgba(255,255,255,.9)';
  pen.fill();
};

const drawCoin = (
  pen: Pen,
  { x0: startX, y0: startY, x1: endX, y1: endY, lift: arcHeight, s: radius }: Coin,
  progress: number,
  angle: number,
): void => {
  // The path is eased, but the arc uses the plain progress. Its lift is 0 at both ends and full at
  // 0.5, so the coin starts and lands exactly on its two points.
  const travelled = ease.inOutSine(progress);
  pen.translate(
    startX + (endX - startX) * travelled,
    startY + (endY - startY) * travelled - Math.sin(Math.PI * progress) * arcHeight,
  );
  // Narrowing the coin makes it seem to spin. The minimum of 0.25 keeps it visible when it is
  // edge-on.
  pen.scale(Math.max(0.25, Math.abs(Math.cos(angle))), 1);
  addDisc(pen, 0, 0, radius);
  fillAndStroke(pen, '#ffd23f', 1.8, '#5a3600');
  pen.beginPath();
  addDisc(pen, -0.3 * radius, -0.3 * radius, 0.28 * radius);
  pen.fillStyle = 'rgba(255,250,210,.9)';
  pen.fill();
};

const drawStar = (pen: Pen, { x, y, s: size, col: color }: Star, progress: number, angle: number): void => {
  // A star fades in during the first fifth and then fades out: at progress 0.6, alpha is 0.5 and
  // the radius 0.8 of its size.
  const alpha = progress < 0.2 ? progress / 0.2 : 1 - (progress - 0.2) / 0.8;
  const radius = size * (0.6 + 0.4 * alpha);
  // The curves bend in towards these points near the center, which gives four sharp tips.
  const waist = 0.16 * radius;
  pen.globalAlpha = alpha;
  pen.translate(x, y);
  pen.rotate(angle);
  pen.moveTo(0, -radius);
  pen.quadraticCurveTo(waist, -waist, radius, 0);
  pen.quadraticCurveTo(waist, waist, 0, radius);
  pen.quadraticCurveTo(-waist, waist, -radius, 0);
  pen.quadraticCurveTo(-waist, -waist, 0, -radius);
  fillAndStroke(pen, color, 1.4, 'rgba(10,8,16,.7)');
};

const drawRing = (
  pen: Pen,
  { x, y, r0: startRadius, r1: endRadius, col: color, flat: heightRatio }: Ring,
  progress: number,
): void => {
  // The ring grows fast at first, while it fades evenly and its line thins from 4 to 1.
  const radius = startRadius + (endRadius - startRadius) * ease.outCubic(progress);
  pen.globalAlpha = 1 - progress;
  pen.ellipse(x, y, radius, radius * heightRatio, 0, 0, 2 * Math.PI);
  pen.lineWidth = 3 * (1 - progress) + 1;
  pen.strokeStyle = color;
  pen.stroke();
};

const drawDrop = (pen: Pen, { x, y, s: radius }: Drop, progress: number): void => {
  // A drop fades only to half.
  pen.globalAlpha = 1 - progress / 2;
  addDisc(pen, x, y, radius);
  fillAndStroke(pen, '#e8fbff', 1, 'rgba(10,40,70,.6)');
};

export const drawEffects = (pen: Pen, items: ReturnType<Effects['items']>, now: number): void => {
  for (const [i, item] of items.entries()) {
    // A negative age means that the item is still waiting. Its progress would be negative too, and
    // give invalid alphas.
    if (item.t < 0) continue;
    const progress = item.t / item.dur;
    pen.save();
    pen.beginPath();
    // Adding the index gives neighboring items different angles, so they don't spin in step.
    if (item.k === 'coin') drawCoin(pen, item, progress, 9 * now + i);
    else if (item.k === 'star') drawStar(pen, item, progress, 2 * now + i);
    else if (item.k === 'ring') drawRing(pen, item, progress);
    else drawDrop(pen, item, progress);
    pen.restore();
  }
};
