import { runSafely } from '../stream/events.ts';

export type Easing = (t: number) => number;

/** How far `outBack` overshoots: by 10 %. */
const BACK = 1.70158;

/**
 * Easing functions, from 0 to 1. `outBack`, `outElastic` and `outBounce` are for playful movements. For
 * numbers and bars, use `outCubic`, which never shows a value beyond the final one.
 */
export const ease = {
  linear: (t) => t,
  inQuad: (t) => t * t,
  outQuad: (t) => t * (2 - t),
  inCubic: (t) => t ** 3,
  outCubic: (t) => 1 - (1 - t) ** 3,
  inOutSine: (t) => -(Math.cos(Math.PI * t) - 1) / 2,
  outBack: (t) => 1 + (BACK + 1) * (t - 1) ** 3 + BACK * (t - 1) ** 2,
  outElastic: (t) =>
    t === 0 || t === 1 ? t : 2 ** (-10 * t) * Math.sin(((10 * t - 0.75) * 2 * Math.PI) / 3) + 1,
  outBounce: (t) => {
    const [center, height] =
      t < 1 / 2.75
        ? [0, 0]
        : t < 2 / 2.75
          ? [1.5, 0.75]
          : t < 2.5 / 2.75
            ? [2.25, 0.9375]
            : [2.625, 0.984375];
    return 7.5625 * (t - center / 2.75) ** 2 + height;
  },
} as const satisfies Record<string, Easing>;

/**
 * Calls `step` on every frame for `durationMs`, and then `done`. `step` gets the progress from 0 to 1, first
 * eased and then linear. Returns a function that cancels both.
 */
export const tween = (
  durationMs: number,
  step: (eased: number, progress: number) => void,
  { ease: easing = ease.outCubic, done }: { ease?: Easing; done?: () => void } = {},
): (() => void) => {
  let start: number | undefined;
  let isCancelled = false;
  let frameRequest = requestAnimationFrame(function run(now) {
    start ??= now;
    const progress = Math.min(1, Math.max(0, now - start) / Math.max(1, durationMs));
    if (progress < 1) frameRequest = requestAnimationFrame(run);
    runSafely(() => step(easing(progress), progress));
    if (progress === 1 && !isCancelled) done?.();
  });
  return () => {
    isCancelled = true;
    cancelAnimationFrame(frameRequest);
  };
};
