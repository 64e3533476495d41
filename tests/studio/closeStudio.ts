import type { Page } from 'playwright-core';

/** By the window's own button, which works over an open dialog too. */
export async function closeStudio(studio: Page): Promise<void> {
  const closed = studio.waitForEvent('close');
  const button = studio.getByRole('button', { name: 'Close', exact: true }).first();
  // The window may be gone before it has answered the click.
  await button.click().catch(() => {});
  await closed;
}
