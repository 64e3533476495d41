import { isBridgeMessage } from '../../../shared/scenes/frameMessages.ts';
import { preview } from './identity.ts';

/*
 * How Studio's canvas shows this page: as a small picture, which stands still while Studio lies behind other windows.
 * On the stream a page is always whole and awake.
 */
let scale = 1;
let resting = false;
const held: FrameRequestCallback[] = [];
let paused: Animation[] = [];
const followers: (() => void)[] = [];

/** A gift that comes meanwhile still makes its entrance: part of the canvas may be in view. */
const rest = (): void => {
  paused = document.getAnimations().filter(({ playState }) => playState === 'running');
  for (const animation of paused) animation.pause();
};
const wake = (): void => {
  for (const animation of paused.splice(0)) animation.play();
  for (const step of held.splice(0)) requestAnimationFrame(step);
};

if (preview) {
  window.addEventListener('message', ({ source, data }: MessageEvent<unknown>) => {
    if (source !== window.parent || !isBridgeMessage(data) || data.__zl !== 'canvas') return;
    if (data.isResting !== resting) {
      resting = data.isResting;
      if (resting) rest();
      else wake();
    }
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
