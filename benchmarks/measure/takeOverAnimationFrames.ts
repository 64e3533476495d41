import type { Page } from 'playwright-core';
import { measureFrameTime } from './measureThreadTime.ts';

interface Frames {
  runFrame(): void;
}

/**
 * Replaces `requestAnimationFrame`: from now on, frames run only when `runFrame` is called. The time between
 * them is always 1/60 s.
 */
const replaceAnimationFrames = (): void => {
  let callbacks: FrameRequestCallback[] = [];
  let now = performance.now();
  window.requestAnimationFrame = (callback) => callbacks.push(callback);
  (window as unknown as Frames).runFrame = () => {
    const dueCallbacks = callbacks;
    callbacks = [];
    now += 1000 / 60;
    for (const callback of dueCallbacks) callback(now);
  };
};

const runFrames = (frames: number): void => {
  const { runFrame } = window as unknown as Frames;
  for (let frame = 0; frame < frames; frame++) runFrame();
};

/**
 * Takes control of a page's animation frames. So a certain number of frames can be measured, even if the
 * computer is busy.
 */
export async function takeOverAnimationFrames(page: Page) {
  await page.evaluate(replaceAnimationFrames);
  return {
    runFrames: (frames: number) => page.evaluate(runFrames, frames),
    /** Returns the time that the scripts need for each frame, in ms. */
    measureFrameTime: (frames: number) => measureFrameTime(page, runFrames, frames),
  };
}
