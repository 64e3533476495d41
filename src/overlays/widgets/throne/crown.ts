import { ease, find, prefersReducedMotion, tween } from '../../kit/kit.ts';

/** Design pixels from its place on the king's head, and degrees */
export interface CrownPose {
  x: number;
  y: number;
  rotation: number;
  scale: number;
}

export const SEATED: CrownPose = { x: 0, y: 0, rotation: -6, scale: 1 };
/** Over the empty seat */
export const HOVERING: CrownPose = { x: 0, y: 92, rotation: 0, scale: 0.92 };

export interface FlightOptions {
  ease?: (k: number) => number;
  /** It turns evenly, as something that was thrown */
  isThrown?: boolean;
  onEnd?: () => void;
}

export const createThroneCrown = () => {
  const element = find('.crown');
  let pose: CrownPose = { x: 0, y: 0, rotation: 0, scale: 1 };
  let cancelFlight = (): void => {};

  const setPose = (newPose: CrownPose): void => {
    pose = newPose;
    const { x, y, rotation: turn, scale } = newPose;
    element.style.transform = `translate(${x.toFixed(1)}px, ${y.toFixed(1)}px) rotate(${turn.toFixed(1)}deg) scale(${scale.toFixed(3)})`;
  };

  return {
    put: setPose,
    setHovering: (isHovering: boolean): void => void element.classList.toggle('hover', isHovering),
    fly(
      to: CrownPose,
      ms: number,
      { ease: easing = ease.outCubic, isThrown = false, onEnd }: FlightOptions = {},
    ): void {
      cancelFlight();
      if (prefersReducedMotion()) {
        setPose(to);
        onEnd?.();
        return;
      }
      const from = pose;
      const interpolate = (key: keyof CrownPose, share: number): number => from[key] + (to[key] - from[key]) * share;
      cancelFlight = tween(
        ms,
        (eased, share) =>
          setPose({
            x: interpolate('x', eased),
            y: interpolate('y', eased),
            rotation: interpolate('turn', isThrown ? share : eased),
            scale: interpolate('scale', eased),
          }),
        { ease: easing, ...(onEnd && { done: onEnd }) },
      );
    },
  };
};
