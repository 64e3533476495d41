import { ease } from '../../kit/kit.ts';
import type { Creature } from './school.ts';
import { clamp } from './tank.ts';

/** Where and how an animal is drawn: what makes it alive is all here. */
export const poseOf = (c: Creature, now: number) => {
  const t = now + c.ph;
  const isTurning = c.flipP < 1;
  let sx = isTurning ? c.flipFrom + (c.flipTo - c.flipFrom) * ease.inOutSine(c.flipP) : c.dir;
  let sy = isTurning ? 1 + 0.14 * Math.sin(Math.PI * c.flipP) : 1;
  let tilt = 0;
  let bob = 2 * Math.sin(1.3 * t);
  if (c.species.octo) {
    const pulse = Math.sin(2.2 * t);
    sx = 1 - 0.05 * pulse;
    sy *= 1 + 0.07 * pulse;
    bob = 5 * Math.sin(1.1 * t);
    tilt = 0.06 * Math.sin(0.8 * t);
  } else {
    const haste = Math.min(1, Math.abs(c.vx) / c.species.speed);
    tilt =
      Math.sign(sx) * clamp(c.vy / (2.2 * c.species.speed), -0.32, 0.32) +
      Math.sin(t * (3 + 5 * haste)) * (0.025 + 0.03 * haste);
    if (c.species.id === 'turtle') tilt += 0.05 * Math.sin(1.6 * t);
    if (c.species.id === 'puffer') {
      const breath = 1 + 0.04 * Math.sin(2.4 * t);
      sx *= breath;
      sy *= breath;
    }
  }
  let size = c.evoP < 1 ? c.growFrom + (1 - c.growFrom) * ease.outBack(c.evoP) : 1;
  if (c.wigP < 1) size *= 1 + 0.14 * Math.sin(Math.PI * c.wigP) * (1 - c.wigP);
  return { x: c.x, y: c.y + bob, tilt, sx: sx * size * (c.species.left ? -1 : 1), sy: sy * size };
};

export const drawCreature = (
  pen: CanvasRenderingContext2D,
  c: Creature,
  sprite: HTMLCanvasElement,
  now: number,
): void => {
  const { w, h } = c.species;
  const { x, y, tilt, sx, sy } = poseOf(c, now);
  pen.save();
  pen.globalAlpha = c.alpha;
  pen.translate(x, y);
  pen.rotate(tilt);
  pen.scale(sx, sy);
  pen.drawImage(sprite, -w / 2, -h / 2, w, h);
  if (c.evoP < 1) {
    pen.globalCompositeOperation = 'lighter';
    pen.globalAlpha = (1 - c.evoP) * 0.85 * c.alpha;
    pen.drawImage(sprite, -w / 2, -h / 2, w, h);
  }
  pen.restore();
};
