import { isBridgeMessage } from '../../../shared/scenes/frameMessages.ts';
import { preview } from './identity.ts';

/*
 * How Studio's canvas shows this page: as a small picture, which stands still while Studio lies behind other windows, and
 * when nothing has happened for a while. On the stream a page is always whole and awake.
 */

/** So long after the last event, or the last word from Studio. Somebody who only looks has seen it move by then. ms */
const AWAKE_MS = 12_000;
const POSE_MS = 50;

let scale = 1;
let isBehind = false;
let isDozing = false;
let dozing: number | undefined;
let resting = false;
const held: FrameRequestCallback[] = [];
const paused: Animation[] = [];
const followers: (() => void)[] = [];

/** A gift that comes meanwhile still makes its entrance: part of the canvas may be in view. */
const rest = (): void => {
  const moving = document.getAnimations().filter(({ playState }) => playState === 'running');
  for (const animation of moving) animation.pause();
  paused.push(...moving);
};
const wake = (): void => {
  for (const animation of paused.splice(0)) {
    // One whose class has gone meanwhile would begin anew.
    if (animation.playState === 'paused') animation.play();
  }
  for (const step of held.splice(0)) requestAnimationFrame(step);
};
const settle = (): void => {
  const isStill = isBehind || isDozing;
  if (isStill === resting) return;
  resting = isStill;
  if (resting) rest();
  else wake();
};

/** Nothing is on its way in or out */
let isPose = (): boolean =>
  document
    .getAnimations()
    .every(
      ({ playState, effect }) => playState !== 'running' || effect?.getComputedTiming().endTime === Infinity,
    );
/** For a page that would stand there empty: says when it shows what it is for */
export const posesWhen = (isGood: () => boolean): void => void (isPose = isGood);

const doze = (): void => {
  // A page that rests already comes to no better pose.
  isDozing = resting || isPose();
  if (!isDozing) dozing = window.setTimeout(doze, POSE_MS);
  // What has begun since the page came to rest would go on and on.
  else if (resting) rest();
  else settle();
};
/** Something happens here */
export const stir = (): void => {
  if (!preview) return;
  clearTimeout(dozing);
  dozing = window.setTimeout(doze, AWAKE_MS);
  isDozing = false;
  settle();
};

if (preview) {
  stir();
  window.addEventListener('message', ({ source, data }: MessageEvent<unknown>) => {
    if (source !== window.parent || !isBridgeMessage(data) || data.__zl !== 'canvas') return;
    isBehind = data.isResting;
    stir();
    if (data.scale !== scale) {
      scale = data.scale;
      for (const follow of followers) follow();
    }
  });
}

/** Screen pixels to one of the page's own */
export const shownScale = (): number => scale;
export const onShownScale = (follow: () => void): void => void followers.push(follow);

/** `requestAnimationFrame`, once the page is awake */
export const nextFrame = (step: FrameRequestCallback): number =>
  resting ? held.push(step) : requestAnimationFrame(step);

/** `setInterval` for what is only there to be seen. Answers the way to stop it */
export const whileSeen = (ms: number, step: () => void): (() => void) => {
  const timer = setInterval(() => {
    if (!resting) step();
  }, ms);
  return () => clearInterval(timer);
};
