import { afterAll, beforeAll, test } from 'vitest';
import { createArrivals } from './createArrivals.ts';
import { createEyes } from './createEyes.ts';
import { type BusyEvening, startBusyEvening } from './startBusyEvening.ts';

let evening: BusyEvening;
beforeAll(async () => void (evening = await startBusyEvening()));
afterAll(() => evening.close());

test('debug', async () => {
  const { page } = evening.launcher;
  const c = evening.services.testControls;
  await page.getByRole('navigation').first().getByRole('button', { name: /^Community/ }).click();
  for (const how of ['key', 'mouse'])
  for (const [name, act] of [
    ['message', () => c.postInCommunity('kofi.plays', 'general', 'x')],
    ['close', () => { c.closeCommunity({ code: 'unavailable', retryInMs: 100 }); setTimeout(() => c.openCommunity(), 1000); }],
  ] as const) {
    const message = page.getByRole('article').last();
    await message.hover({ position: { x: 100, y: 10 } });
    await message.focus();
    if (how === 'key') await message.getByRole('button', { name: 'Message options' }).press('Enter');
    else await message.getByRole('button', { name: 'Message options' }).click();
    await page.getByRole('menu').waitFor();
    const last = page.getByRole('menuitem').last();
    if (how === 'mouse') await last.hover();
    const before = [await last.innerText(), JSON.stringify(await last.boundingBox())];
    await act();
    const seen = [];
    for (let i = 0; i < 20; i++) { await page.waitForTimeout(100); seen.push(await page.getByRole('menuitem').count()); }
    const box = await page.getByRole('menuitem').last().boundingBox().catch(() => null);
    console.log(how, name, before, seen.join(' '), JSON.stringify(box));
    await page.screenshot({ path: `/tmp/shots/menu-${how}-${name}.png` });
    await page.keyboard.press('Escape');
  }
}, 500_000);
