/*
 * Opens each page of the launcher through its notice, goes through the visible tabs in the banner,
 * and expects no faults on any of them. All cases share one evening and one page.
 */
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { PAGE_IDS } from '../../src/renderer/src/app/pageIds.ts';
import { type BusyEvening, startBusyEvening } from './startBusyEvening.ts';

let evening: BusyEvening;
let page: Page;
beforeAll(async () => {
  evening = await startBusyEvening();
  ({ page } = evening.launcher);
});
afterAll(() => evening.close());

test.for(PAGE_IDS)('on a busy evening, the page "%s" does what the streamer wants', async (id) => {
  await page.getByRole('button', { name: 'Notifications' }).click();
  await page.getByRole('button', { name: `Open ${id}`, exact: true }).click();
  const tabs = page.getByRole('banner').getByRole('tab').filter({ visible: true });
  const faults: Record<string, string[]> = {};
  // A page without tabs still gets one pass, since the limit is then 1. The tabs are counted again
  // before each pass.
  for (let tab = 0; tab < Math.max(1, await tabs.count()); tab++) {
    if (tab > 0) await tabs.nth(tab).click();
    const t = Date.now();
    const f = await evening.findFaults(page);
    console.log(id, tab, Date.now() - t, f);
    if (f.length) faults[tab] = f;
  }
  expect(faults).toEqual({});
});
