import { createStage } from '../../../models/stage.ts';
import { behind } from '../data/launcher/behind.ts';

/** The page's one canvas for models; null where the computer can't draw any. */
export const pageStage = createStage({ powerPreference: 'low-power' });

if (pageStage) {
  pageStage.rest(behind.get());
  behind.subscribe(pageStage.rest);
}
