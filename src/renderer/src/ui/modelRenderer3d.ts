import { createModelRenderer } from '../../../models/modelRenderer.ts';
import { isLauncherHidden } from '../data/launcher/isLauncherHidden.ts';

/** Draws all 3D models of the page. Null if the computer can't draw 3D graphics. */
export const modelRenderer = createModelRenderer({ powerPreference: 'low-power' });

if (modelRenderer) {
  modelRenderer.setPaused(isLauncherHidden.get());
  isLauncherHidden.subscribe(modelRenderer.setPaused);
}
