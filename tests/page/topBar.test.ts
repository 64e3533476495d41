import { expect, test } from 'vitest';
import { pseudoLocalizePage } from '../../src/renderer/src/gallery/pseudoLocalizePage.ts';
import { startServicesForTestComputers, signIn } from '../startServicesForTestComputers.ts';
import { findTextLayoutFaults } from '../ui/findTextLayoutFaults.ts';

const EMAIL = 'mia@example.com';

test('the top bar shows streak, league and tokens on one line, even with long texts', async () => {
  const computers = await startServicesForTestComputers();
  try {
    await computers.signUp(EMAIL);
    computers.services.testControls.addPastYear(EMAIL);
    computers.services.testControls.pay(EMAIL, { tokens: 12_430 });
    const launcher = await computers.openLauncher('pc');
    const { page } = launcher;
    await signIn(launcher, EMAIL);
    const balance = page.getByTitle('Your Zanderloop tokens');
    for (const chip of [balance, page.getByTitle('Your streak in weeks'), page.getByTitle('Bronze')])
      await chip.waitFor();

    await page.emulateMedia({ reducedMotion: 'reduce' });
    await page.getByRole('button', { name: 'Games', exact: true }).click();
    const measure = () =>
      page.evaluate(() => {
        const bar = document.querySelector('h1')?.closest('header');
        const search = bar?.querySelector('input')?.getBoundingClientRect();
        return { height: bar?.offsetHeight, canSearch: (search?.width ?? 0) >= 36 };
      });
    for (const language of ['English', 'made-up']) {
      if (language === 'made-up') await page.evaluate(pseudoLocalizePage);
      for (const width of [1100, 1280, 1366, 1440]) {
        await page.setViewportSize({ width, height: 700 });
        await expect
          .poll(measure, { message: `${language} at ${width}` })
          .toEqual({ height: 60, canSearch: true });
        expect(await findTextLayoutFaults(page), `${language} at ${width}`).toEqual([]);
      }
    }
  } finally {
    await computers.close();
  }
});
