import { whileSeen } from '../page/canvasView.ts';
import { replay } from './replay.ts';

/**
 * A light that crosses a `wk-shine` or a `wk-sweep` every so many ms. It runs for each crossing alone: an animation that
 * waits out of sight still asks for every frame.
 */
export const gleam = (element: Element, every: number, delay = 0): void => {
  setTimeout(() => whileSeen(every, () => replay(element, 'go')), delay);
};
