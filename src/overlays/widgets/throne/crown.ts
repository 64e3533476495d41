import { ease, find, prefersReducedMotion, tween } from '../../kit/kit.ts';

/**
 * The crown's position, measured from its place on the king's head in design pixels, and its rotation in
 * degrees.
 */
export interface CrownPose {
  x: number;
  y: number;
  rotation: number;
  scale: number;
}

export const SEATED: CrownPose = { x: 0, y: 0, rotation: -6, scale: 1 };
/** The pose of the crown above the empty throne. */
export const HOVERING: CrownPose = { x: 0, y: 92, rotation: 0, scale: 0.92 };

export interface CrownFlightOptions {
  ease?: (elapsedShare: number) => number;
  /** The crown rotates evenly, like something that was thrown. */
  isThrown?: boolean;
  onEnd?: () => void;
}

export const createThroneCrown = () => {
  const element = find('.crown');
  let pose: CrownPose = { x: 0, y: 0, rotation: 0, scale: 1 };
  let cancelFlight = (): void => {};

  const setPose = (newPose: CrownPose): void => {
    pose = newPose;
    const { x, y, rotation, scale } = newPose;
    element.style.transform = `translate(${x.toFixed(1)}px, ${y.toFixed(1)}px) rotate(${rotation.toFixed(1)}deg) scale(${scale.toFixed(3)})`;
  };

  return {
    setPose,
    setHovering: (isHovering: boolean): void => void element.classList.toggle('hover', isHovering),
    fly(
      targetPose: CrownPose,
      durationMs: number,
      { ease: easing = ease.outCubic, isThrown = false, onEnd }: CrownFlightOptions = {},
    ): void {
      cancelFlight();
      if (prefersReducedMotion()) {
        setPose(targetPose);
        onEnd?.();
        return;
      }
      const startPose = pose;
      const interpolate = (key: keyof CrownPose, share: number): number =>
        startPose[key] + (targetPose[key] - startPose[key]) * share;
      cancelFlight = tween(
        durationMs,
        (eased, share) =>
          setPose({
            x: interpolate('x', eased),
            y: interpolate('y', eased),
            rotation: interpolate('rotation', isThrown ? share : eased),
            scale: interpolate('scale', eased),
          }),
        { ease: easing, ...(onEnd && { done: onEnd }) },
      );
    },
  };
};
