import { requestPausableFrame } from '../page/previewPause.ts';

export interface AnimationLoop {
  /** Starts the loop, unless it is running. Call this whenever something begins to move. */
  wake(): void;
  isRunning(): boolean;
}

export interface AnimationLoopOptions {
  /** The longest time that `step` gets. Otherwise everything would jump after the page was hidden. */
  maxStepSeconds?: number;
  /**
   * The time that `step` gets in the first frame after a pause, because there is no previous frame from which
   * it could be measured.
   */
  firstStepSeconds?: number;
  /** If `step` throws, the loop still continues. For animations that never end. */
  continuesAfterError?: boolean;
}

/** Whether `step` must be called again in the next frame. */
type IsStillMoving = boolean;

/**
 * Creates an animation loop. It calls `step` on every frame, until `step` returns false because nothing moves
 * any more. An endless loop would slow down the game, which runs on the same computer.
 */
export const createAnimationLoop = (
  step: (seconds: number, now: number) => IsStillMoving,
  { maxStepSeconds = 0.05, firstStepSeconds = 0, continuesAfterError = false }: AnimationLoopOptions = {},
): AnimationLoop => {
  let frameRequest = 0;
  let previousTime: number | undefined;
  /** Whether `wake` was called during the present frame. */
  let wasWokenDuringStep = false;

  const run = (now: number): void => {
    const seconds =
      previousTime === undefined
        ? firstStepSeconds
        : Math.min(maxStepSeconds, Math.max(0, now - previousTime) / 1000);
    previousTime = now;
    wasWokenDuringStep = false;
    let isMoving = continuesAfterError;
    try {
      isMoving = step(seconds, now) || wasWokenDuringStep;
    } finally {
      // Reset `frameRequest` even if `step` has thrown. Otherwise `wake` would assume that the loop is still
      // running.
      frameRequest = isMoving ? requestPausableFrame(run) : 0;
      if (!isMoving) previousTime = undefined;
    }
  };

  return {
    wake: () => {
      wasWokenDuringStep = true;
      frameRequest ||= requestPausableFrame(run);
    },
    isRunning: () => frameRequest !== 0,
  };
};
