/** A device starts within this time, ms, unless the browser waits for a click. */
const START_MS = 1000;

let context: AudioContext | undefined;
let openedAt = 0;

/**
 * The page's audio device; none while the browser holds it back. Whatever is scheduled meanwhile would wait there, and
 * sound all at once with the first click: the alerts of hours.
 */
export const audioDevice = (): AudioContext | undefined => {
  if (!context) {
    context = new AudioContext();
    openedAt = performance.now();
  }
  if (context.state !== 'suspended') return context;
  context.resume().catch(() => {});
  return performance.now() - openedAt < START_MS ? context : undefined;
};
