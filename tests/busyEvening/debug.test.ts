/*
 * Types into the first text box of the community's moderation tab while arrivals come in, and logs
 * each arrival after which the typed letter did not end up where expected. It asserts nothing
 * about the text: deviations show only in the log and in screenshots.
 */
import { afterAll, beforeAll, test } from 'vitest';
import { createArrivals } from './createArrivals.ts';
import { createEyes } from './createEyes.ts';
import { type BusyEvening, startBusyEvening } from './startBusyEvening.ts';

let evening: BusyEvening;
beforeAll(async () => void (evening = await startBusyEvening()));
afterAll(() => evening.close());

test('debug', async () => {
  const { page } = evening.launcher;
  await page.getByRole('navigation').first().getByRole('button', { name: /^Community/ }).click();
  await page.getByRole('tab', { name: /^Moderation/ }).click();
  const arrivals = createArrivals(evening.launcher, evening.services, 'admin@example.com');
  const getFocus = () => page.evaluate(() => `${document.activeElement?.outerHTML.slice(0, 40)} ${(document.activeElement as HTMLInputElement)?.value}`);
  for (let round = 0; round < 3; round++)
  for (const [name, arrive] of Object.entries(arrivals)) {
    const field = page.getByRole('main').getByRole('textbox').first();
    await field.click();
    await page.keyboard.press('Control+A');
    await page.keyboard.type('spam');
    const before = await getFocus();
    await arrive();
    await page.waitForTimeout(100);
    await page.keyboard.type('x');
    const after = await getFocus();
    // With "spam" in the field, the state afterwards must be the same start of the markup and
    // "spamx", so a moved focus usually shows up as well as lost text.
    if (after !== before + 'x') { console.log(round, name, before, '->', after); await page.screenshot({ path: `/tmp/shots/moderation-${round}-${name}.png` }); }
  }
}, 500_000);
