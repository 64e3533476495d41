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

const TURN_AWAY_MS = 150;

export interface CardTurn {
  /** Turns the card over: `paint` writes the new side while the card stands edge-on, then `after` runs */
  to(paint: () => void, after?: () => void): void;
  /** The new side isn't painted yet; whatever it will show can still change */
  pending(): boolean;
}

/** Turns a card on each change of holder. A turn that cuts another short paints only the last. */
export const cardTurn = (card: HTMLElement): CardTurn => {
  let away: Animation | undefined;
  let swap = 0;

  return {
    to(paint, after) {
      clearTimeout(swap);
      swap = 0;
      away?.cancel();
      away = animate(
        card,
        [
          { transform: 'perspective(600px) rotateX(0deg)', opacity: 1 },
          { transform: 'perspective(600px) rotateX(88deg)', opacity: 0.4 },
        ],
        { duration: TURN_AWAY_MS, easing: 'ease-in', fill: 'forwards' },
      );
      if (!away) {
        paint();
        after?.();
        return;
      }
      swap = window.setTimeout(() => {
        swap = 0;
        // The held end frame would apply again after the second half and leave the card invisible.
        away?.cancel();
        away = undefined;
        paint();
        animate(
          card,
          [
            { transform: 'perspective(600px) rotateX(-90deg)', opacity: 0 },
            { transform: 'perspective(600px) rotateX(14deg)', opacity: 1, offset: 0.6 },
            { transform: 'perspective(600px) rotateX(0deg)', opacity: 1 },
          ],
          { duration: 420, easing: 'cubic-bezier(.3, 1.1, .5, 1)' },
        );
        after?.();
      }, TURN_AWAY_MS);
    },
    pending: () => swap !== 0,
  };
};
