import { ease, find, prefersReducedMotion, tween } from '../../kit/kit.ts';

/** Design pixels from its place on the king's head, and degrees */
export interface CrownPose {
  x: number;
  y: number;
  turn: number;
  scale: number;
}

export const SEATED: CrownPose = { x: 0, y: 0, turn: -6, scale: 1 };
/** Over the empty seat */
export const HOVERING: CrownPose = { x: 0, y: 92, turn: 0, scale: 0.92 };

export interface Flight {
  ease?: (k: number) => number;
  /** It turns evenly, as something that was thrown */
  isThrown?: boolean;
  done?: () => void;
}

export const throneCrown = () => {
  const element = find('.crown');
  let pose: CrownPose = { x: 0, y: 0, turn: 0, scale: 1 };
  let cancel = (): void => {};

  const put = (next: CrownPose): void => {
    pose = next;
    const { x, y, turn, scale } = next;
    element.style.transform = `translate(${x.toFixed(1)}px, ${y.toFixed(1)}px) rotate(${turn.toFixed(1)}deg) scale(${scale.toFixed(3)})`;
  };

  return {
    put,
    hover: (isHovering: boolean): void => void element.classList.toggle('hover', isHovering),
    fly(
      to: CrownPose,
      ms: number,
      { ease: easing = ease.outCubic, isThrown = false, done }: Flight = {},
    ): void {
      cancel();
      if (prefersReducedMotion()) {
        put(to);
        done?.();
        return;
      }
      const from = pose;
      const way = (key: keyof CrownPose, share: number): number => from[key] + (to[key] - from[key]) * share;
      cancel = tween(
        ms,
        (eased, k) =>
          put({
            x: way('x', eased),
            y: way('y', eased),
            turn: way('turn', isThrown ? k : eased),
            scale: way('scale', eased),
          }),
        { ease: easing, ...(done && { done }) },
      );
    },
  };
};
