import type { Frame } from 'playwright-core';

/** Returns the sound volume that the widget receives when its page loads. */
export const getWidgetVolume = (frame: Frame): Promise<unknown> =>
  frame.evaluate(() => new Promise((resolve) => window.gameAPI?.onSfxVolume(resolve)));
