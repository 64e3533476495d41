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

test.for(PAGE_IDS)('on a busy evening, nothing disturbs the streamer on the page "%s"', async (id) => {
  await page.getByRole('button', { name: 'Notifications' }).click();
  await page.getByRole('button', { name: `Open ${id}`, exact: true }).click();
  const tabs = page.getByRole('banner').getByRole('tab').filter({ visible: true });
  const faults = [await evening.findFaults(page)];
  for (let tab = 1; tab < (await tabs.count()); tab++) {
    await tabs.nth(tab).click();
    faults.push(await evening.findFaults(page));
  }
  expect(faults.flat()).toEqual([]);
});
