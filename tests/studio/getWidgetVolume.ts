import type { Frame } from 'playwright-core';

/** What a widget is told when its page has just loaded. */
export const volumeIn = (frame: Frame): Promise<unknown> =>
  frame.evaluate(() => new Promise((resolve) => window.gameAPI?.onSfxVolume(resolve)));
