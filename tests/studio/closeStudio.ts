import type { Page } from 'playwright-core';

/** Clicks the window's close button, which works even if a dialog is open. */
export async function closeStudio(studio: Page): Promise<void> {
  const closed = studio.waitForEvent('close');
  const button = studio.getByRole('button', { name: 'Close', exact: true }).first();
  // The window may close before Playwright has finished the click.
  await button.click().catch(() => {});
  await closed;
}
