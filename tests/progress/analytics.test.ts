import { expect, test } from 'vitest';
import { pseudoLocalizePage } from '../../src/renderer/src/gallery/pseudoLocalizePage.ts';
import { createComputers, signIn } from '../createComputers.ts';
import { lookAt } from '../ui/lookAt.ts';

const EMAIL = 'mia@example.com';
const SUMMARY = 'POST /rest/v1/rpc/gift_earnings_summary';

test('a year of streams is told by range, point and game, and stays while the services are gone', async () => {
  const computers = await createComputers();
  try {
    const { control } = computers.services;
    await computers.signUp(EMAIL);
    control.setFlag('coach', true);
    const launcher = await computers.openLauncher('desk');
    const { page } = launcher;
    await signIn(launcher, EMAIL);
    await page.getByRole('button', { name: 'Analytics', exact: true }).click();
    await page.getByText('No stream data yet').waitFor();

    control.addYear(EMAIL);
    const range = (name: string) => page.getByRole('tab', { name, exact: true }).click();
    const chart = page.getByRole('slider', { name: 'Diamonds' });
    const points = async () => Number(await chart.getAttribute('aria-valuemax')) + 1;
    // The slow answer to a range that was chosen in between stands under no other.
    control.addFault({ on: SUMMARY, delayMs: 700 });
    let answers = 0;
    page.on('response', (answer) => {
      if (answer.url().endsWith('gift_earnings_summary')) answers += 1;
    });
    await range('30 days');
    await range('7 days');
    await expect.poll(points).toBe(7);
    await expect.poll(() => answers).toBe(2);
    await page.evaluate(() => new Promise((next) => requestAnimationFrame(() => setTimeout(next))));
    expect(await points()).toBe(7);
    await range('All time');
    await expect.poll(points).toBe(365);

    // The chart is read by keyboard as well.
    await chart.focus();
    await chart.press('Home');
    const first = await chart.getAttribute('aria-valuetext');
    await chart.press('ArrowRight');
    expect(await chart.getAttribute('aria-valuetext')).not.toBe(first);
    await chart.press('End');
    await chart.blur();

    await page.getByRole('button', { name: /^Show all/ }).click();
    await page.getByRole('button', { name: 'Show less' }).click();

    const all = ['POST /rest/*', 'GET /rest/*', 'GET /api/coach/report'];
    for (const on of all) control.addFault({ on, times: 99, cut: 'request' });
    await range('7 days');
    await page.getByRole('alert').getByText('Check your connection').waitFor();
    expect(await points()).toBe(365);
    control.clearFaults();
    await page.getByRole('button', { name: 'Refresh' }).click();
    await expect.poll(points).toBe(7);

    await range("Puddle's notes");
    await page.getByText('Best hours to go live').waitFor();
    await page.emulateMedia({ reducedMotion: 'reduce' });
    await page.evaluate(pseudoLocalizePage);
    const tabs = page.locator('header').first().getByRole('tab');
    for (const tab of [2, 1, 0]) {
      await tabs.nth(tab).click();
      await expect.poll(() => page.locator('main [aria-busy=true]:visible').count()).toBe(0);
      expect(await lookAt(page), `tab ${tab}`).toEqual({});
    }
  } finally {
    await computers.close();
  }
});
