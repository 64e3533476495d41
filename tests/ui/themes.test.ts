import type { Page } from 'playwright-core';
import { afterAll, beforeAll, describe, expect, test } from 'vitest';
import { THEMES } from '../../src/shared/cosmetics.ts';
import { openControlGallery, type ControlGallery } from './openControlGallery.ts';
import { measureTextContrasts } from './measureTextContrasts.ts';

let gallery: ControlGallery;
beforeAll(async () => {
  gallery = await openControlGallery();
});
afterAll(() => gallery.close());

const DEFAULT_COLORS = { stage: '12 12 16', rail: '19 19 24', panel: '23 23 28', inset: '14 14 18' };

const DARK_TEXT_SAMPLE = '<p style="color: #6b7280">Too dark</p>';

const readSurfaceColors = (page: Page) =>
  page.evaluate(() =>
    ['zl-stage', 'zl-rail', 'zl-panel', 'zl-inset', 'zl-win', 'field', 'popup'].map((name) => {
      const sample = document.createElement('div');
      sample.className = `bg-${name}`;
      document.body.append(sample);
      const colour = getComputedStyle(sample).backgroundColor;
      sample.remove();
      return colour.replace(/rgb\(|,|\)/g, '');
    }),
  );

describe('launcher themes', () => {
  test('each theme tints the surfaces, keeps fixed colours, and leaves every text readable', async () => {
    const page = await gallery.open({ height: 5200 });
    // Add a text that is too dark, to show that the measurement finds it.
    await page
      .locator('#buttons p')
      .first()
      .evaluate((caption, sample) => {
        caption.insertAdjacentHTML('afterend', sample);
      }, DARK_TEXT_SAMPLE);
    for (const [id, { stage, rail, panel, inset }] of [['none', DEFAULT_COLORS] as const, ...THEMES]) {
      await page.getByRole('tab', { name: id.replace('theme:', ''), exact: true }).click();
      expect(await readSurfaceColors(page), id).toEqual([
        stage,
        rail,
        panel,
        inset,
        '16 16 20',
        '14 14 18',
        '23 23 28',
      ]);

      const contrasts = await measureTextContrasts(page);
      expect(contrasts.length).toBeGreaterThan(200);
      const unreadable = contrasts.filter(({ ratio }) => ratio < 4.5);
      expect(
        unreadable.map(({ text }) => text),
        id,
      ).toEqual(['Too dark']);
    }
    await page.context().close();
  });

  test('the selected theme is still there after a restart, and removing it restores the default', async () => {
    const page = await gallery.open();
    const readTheme = () =>
      page.evaluate(() => [
        document.documentElement.getAttribute('style') ?? '',
        localStorage.getItem('zl-theme'),
      ]);
    await page.getByRole('tab', { name: 'plum' }).click();
    await page.reload();
    await page.getByRole('tab', { name: 'none' }).waitFor();
    expect(await readTheme()).toEqual([expect.stringContaining('--zl-rail: 24 16 29'), 'theme:plum']);
    await page.getByRole('tab', { name: 'none' }).click();
    expect(await readTheme()).toEqual(['', null]);
    await page.context().close();
  });
});

test.for([
  { hasReducedMotion: false, isMoving: true },
  { hasReducedMotion: true, isMoving: false },
])(
  'with reduced motion: $hasReducedMotion, the page is animated: $isMoving',
  async ({ hasReducedMotion, isMoving }) => {
    const page = await gallery.open({ hasReducedMotion });
    const hasRunningAnimation = () =>
      page.evaluate(
        () => document.getAnimations().filter((motion) => motion.playState === 'running').length > 0,
      );
    await expect.poll(hasRunningAnimation).toBe(isMoving);
    // In the end, the confetti is gone, and the meter shows its value. With reduced motion, this is so from
    // the beginning.
    await expect
      .poll(() =>
        page.evaluate(() => [
          getComputedStyle(document.querySelector('.animate-confetti-fall') ?? document.body).opacity,
          getComputedStyle(document.querySelector('[data-fill]') ?? document.body).transform,
        ]),
      )
      .toEqual(['0', 'matrix(0.35, 0, 0, 1, 0, 0)']);
    await page.context().close();
  },
);
