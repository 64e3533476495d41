import { expect, test } from 'vitest';
import { speakMadeUpLanguage } from '../../src/renderer/src/gallery/madeUpLanguage.ts';
import { openHome, signIn } from '../account/openHome.ts';
import { textFaults } from '../ui/textFaults.ts';

const EMAIL = 'mia@example.com';

test('the top bar shows what streaming has paid, and holds three such figures on one line, with long words too', async () => {
  const home = await openHome();
  try {
    await home.signUp(EMAIL);
    home.world.control.pay(EMAIL, { tokens: 12_430 });
    const desk = await home.open('desk');
    const { page } = desk;
    await signIn(desk, EMAIL);
    const balance = page.getByText('12,480', { exact: true });
    await balance.waitFor();

    await page.emulateMedia({ reducedMotion: 'reduce' });
    await page.getByRole('button', { name: 'Games', exact: true }).click();
    await balance.evaluate((chip) => {
      // As a streak, a place in the league and the lessons will stand there.
      for (const figure of ['112', '#17']) {
        const other = chip.cloneNode(true);
        other.lastChild?.replaceWith(figure);
        chip.before(other);
      }
      const button = chip.nextElementSibling;
      button?.before(button.cloneNode(true));
    });
    const measure = () =>
      page.evaluate(() => {
        const bar = document.querySelector('h1')?.closest('header');
        const search = bar?.querySelector('input')?.getBoundingClientRect();
        return { height: bar?.offsetHeight, canSearch: (search?.width ?? 0) >= 36 };
      });
    for (const language of ['English', 'made-up']) {
      if (language === 'made-up') await page.evaluate(speakMadeUpLanguage);
      for (const width of [1100, 1280, 1366, 1440]) {
        await page.setViewportSize({ width, height: 700 });
        await expect
          .poll(measure, { message: `${language} at ${width}` })
          .toEqual({ height: 60, canSearch: true });
        expect(await textFaults(page), `${language} at ${width}`).toEqual([]);
      }
    }
  } finally {
    await home.close();
  }
});
