import { type GiftTriggerHit, find, prefersReducedMotion, replay, setAvatar } from '../../kit/kit.ts';
import type { BallPosition } from './drop.ts';
import { BOARD, HOPPER_Y } from './pegGrid.ts';

/** What a falling ball shows: the viewer's profile picture, the gift's picture, or nothing. */
export type BallLook = 'avatar' | 'gift' | 'plain';

const GHOST_COUNT = 5;
/** How long a ball stays squashed after it has hit something, in ms. */
const SQUASH_MS = 120;

/**
 * Shows the picture of a ball, or hides it if the balls are plain. Returns whether it is the gift's picture.
 * `onError` is called if that picture can't be loaded.
 */
export const showBallPicture = (
  picture: HTMLImageElement,
  look: BallLook,
  { gift, avatar, nick }: GiftTriggerHit,
  onError: () => void = () => {},
): boolean => {
  picture.hidden = look === 'plain';
  picture.onerror = null;
  if (look === 'plain') return false;
  if (look === 'gift' && gift.image) {
    picture.onerror = () => {
      picture.hidden = true;
      onError();
    };
    picture.src = gift.image;
    return true;
  }
  setAvatar(picture, avatar, nick);
  return false;
};

export interface Ball {
  setViewer(hit: GiftTriggerHit): void;
  /** The ball waits in the hopper, with a question mark on it. */
  returnToHopper(): void;
  /** Lets the ball fade out, or removes it at once. */
  hide(isInstant?: boolean): void;
  moveTo(position: BallPosition, now: number, scale?: number): void;
  /**
   * Squashes the ball for a moment, because it has hit something. `angle`: the direction of the hit, in
   * radians.
   */
  squash(strength: number, angle: number, now: number): void;
  /**
   * Draws a trail behind a ball that falls fast. `getPositionAt` returns where the ball was so many seconds
   * ago.
   */
  drawTrail(getPositionAt: (secondsAgo: number) => BallPosition): void;
  clearTrail(): void;
}

export const createBall = (element: HTMLElement, look: BallLook): Ball => {
  const face = find('.face', element);
  const picture = find<HTMLImageElement>('img', element);
  const ghosts = Array.from({ length: GHOST_COUNT }, () => document.createElement('i'));
  const isMotionReduced = prefersReducedMotion();
  let impact = { strength: 0, angle: 0, startedAt: 0 };
  find('.trail').append(...ghosts);

  const clearTrail = (): void => {
    for (const ghost of ghosts) ghost.style.opacity = '0';
  };
  const moveTo: Ball['moveTo'] = ({ x, y, rotation }, now, scale = 1) => {
    const squashShare = isMotionReduced
      ? 0
      : impact.strength * Math.max(0, 1 - (now - impact.startedAt) / SQUASH_MS) ** 2;
    const scaleX = (1 - 0.24 * squashShare) * scale;
    const scaleY = (1 + 0.15 * squashShare) * scale;
    const angle = squashShare > 0.002 ? impact.angle : 0;
    element.style.transform = `translate(${x.toFixed(2)}px, ${y.toFixed(2)}px) rotate(${angle.toFixed(3)}rad) scale(${scaleX.toFixed(3)}, ${scaleY.toFixed(3)}) rotate(${(-angle).toFixed(3)}rad)`;
    face.style.transform = `rotate(${rotation.toFixed(3)}rad)`;
  };

  return {
    moveTo,
    clearTrail,
    setViewer(hit) {
      element.classList.remove('idle', 'gone', 'atOnce', 'pop');
      element.classList.toggle(
        'gift',
        showBallPicture(picture, look, hit, () => element.classList.remove('gift')),
      );
      impact.strength = 0;
    },
    returnToHopper() {
      clearTrail();
      picture.hidden = true;
      element.classList.remove('gone', 'atOnce', 'gift');
      element.classList.add('idle');
      moveTo({ x: BOARD.middle, y: HOPPER_Y, rotation: 0 }, Infinity);
      replay(element, 'pop');
      setTimeout(() => element.classList.remove('pop'), 400);
    },
    hide(isInstant = false) {
      element.classList.toggle('atOnce', isInstant);
      element.classList.add('gone');
    },
    squash(strength, angle, now) {
      impact = { strength, angle, startedAt: now };
    },
    drawTrail(getPositionAt) {
      const [position, previousPosition] = [getPositionAt(0), getPositionAt(1 / 60)];
      const speed = Math.hypot(position.x - previousPosition.x, position.y - previousPosition.y);
      const strength = isMotionReduced ? 0 : Math.min(1, Math.max(0, (speed - 1.2) / 6));
      for (const [i, ghost] of ghosts.entries()) {
        const { x, y } = getPositionAt((i + 1) / 30);
        const nearness = 1 - (i + 1) / (GHOST_COUNT + 1);
        ghost.style.opacity = (0.42 * strength * nearness).toFixed(3);
        ghost.style.transform = `translate(${x.toFixed(2)}px, ${y.toFixed(2)}px) scale(${(0.42 + 0.5 * nearness).toFixed(3)})`;
      }
    },
  };
};
