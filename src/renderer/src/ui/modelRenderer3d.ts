import { createModelRenderer } from '../../../models/modelRenderer.ts';
import { isLauncherHidden } from '../data/launcher/isLauncherHidden.ts';

/** The page's one canvas for models; null where the computer can't draw any. */
export const modelRenderer = createModelRenderer({ powerPreference: 'low-power' });

if (modelRenderer) {
  modelRenderer.setPaused(isLauncherHidden.get());
  isLauncherHidden.subscribe(modelRenderer.setPaused);
}
