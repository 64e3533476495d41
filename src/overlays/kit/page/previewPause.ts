import { isBridgeMessage } from '../../../shared/scenes/frameMessages.ts';
import { preview } from './identity.ts';

// Pauses the animations of widget previews on Studio's canvas, to save processor time. A preview is paused
// - while Studio lies behind other windows;
// - after `IDLE_AFTER_MS` without an event in the preview or a message from Studio.
// A widget on the stream is never paused. There, the functions below behave as if there were no pause.

/** A preview is idle after this time without an event or a message from Studio, in ms. */
const IDLE_AFTER_MS = 12_000;
/**
 * How often to check whether an idle preview may be paused at this moment, in ms. See `canPauseNow`.
 */
const PAUSE_CHECK_MS = 50;

/** Screen pixels per px of the page. */
let previewZoom = 1;
let isStudioHidden = false;
let isIdle = false;
let idleTimer: number | undefined;
let isPaused = false;
/** The callbacks that `requestPausableFrame` got while the preview was paused. */
const callbacksWaitingForResume: FrameRequestCallback[] = [];
const pausedAnimations: Animation[] = [];
const zoomListeners: (() => void)[] = [];

/**
 * Pauses only the animations that are running now. Later ones, such as the entrance of a gift, still play:
 * the streamer may see them, because other windows may cover only a part of Studio.
 */
const pauseAnimations = (): void => {
  const runningAnimations = document.getAnimations().filter(({ playState }) => playState === 'running');
  for (const animation of runningAnimations) animation.pause();
  pausedAnimations.push(...runningAnimations);
};
const resumeAnimations = (): void => {
  for (const animation of pausedAnimations.splice(0)) {
    // If an animation was cancelled meanwhile, because its class was removed, `play` would start it again.
    if (animation.playState === 'paused') animation.play();
  }
  for (const callback of callbacksWaitingForResume.splice(0)) requestAnimationFrame(callback);
};
const pauseOrResumeAnimations = (): void => {
  const shouldPause = isStudioHidden || isIdle;
  if (shouldPause === isPaused) return;
  isPaused = shouldPause;
  if (isPaused) pauseAnimations();
  else resumeAnimations();
};

/**
 * Whether an idle preview may be paused at this moment. By default, it waits until entrances and exits have
 * ended, and only endless animations are running.
 */
let canPauseNow = (): boolean =>
  document
    .getAnimations()
    .every(
      ({ playState, effect }) => playState !== 'running' || effect?.getComputedTiming().endTime === Infinity,
    );
/**
 * Sets when an idle preview may be paused. For a widget that is often empty, such as fireworks: its preview
 * should be paused while something can be seen.
 */
export const setPreviewPauseCondition = (condition: () => boolean): void => void (canPauseNow = condition);

const pauseAsSoonAsPossible = (): void => {
  // If the preview is already paused, nothing moves. So there is no need to wait for `canPauseNow`.
  isIdle = isPaused || canPauseNow();
  if (!isIdle) idleTimer = window.setTimeout(pauseAsSoonAsPossible, PAUSE_CHECK_MS);
  // Endless animations may have started since the page was paused.
  else if (isPaused) pauseAnimations();
  else pauseOrResumeAnimations();
};
/** Resumes the preview until it is idle again. Called for every event and every message from Studio. */
export const resumePreviewUntilIdle = (): void => {
  if (!preview) return;
  clearTimeout(idleTimer);
  idleTimer = window.setTimeout(pauseAsSoonAsPossible, IDLE_AFTER_MS);
  isIdle = false;
  pauseOrResumeAnimations();
};

if (preview) {
  resumePreviewUntilIdle();
  window.addEventListener('message', ({ source, data }: MessageEvent<unknown>) => {
    if (source !== window.parent || !isBridgeMessage(data) || data.__zl !== 'canvas') return;
    isStudioHidden = data.isResting;
    resumePreviewUntilIdle();
    if (data.scale !== previewZoom) {
      previewZoom = data.scale;
      for (const listener of zoomListeners) listener();
    }
  });
}

/**
 * The zoom of the preview on Studio's canvas, in screen pixels per px of the page. Always 1 on the stream.
 */
export const getPreviewZoom = (): number => previewZoom;
export const onPreviewZoomChange = (listener: () => void): void => void zoomListeners.push(listener);

/** Like `requestAnimationFrame`, but while the preview is paused, the callback waits until it resumes. */
export const requestPausableFrame = (callback: FrameRequestCallback): number =>
  isPaused ? callbacksWaitingForResume.push(callback) : requestAnimationFrame(callback);

/**
 * Like `setInterval`, but skips its calls while the preview is paused. For decorations and demos. Returns a
 * function that ends the repetition.
 */
export const repeatUnlessPaused = (intervalMs: number, callback: () => void): (() => void) => {
  const timer = setInterval(() => {
    if (!isPaused) callback();
  }, intervalMs);
  return () => clearInterval(timer);
};
