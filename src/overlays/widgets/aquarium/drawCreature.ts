import { ease } from '../../kit/kit.ts';
import type { Creature } from './school.ts';
import { clamp } from './tank.ts';

/** Returns the creature's position, rotation and scale at this time. Small movements make it look alive. */
export const getPose = (creature: Creature, now: number) => {
  const time = now + creature.ph;
  const isTurning = creature.flipP < 1;
  let scaleX = isTurning
    ? creature.flipFrom + (creature.flipTo - creature.flipFrom) * ease.inOutSine(creature.flipP)
    : creature.dir;
  let scaleY = isTurning ? 1 + 0.14 * Math.sin(Math.PI * creature.flipP) : 1;
  let tilt = 0;
  let bob = 2 * Math.sin(1.3 * time);
  if (creature.species.octo) {
    const pulse = Math.sin(2.2 * time);
    scaleX = 1 - 0.05 * pulse;
    scaleY *= 1 + 0.07 * pulse;
    bob = 5 * Math.sin(1.1 * time);
    tilt = 0.06 * Math.sin(0.8 * time);
  } else {
    const speedShare = Math.min(1, Math.abs(creature.vx) / creature.species.speed);
    tilt =
      Math.sign(scaleX) * clamp(creature.vy / (2.2 * creature.species.speed), -0.32, 0.32) +
      Math.sin(time * (3 + 5 * speedShare)) * (0.025 + 0.03 * speedShare);
    if (creature.species.id === 'turtle') tilt += 0.05 * Math.sin(1.6 * time);
    if (creature.species.id === 'puffer') {
      const breath = 1 + 0.04 * Math.sin(2.4 * time);
      scaleX *= breath;
      scaleY *= breath;
    }
  }
  let scale =
    creature.evoP < 1 ? creature.growFrom + (1 - creature.growFrom) * ease.outBack(creature.evoP) : 1;
  if (creature.wigP < 1) scale *= 1 + 0.14 * Math.sin(Math.PI * creature.wigP) * (1 - creature.wigP);
  return {
    x: creature.x,
    y: creature.y + bob,
    tilt,
    scaleX: scaleX * scale * (creature.species.left ? -1 : 1),
    scaleY: scaleY * scale,
  };
};

export const drawCreature = (
  pen: CanvasRenderingContext2D,
  creature: Creature,
  sprite: HTMLCanvasElement,
  now: number,
): void => {
  const { w, h } = creature.species;
  const { x, y, tilt, scaleX, scaleY } = getPose(creature, now);
  pen.save();
  pen.globalAlpha = creature.alpha;
  pen.translate(x, y);
  pen.rotate(tilt);
  pen.scale(scaleX, scaleY);
  pen.drawImage(sprite, -w / 2, -h / 2, w, h);
  if (creature.evoP < 1) {
    pen.globalCompositeOperation = 'lighter';
    pen.globalAlpha = (1 - creature.evoP) * 0.85 * creature.alpha;
    pen.drawImage(sprite, -w / 2, -h / 2, w, h);
  }
  pen.restore();
};
