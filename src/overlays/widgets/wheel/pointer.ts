import { getWedgeAt } from './spin.ts';

const CLICK_GAP_MS = 55;
/** Degrees a second at which a peg hits the pointer with full force */
const FULL_SPEED = 900;
/** How far a peg at full speed throws the pointer, degrees */
const MAX_KICK = 15;
/** A peg touches the pointer this many degrees before the top, and bends it this far before it slips past. */
const TOUCH_DEGREES = 4.4;
const MAX_BEND = 12;

export interface WheelPointer {
  /** The wheel spins: pegs that pass kick the pointer and click */
  kickByPegs(rotation: number, now: number): void;
  /** The pointer swings back; answers whether it still moves */
  swingBack(rotation: number): boolean;
  /** The wheel stands or drifts: the next spin's speed is measured afresh */
  resetSpeed(): void;
}

/** The pointer hangs over the rim and is pushed aside by the pegs, one between two wedges. */
export const createWheelPointer = (
  element: HTMLElement,
  wedges: number,
  click: (strength: number) => void,
): WheelPointer => {
  const wedgeAngle = 360 / wedges;
  let currentWedge = -1;
  let clickedAt = -Infinity;
  let kick = 0;
  let previousFrame: { rotation: number; now: number } | undefined;

  /** The nearer the next peg, the further it has pushed. */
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
      currentWedge = getWedgeAt(rotation, wedges);
      if (currentWedge === previousWedge || previousWedge < 0 || now - clickedAt < CLICK_GAP_MS) return;
      clickedAt = now;
      const strength = Math.min(1, Math.max(0.12, speed / FULL_SPEED));
      kick = Math.max(MAX_BEND, MAX_KICK * strength);
      click(strength);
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
