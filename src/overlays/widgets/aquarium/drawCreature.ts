/*
 * Turns a creature's state and the current time into a pose, and draws its sprite in that pose.
 * The pose is computed without changing the creature, so the movement depends only on the state
 * and time passed in. Drawing then applies position, tilt and scale in that order, and restores
 * the pen afterwards.
 */
import { ease } from '../../kit/kit.ts';
import type { Creature } from './fishSchool.ts';
import { clamp } from './tank.ts';

/** Returns the creature's position, rotation and scale at this time. Small movements make it look alive. */
export const getPose = (creature: Creature, now: number) => {
  const { species, dir, ph: phase, flipFrom, flipTo, growFrom } = creature;
  const { flipP: turnProgress, evoP: growthProgress, wigP: wiggleProgress } = creature;
  const time = now + phase;
  const isTurning = turnProgress < 1;
  // A turn from 1 to -1 passes through width 0 halfway, where the height peaks at 1.14.
  let scaleX = isTurning ? flipFrom + (flipTo - flipFrom) * ease.inOutSine(turnProgress) : dir;
  let scaleY = isTurning ? 1 + 0.14 * Math.sin(Math.PI * turnProgress) : 1;
  let tilt = 0;
  let verticalOffset = 2 * Math.sin(1.3 * time);
  if (species.octo) {
    const pulse = Math.sin(2.2 * time);
    // This replaces the turn's value, so `dir` doesn't mirror these species. They are narrowest
    // (0.95) when the pulse makes them tallest.
    scaleX = 1 - 0.05 * pulse;
    scaleY *= 1 + 0.07 * pulse;
    verticalOffset = 5 * Math.sin(1.1 * time);
    tilt = 0.06 * Math.sin(0.8 * time);
  } else {
    const speedShare = Math.min(1, Math.abs(creature.vx) / species.speed);
    // The tilt is applied after mirroring, so its sign must follow the direction. Otherwise a
    // creature facing left would raise its nose while sinking.
    tilt =
      Math.sign(scaleX) * clamp(creature.vy / (2.2 * species.speed), -0.32, 0.32) +
      Math.sin(time * (3 + 5 * speedShare)) * (0.025 + 0.03 * speedShare);
    if (species.id === 'turtle') tilt += 0.05 * Math.sin(1.6 * time);
    if (species.id === 'puffer') {
      const breath = 1 + 0.04 * Math.sin(2.4 * time);
      scaleX *= breath;
      scaleY *= breath;
    }
  }
  // `outBack` overshoots, so a growing creature is briefly larger than its final size.
  let scale = growthProgress < 1 ? growFrom + (1 - growFrom) * ease.outBack(growthProgress) : 1;
  if (wiggleProgress < 1) scale *= 1 + 0.14 * Math.sin(Math.PI * wiggleProgress) * (1 - wiggleProgress);
  return {
    x: creature.x,
    y: creature.y + verticalOffset,
    tilt,
    scaleX: scaleX * scale * (species.left ? -1 : 1),
    scaleY: scaleY * scale,
  };
};

export const drawCreature = (
  pen: CanvasRenderingContext2D,
  creature: Creature,
  sprite: HTMLCanvasElement,
  now: number,
): void => {
  const { species, alpha, evoP: growthProgress } = creature;
  const { w, h } = species;
  const { x, y, tilt, scaleX, scaleY } = getPose(creature, now);
  pen.save();
  pen.globalAlpha = alpha;
  pen.translate(x, y);
  pen.rotate(tilt);
  pen.scale(scaleX, scaleY);
  pen.drawImage(sprite, -w / 2, -h / 2, w, h);
  // A second, additive copy makes a growing creature glow. Its strength falls from 0.85 to 0 as
  // the growth ends.
  if (growthProgress < 1) {
    pen.globalCompositeOperation = 'lighter';
    pen.globalAlpha = (1 - growthProgress) * 0.85 * alpha;
    pen.drawImage(sprite, -w / 2, -h / 2, w, h);
  }
  pen.restore();
};
