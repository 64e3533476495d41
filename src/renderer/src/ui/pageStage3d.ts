import { createStage } from '../../../models/stage.ts';

/** The page's one canvas for models; null where the computer can't draw any. */
export const pageStage = createStage({ powerPreference: 'low-power' });
