import type { Frame, Page } from 'playwright-core';
import { expect } from 'vitest';

/**
 * Waits for a frame whose URL contains `urlPart`, such as a widget or the sound engine, and until its page
 * has loaded.
 */
export async function findWidgetFrame(page: Page, urlPart: string): Promise<Frame> {
  const findFrame = () => page.frames().find((frame) => frame.url().includes(urlPart));
  await expect.poll(findFrame).toBeTruthy();
  const frame = findFrame() as Frame;
  await frame.waitForFunction(() => document.readyState === 'complete');
  return frame;
}
