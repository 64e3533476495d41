import { startTransition, useEffect, useState } from 'react';

/** After this delay, the browser has painted the images in the visible part of the page. */
const FIRST_STEP_DELAY_MS = 150;
/** Lets the browser paint a frame between two steps. */
const STEP_INTERVAL_MS = 30;

/**
 * Lets a page render in steps. Returns 0 at first, then counts up to `maxStep`. Render the visible part of
 * the page in step 0, and more of the rest with each step. So the visible part appears sooner, and scrolling
 * isn't blocked by a long render.
 */
export function useIncreasingRenderStep(maxStep: number): number {
  const [step, setStep] = useState(0);
  useEffect(() => {
    if (step >= maxStep) return;
    const timer = setTimeout(
      () => startTransition(() => setStep(step + 1)),
      step === 0 ? FIRST_STEP_DELAY_MS : STEP_INTERVAL_MS,
    );
    return () => clearTimeout(timer);
  }, [step, maxStep]);
  return step;
}

/** Like `useIncreasingRenderStep` with a single step: false at first, then true. */
export const useIsAfterFirstPaint = (): boolean => useIncreasingRenderStep(1) > 0;
