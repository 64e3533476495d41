import { startTransition, useEffect, useState } from 'react';

/** The pictures in the window are painted by then. */
const LATER_MS = 150;
/** Long enough for a frame between two steps. */
const STEP_MS = 30;

/**
 * For what lies below the window: 0 at first, so that what the streamer sees comes at once, then up to `most`, so that
 * no step holds up a scroll that has begun.
 */
export function useSteps(most: number): number {
  const [step, setStep] = useState(0);
  useEffect(() => {
    if (step >= most) return;
    const timer = setTimeout(() => startTransition(() => setStep(step + 1)), step === 0 ? LATER_MS : STEP_MS);
    return () => clearTimeout(timer);
  }, [step, most]);
  return step;
}

/** The same in a single step. */
export const useLater = (): boolean => useSteps(1) > 0;
