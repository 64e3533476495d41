import { getWedgeAt } from './spin.ts';

const CLICK_GAP_MS = 55;
/** The speed of the wheel at which a peg hits the pointer with full force, in degrees per second. */
const FULL_SPEED = 900;
/** How far the pointer turns when a peg hits it with full force, in degrees. */
const MAX_KICK = 15;
/**
 * A peg touches the pointer this many degrees before it reaches the top. Until it slips past, it bends the
 * pointer by up to `MAX_BEND` degrees.
 */
const TOUCH_DEGREES = 4.4;
const MAX_BEND = 12;

export interface WheelPointer {
  /**
   * Call this for each frame of a spin. Each peg that has passed since the last call hits the pointer, with a
   * click.
   */
  kickByPegs(rotation: number, now: number): void;
  /** Lets the pointer swing back. Returns whether it is still moving. */
  swingBack(rotation: number): boolean;
  /** Call this when the wheel isn't spinning. The speed is then measured anew in the next spin. */
  resetSpeed(): void;
}

/**
 * The pointer at the top of the wheel. There is a peg between every two wedges, and each peg that passes
 * pushes the pointer aside.
 */
export const createWheelPointer = (
  element: HTMLElement,
  wedgeCount: number,
  playClick: (strength: number) => void,
): WheelPointer => {
  const wedgeAngle = 360 / wedgeCount;
  let currentWedge = -1;
  let clickedAt = -Infinity;
  let kick = 0;
  let previousFrame: { rotation: number; now: number } | undefined;

  /** Returns how far the next peg bends the pointer: the closer the peg, the further. */
  const getBend = (rotation: number): number => {
    const degreesToPeg = wedgeAngle - (((-rotation % wedgeAngle) + wedgeAngle) % wedgeAngle);
    return degreesToPeg < TOUCH_DEGREES ? MAX_BEND * (1 - degreesToPeg / TOUCH_DEGREES) : 0;
  };

  return {
    kickByPegs(rotation, now) {
      const speed = previousFrame
        ? (Math.abs(rotation - previousFrame.rotation) * 1000) / Math.max(1, now - previousFrame.now)
        : FULL_SPEED;
      previousFrame = { rotation, now };
      const previousWedge = currentWedge;
      currentWedge = getWedgeAt(rotation, wedgeCount);
      if (currentWedge === previousWedge || previousWedge < 0 || now - clickedAt < CLICK_GAP_MS) return;
      clickedAt = now;
      const strength = Math.min(1, Math.max(0.12, speed / FULL_SPEED));
      kick = Math.max(MAX_BEND, MAX_KICK * strength);
      playClick(strength);
    },
    swingBack(rotation) {
      kick *= 0.82;
      if (kick < 0.05) kick = 0;
      element.style.transform = `rotate(${Math.max(kick, getBend(rotation)).toFixed(2)}deg)`;
      return kick !== 0;
    },
    resetSpeed: () => {
      previousFrame = undefined;
    },
  };
};
