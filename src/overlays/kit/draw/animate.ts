import { isOnScreen } from '../page/isOnScreen.ts';
import { createRateLimit } from '../show/rateLimit.ts';
import { prefersReducedMotion } from './prefersReducedMotion.ts';

/**
 * Starts an animation. Returns undefined if nothing will move, because the system asks for reduced motion or
 * because the frame is off screen. The caller must then apply the animation's last frame itself.
 */
export const animate = (
  element: Element | null | undefined,
  keyframes: Keyframe[],
  options: KeyframeAnimationOptions,
): Animation | undefined => {
  if (!element || prefersReducedMotion() || !isOnScreen()) return undefined;
  try {
    return element.animate(keyframes, options);
  } catch {
    return undefined;
  }
};

/**
 * A punch: the element jumps to the size `startScale`, and springs back to its normal size. This is cheap
 * enough to be called several times a second.
 */
export const punch = (element: Element | null | undefined, startScale: number, durationMs = 260): void => {
  animate(element, [{ transform: `scale(${startScale})` }, { transform: 'scale(1)' }], {
    duration: durationMs,
    easing: 'cubic-bezier(.34, 1.56, .64, 1)',
  });
};

/**
 * Creates a `punch` that ignores calls within `gapMs`. Otherwise a rush of gifts would keep the card shaking.
 */
export const createRateLimitedPulse = (
  durationMs = 280,
  gapMs = 80,
): ((element: Element | null | undefined, scale: number) => void) => {
  const canPulse = createRateLimit(gapMs);
  return (element, scale) => {
    if (canPulse()) punch(element, scale, durationMs);
  };
};

/** The positions during `shake`: x and y in px, and the time as a share of the animation. */
const SHAKE_POSITIONS = [
  [-7, 4, 0.12],
  [6, -5, 0.26],
  [-5, -2, 0.4],
  [4, 3, 0.56],
  [-2, 1, 0.72],
  [1, 0, 0.86],
] as const;

/** Shakes a whole widget. A strength of 1 suits a hit that everybody should notice, and 2 a knockout. */
export const shake = (element: Element | null | undefined, strength = 1): void => {
  const restPosition = { transform: 'translate(0, 0)' };
  const moves = SHAKE_POSITIONS.map(([x, y, offset]) => ({
    transform: `translate(${x * strength}px, ${y * strength}px)`,
    offset,
  }));
  // Without `add`, this would replace the element's own transform, and with it its position and scale.
  animate(element, [restPosition, ...moves, restPosition], { duration: 420, composite: 'add' });
};
