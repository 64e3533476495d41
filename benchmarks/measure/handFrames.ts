import type { Page } from 'playwright-core';
import { frameCost } from './frameCost.ts';

interface Frames {
  runFrame(): void;
}

/** From here on display frames run only when they are asked for, 60 to a second. */
const takeOver = (): void => {
  let steps: FrameRequestCallback[] = [];
  let now = performance.now();
  window.requestAnimationFrame = (step) => steps.push(step);
  (window as unknown as Frames).runFrame = () => {
    const due = steps;
    steps = [];
    now += 1000 / 60;
    for (const step of due) step(now);
  };
};

const run = (frames: number): void => {
  const { runFrame } = window as unknown as Frames;
  for (let frame = 0; frame < frames; frame++) runFrame();
};

/** Runs a page's frames by hand: however busy the machine is, each comes and counts. */
export async function handFrames(page: Page) {
  await page.evaluate(takeOver);
  return {
    run: (frames: number) => page.evaluate(run, frames),
    /** ms of script for each */
    cost: (frames: number) => frameCost(page, run, frames),
  };
}
