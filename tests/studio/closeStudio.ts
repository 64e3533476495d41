import type { Page } from 'playwright-core';

/** Clicks the window's close button, which works even if a dialog is open. */
export async function closeStudio(studio: Page): Promise<void> {
  const closed = studio.waitForEvent('close');
  const button = studio.getByRole('button', { name: 'Close', exact: true }).first();
  // Ignore an error of the click: the window may close before Playwright has finished it.
  await button.click().catch(() => {});
  await closed;
}
