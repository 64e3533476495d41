import { nextFrame } from '../page/canvasView.ts';

export interface FrameLoop {
  /** Starts the loop unless it runs; call it whenever something begins to move */
  wake(): void;
  running(): boolean;
}

export interface FrameLoopOptions {
  /** The longest step, so that a page that stood still doesn't jump */
  maxSeconds?: number;
  /** The step of the first frame after a sleep, whose idle time must not count */
  firstSeconds?: number;
  /** For a picture that moves for the page's life: it goes on after a frame that throws, instead of until the next wake */
  isLasting?: boolean;
}

/**
 * Display frames that stop by themselves: a page that moves only after events costs the game beside it nothing in
 * between. The step answers whether anything still moves.
 */
export const frameLoop = (
  step: (seconds: number, now: number) => boolean,
  { maxSeconds = 0.05, firstSeconds = 0, isLasting = false }: FrameLoopOptions = {},
): FrameLoop => {
  let frame = 0;
  let last: number | undefined;
  let woken = false;

  const run = (now: number): void => {
    const seconds = last === undefined ? firstSeconds : Math.min(maxSeconds, Math.max(0, now - last) / 1000);
    last = now;
    woken = false;
    let moving = isLasting;
    try {
      moving = step(seconds, now) || woken;
    } finally {
      // Even when drawing fails, or no later event could start the loop again.
      frame = moving ? nextFrame(run) : 0;
      if (!moving) last = undefined;
    }
  };

  return {
    wake: () => {
      woken = true;
      frame ||= nextFrame(run);
    },
    running: () => frame !== 0,
  };
};
