import { afterAll, beforeAll, test } from 'vitest';
import { createArrivals } from './createArrivals.ts';
import { createEyes } from './createEyes.ts';
import { type BusyEvening, startBusyEvening } from './startBusyEvening.ts';

let evening: BusyEvening;
beforeAll(async () => void (evening = await startBusyEvening()));
afterAll(() => evening.close());

test('debug', async () => {
  const { page } = evening.launcher;
  for (let round = 0; round < 4; round++)
  for (const [id, tab] of [['profile', 0], ['home', 1], ['community', 0]] as const) {
    await page.getByRole('button', { name: 'Notifications' }).click();
    await page.getByRole('button', { name: `Open ${id}`, exact: true }).click();
    const tabs = page.getByRole('banner').getByRole('tab').filter({ visible: true });
    if (tab) await tabs.nth(tab).click();
    const t = Date.now();
    console.log(id, tab, await evening.findFaults(page), Date.now() - t);
    await page.screenshot({ path: `/tmp/shots/debug-${id}-${round}.png` });
  }
}, 500_000);
