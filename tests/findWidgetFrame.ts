import type { Frame, Page } from 'playwright-core';
import { expect } from 'vitest';

/** The frame of a widget or of the sound engine, wherever it lies in a page, once its page has run. */
export async function frameOf(page: Page, part: string): Promise<Frame> {
  const found = () => page.frames().find((frame) => frame.url().includes(part));
  await expect.poll(found).toBeTruthy();
  const frame = found() as Frame;
  await frame.waitForFunction(() => document.readyState === 'complete');
  return frame;
}
