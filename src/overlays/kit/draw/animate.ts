import { reducedMotion } from './reducedMotion.ts';

/** Starts a keyframe animation; nothing when the viewer wants less motion: then put the end state in place at once. */
export const animate = (
  element: Element | null | undefined,
  keyframes: Keyframe[],
  options: KeyframeAnimationOptions,
): Animation | undefined => {
  if (!element || reducedMotion()) return undefined;
  try {
    return element.animate(keyframes, options);
  } catch {
    return undefined;
  }
};

/** A springy scale pop. It doesn't restart a style class, so a count-up may call it many times a second. */
export const punch = (element: Element | null | undefined, scale: number, duration = 260): void => {
  animate(element, [{ transform: `scale(${scale})` }, { transform: 'scale(1)' }], {
    duration,
    easing: 'cubic-bezier(.34, 1.56, .64, 1)',
  });
};

/** `punch` for a card that every gift of a rush would otherwise keep shaking. */
export const calmPunch = (
  duration = 280,
  gapMs = 80,
): ((element: Element | null | undefined, scale: number) => void) => {
  let last = -Infinity;
  return (element, scale) => {
    const now = performance.now();
    if (now - last < gapMs) return;
    last = now;
    punch(element, scale, duration);
  };
};
