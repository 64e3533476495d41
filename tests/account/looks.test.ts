import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { speakMadeUpLanguage } from '../../src/renderer/src/gallery/madeUpLanguage.ts';
import { THEMES } from '../../src/renderer/src/styles/launcherThemes.ts';
import { textContrasts } from '../ui/textContrasts.ts';
import { textFaults } from '../ui/textFaults.ts';
import { openHome, signIn, type Home } from './openHome.ts';

/** The last one is the second at 200 %. */
const SIZES = [
  { width: 1480, height: 860 },
  { width: 1100, height: 700 },
  { width: 550, height: 350 },
];

let home: Home;
beforeAll(async () => void (home = await openHome()));
afterAll(() => home.close());

async function lookAt(page: Page) {
  const faults: Record<string, string[]> = {};
  for (const size of SIZES) {
    await page.setViewportSize(size);
    // The page arranges itself with the next frame.
    await page.evaluate(() => new Promise((frame) => requestAnimationFrame(() => setTimeout(frame))));
    faults[`${size.width} wide`] = await textFaults(page);
  }
  await page.setViewportSize(SIZES[0]!);
  for (const [id, theme] of THEMES) {
    await page.evaluate((colours) => {
      for (const [surface, value] of Object.entries(colours)) {
        document.documentElement.style.setProperty(`--zl-${surface}`, value);
      }
    }, theme);
    const dim = (await textContrasts(page)).filter(({ ratio }) => ratio < 4.5);
    faults[id] = dim.map(({ text, ratio }) => `${ratio.toFixed(1)}: ${text}`);
  }
  return Object.fromEntries(Object.entries(faults).filter(([, found]) => found.length > 0));
}

test('the door, the account and what stands around every page have room for long words, and can be read under every theme', async () => {
  const name = 'a-streamer-with-an-uncommonly-long-name@example.com';
  await home.signUp(name);
  const desk = await home.open('desk');
  const { page } = desk;
  await page.emulateMedia({ reducedMotion: 'reduce' });
  await page.evaluate(speakMadeUpLanguage);
  const faults: Record<string, unknown> = { 'sign-in': await lookAt(page) };
  await page.reload();
  await signIn(desk, name);
  await page.getByRole('navigation').waitFor();
  await page.evaluate(speakMadeUpLanguage);

  const menu = page.locator('header button[popovertarget]').last();
  await menu.click();
  await page.locator('[data-closes]').first().click();
  faults.profile = await lookAt(page);
  await menu.click();
  faults['account menu'] = await lookAt(page);
  expect(
    Object.fromEntries(Object.entries(faults).filter(([, found]) => Object.keys(found as object).length > 0)),
  ).toEqual({});
});
