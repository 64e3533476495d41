import { repeatUnlessPaused } from '../page/previewPause.ts';
import { replay } from './replay.ts';

/**
 * Lets a light cross a `wk-shine` or `wk-sweep` element every so many ms. The animation only runs during a
 * crossing: an endless one would request every frame, even while the light is out of sight.
 */
export const repeatShine = (element: Element, every: number, delay = 0): void => {
  setTimeout(() => repeatUnlessPaused(every, () => replay(element, 'go')), delay);
};
