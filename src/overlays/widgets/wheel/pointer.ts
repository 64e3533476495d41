import { wedgeAt } from './spin.ts';

const CLICK_GAP_MS = 55;
/** Degrees a second at which a peg hits the pointer with full force */
const FULL_SPEED = 900;
/** How far a peg at full speed throws the pointer, degrees */
const KICK = 15;
/** A peg touches the pointer this many degrees before the top, and bends it this far before it slips past. */
const TOUCH = 4.4;
const BEND = 12;

export interface WheelPointer {
  /** The wheel spins: pegs that pass kick the pointer and click */
  spin(rotation: number, now: number): void;
  /** The pointer swings back; answers whether it still moves */
  swing(rotation: number): boolean;
  /** The wheel stands or drifts: the next spin's speed is measured afresh */
  rest(): void;
}

/** The pointer hangs over the rim and is pushed aside by the pegs, one between two wedges. */
export const wheelPointer = (
  element: HTMLElement,
  wedges: number,
  click: (strength: number) => void,
): WheelPointer => {
  const wedge = 360 / wedges;
  let under = -1;
  let clickedAt = -Infinity;
  let kick = 0;
  let last: { rotation: number; now: number } | undefined;

  /** The nearer the next peg, the further it has pushed. */
  const bent = (rotation: number): number => {
    const toPeg = wedge - (((-rotation % wedge) + wedge) % wedge);
    return toPeg < TOUCH ? BEND * (1 - toPeg / TOUCH) : 0;
  };

  return {
    spin(rotation, now) {
      const speed = last
        ? (Math.abs(rotation - last.rotation) * 1000) / Math.max(1, now - last.now)
        : FULL_SPEED;
      last = { rotation, now };
      const passed = under;
      under = wedgeAt(rotation, wedges);
      if (under === passed || passed < 0 || now - clickedAt < CLICK_GAP_MS) return;
      clickedAt = now;
      const strength = Math.min(1, Math.max(0.12, speed / FULL_SPEED));
      kick = Math.max(BEND, KICK * strength);
      click(strength);
    },
    swing(rotation) {
      kick *= 0.82;
      if (kick < 0.05) kick = 0;
      element.style.transform = `rotate(${Math.max(kick, bent(rotation)).toFixed(2)}deg)`;
      return kick !== 0;
    },
    rest: () => {
      last = undefined;
    },
  };
};
