import { expect, test } from 'vitest';
import { pseudoLocalizePage } from '../../src/renderer/src/gallery/pseudoLocalizePage.ts';
import { startServicesForTestComputers, signIn } from '../startServicesForTestComputers.ts';
import { findPageFaults } from '../ui/findPageFaults.ts';

const EMAIL = 'mia@example.com';
const SUMMARY_REQUEST = 'POST /rest/v1/rpc/gift_earnings_summary';

test('analytics show a year of streams by period, and stay visible if the services fail', async () => {
  const computers = await startServicesForTestComputers();
  try {
    const { testControls } = computers.services;
    await computers.signUp(EMAIL);
    testControls.setFlag('coach', true);
    const launcher = await computers.openLauncher('pc');
    const { page } = launcher;
    await signIn(launcher, EMAIL);
    await page.getByRole('button', { name: 'Analytics', exact: true }).click();
    await page.getByText('No stream data yet').waitFor();

    testControls.addPastYear(EMAIL);
    const selectTab = (name: string) => page.getByRole('tab', { name, exact: true }).click();
    const chart = page.getByRole('slider', { name: 'Diamonds' });
    const countPoints = async () => Number(await chart.getAttribute('aria-valuemax')) + 1;
    // The reply for "30 days" arrives late. It must not appear under "7 days".
    testControls.addFault({ on: SUMMARY_REQUEST, delayMs: 700 });
    let replyCount = 0;
    page.on('response', (response) => {
      if (response.url().endsWith('gift_earnings_summary')) replyCount += 1;
    });
    await selectTab('30 days');
    await selectTab('7 days');
    await expect.poll(countPoints).toBe(7);
    await expect.poll(() => replyCount).toBe(2);
    await page.evaluate(() => new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve))));
    expect(await countPoints()).toBe(7);
    await selectTab('All time');
    await expect.poll(countPoints).toBe(365);

    // The chart can also be read with the keyboard.
    await chart.focus();
    await chart.press('Home');
    const firstValue = await chart.getAttribute('aria-valuetext');
    await chart.press('ArrowRight');
    expect(await chart.getAttribute('aria-valuetext')).not.toBe(firstValue);
    await chart.press('End');
    await chart.blur();

    await page.getByRole('button', { name: /^Show all/ }).click();
    await page.getByRole('button', { name: 'Show less' }).click();

    const dataRequests = ['POST /rest/*', 'GET /rest/*', 'GET /api/coach/report'];
    for (const requestName of dataRequests)
      testControls.addFault({ on: requestName, times: 99, cut: 'request' });
    await selectTab('7 days');
    await page.getByRole('alert').getByText('Check your connection').waitFor();
    expect(await countPoints()).toBe(365);
    testControls.clearFaults();
    await page.getByRole('button', { name: 'Refresh' }).click();
    await expect.poll(countPoints).toBe(7);

    await selectTab("Puddle's notes");
    await page.getByText('Best hours to go live').waitFor();
    await page.emulateMedia({ reducedMotion: 'reduce' });
    await page.evaluate(pseudoLocalizePage);
    const tabs = page.locator('header').first().getByRole('tab');
    for (const tab of [2, 1, 0]) {
      await tabs.nth(tab).click();
      await expect.poll(() => page.locator('main [aria-busy=true]:visible').count()).toBe(0);
      expect(await findPageFaults(page), `tab ${tab}`).toEqual({});
    }
  } finally {
    await computers.close();
  }
});
