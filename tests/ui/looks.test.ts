/*
 * Checks in a browser how the gallery looks under the launcher themes and with reduced motion:
 * surface colours, text contrast, the stored theme and running animations. The tests share one
 * gallery, but each opens a page of its own and closes that page's context at the end. The gallery
 * itself is closed after the last test.
 */
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, describe, expect, test } from 'vitest';
import { THEMES } from '../../src/renderer/src/styles/launcherThemes.ts';
import { openGallery, type Gallery } from './openGallery.ts';
import { textContrasts } from './textContrasts.ts';

let gallery: Gallery;
beforeAll(async () => {
  gallery = await openGallery();
});
afterAll(() => gallery.close());

const NONE = { stage: '12 12 16', rail: '19 19 24', panel: '23 23 28', inset: '14 14 18' };

/**
 * The luminance of this grey is about 0.167, so even on pure black its contrast is only (0.167 +
 * 0.05) / 0.05 ≈ 4.3, below the limit of 4.5.
 */
const TOO_DARK = '<p style="color: #6b7280">Too dark</p>';

const surfaces = (page: Page) =>
  page.evaluate(() =>
    ['zl-stage', 'zl-rail', 'zl-panel', 'zl-inset', 'zl-win', 'field', 'popup'].map((name) => {
      const sample = document.createElement('div');
      sample.className = `bg-${name}`;
      document.body.append(sample);
      const colour = getComputedStyle(sample).backgroundColor;
      sample.remove();
      // Turns `rgb(12, 12, 16)` into `12 12 16`, the notation of the expected values. A
      // translucent colour would keep its `rgba(` and fail the comparison.
      return colour.replace(/rgb\(|,|\)/g, '');
    }),
  );

describe('launcher themes', () => {
  test('tint the surfaces, leave fixed colours alone and keep every text readable', async () => {
    const page = await gallery.open({ height: 5200 });
    // A grey that is known to be too dark shows that the measurement sees one.
    await page
      .locator('#buttons p')
      .first()
      .evaluate((caption, sample) => {
        caption.insertAdjacentHTML('afterend', sample);
      }, TOO_DARK);
    // The first pass has no theme. After that, an id such as `theme:plum` leads to the tab `plum`.
    for (const [id, { stage, rail, panel, inset }] of [['none', NONE] as const, ...THEMES]) {
      await page.getByRole('tab', { name: id.replace('theme:', ''), exact: true }).click();
      // The last three colours are the same in every pass, because these surfaces must not follow
      // the theme.
      expect(await surfaces(page), id).toEqual([
        stage,
        rail,
        panel,
        inset,
        '16 16 20',
        '14 14 18',
        '23 23 28',
      ]);

      const contrasts = await textContrasts(page);
      expect(contrasts.length).toBeGreaterThan(200);
      const unreadable = contrasts.filter(({ ratio }) => ratio < 4.5);
      // Exact equality works both ways: the sample has to be found, and no other text may be.
      expect(
        unreadable.map(({ text }) => text),
        id,
      ).toEqual(['Too dark']);
    }
    await page.context().close();
  });

  test('the worn theme is there again after a restart, and taken off leaves nothing behind', async () => {
    const page = await gallery.open();
    const worn = () =>
      page.evaluate(() => [
        document.documentElement.getAttribute('style') ?? '',
        localStorage.getItem('zl-theme'),
      ]);
    await page.getByRole('tab', { name: 'plum' }).click();
    await page.reload();
    await page.getByRole('tab', { name: 'none' }).waitFor();
    expect(await worn()).toEqual([expect.stringContaining('--zl-rail: 24 16 29'), 'theme:plum']);
    await page.getByRole('tab', { name: 'none' }).click();
    // Both the inline colours and the stored entry have to go. A missing style attribute counts as
    // empty.
    expect(await worn()).toEqual(['', null]);
    await page.context().close();
  });
});

test.for([
  { isStill: false, moves: true },
  { isStill: true, moves: false },
])('with reduced motion $isStill, something moves by itself: $moves', async ({ isStill, moves }) => {
  const page = await gallery.open({ isStill });
  const running = () =>
    page.evaluate(
      () => document.getAnimations().filter((motion) => motion.playState === 'running').length > 0,
    );
  // Polls, because animations may start or end a while after the page has opened.
  await expect.poll(running).toBe(moves);
  // What was falling is gone, and a meter stands at its value.
  await expect
    .poll(() =>
      page.evaluate(() => [
        getComputedStyle(document.querySelector('.animate-confetti-fall') ?? document.body).opacity,
        getComputedStyle(document.querySelector('[data-fill]') ?? document.body).transform,
      ]),
    )
    .toEqual(['0', 'matrix(0.35, 0, 0, 1, 0, 0)']);
  await page.context().close();
});
