import { repeatUnlessPaused } from '../page/previewPause.ts';
import { replay } from './replay.ts';

/**
 * Lets a light cross a `wk-shine` or `wk-sweep` element, every `intervalMs`. It isn't an endless CSS
 * animation: that would take processor time in every frame, even while no light is visible.
 */
export const repeatShine = (element: Element, intervalMs: number, delayMs = 0): void => {
  setTimeout(() => repeatUnlessPaused(intervalMs, () => replay(element, 'go')), delayMs);
};
