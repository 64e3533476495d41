/*
 * Checks in a browser that long made-up texts fit the controls of a gallery page, that the layout
 * measurement notices deliberately broken samples, and that the heading font has certain Turkish
 * letters. The tests share one page, so each has to close what it opens and remove what it adds.
 * The window keeps the size that the last size test has set.
 */
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { openControlGallery, type ControlGallery } from './openControlGallery.ts';
import { findTextLayoutFaults } from './findTextLayoutFaults.ts';

let gallery: ControlGallery;
let page: Page;
beforeAll(async () => {
  gallery = await openControlGallery();
  page = await gallery.open({ width: 1100, height: 700 });
  await page.getByRole('tab', { name: 'Made up' }).click();
});
afterAll(() => gallery.close());

const sizes = [
  { width: 1100, height: 700 },
  { width: 760, height: 700 },
];

test.for(sizes)('at $width × $height, no control cuts off or covers a long text', async (size) => {
  await page.setViewportSize(size);
  // These letters show that the made-up texts are on the page. With ordinary texts, the layout
  // checks below could pass without testing long ones.
  expect(await page.locator('#buttons h3').textContent()).toMatch(/ööñ/);
  expect(await findTextLayoutFaults(page)).toEqual([]);
  for (const opener of await page.locator('#fields [data-opens]').all()) {
    await opener.click();
    await page.getByRole('dialog').waitFor();
    expect(await findTextLayoutFaults(page)).toEqual([]);
    // A dialog that stays open could block the click on the next opener.
    await page.keyboard.press('Escape');
  }
  await page.locator('#layout').getByRole('combobox').last().click();
  expect(await findTextLayoutFaults(page)).toEqual([]);
  await page.keyboard.press('Escape');
});

test('the measurement finds a cut text, a text outside its button, and overlapping controls', async () => {
  const sampleElement = await page.locator('#buttons').evaluateHandle((chapter) => {
    const samples = document.createElement('div');
    samples.translate = false;
    // The first two texts need more than their 40 px. The paragraph hides the rest, so its text is
    // cut, while the button lets it stick out. The last button is pulled up by 12 px, well over
    // the 1.5 px that the measurement tolerates as an overlap.
    samples.innerHTML = `<p style="width: 40px; overflow: hidden; white-space: nowrap">Too long to read</p>
      <button style="width: 40px; white-space: nowrap; display: block">Too long to press</button>
      <button style="display: block">Below</button><button style="display: block; margin-top: -12px">Above</button>`;
    chapter.append(samples);
    return samples;
  });
  expect(await findTextLayoutFaults(page)).toEqual(
    expect.arrayContaining([
      'cut: Too long to read',
      'leaves its control: Too long to press',
      'control on "Above": Below',
    ]),
  );
  await sampleElement.evaluate((samples) => samples.remove());
});

test('the heading font contains the Turkish letters in every weight', async () => {
  const widthDifferences = await page.evaluate(() => {
    const context = document.createElement('canvas').getContext('2d');
    const measureWidth = (weight: number, letter: string) => {
      // A letter that Fredoka lacks is drawn in the fallback font, which generally gives it
      // another width than its plain partner.
      if (context) context.font = `${weight} 100px Fredoka, monospace`;
      return context?.measureText(letter).width ?? 0;
    };
    const pairs = { s: 'ş', g: 'ğ', I: 'İ', S: 'Ş', G: 'Ğ' };
    return [400, 700].flatMap((weight) =>
      Object.entries(pairs).map(([plainLetter, accentedLetter]) =>
        Math.abs(measureWidth(weight, accentedLetter) - measureWidth(weight, plainLetter)),
      ),
    );
  });
  // Measured widths are rounded.
  expect(Math.max(...widthDifferences)).toBeLessThanOrEqual(1);
});
