/*
 * Opens the `text_label` widget with different queries and compares the text, styles and classes
 * of the label with the expected ones.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { openWidgetBrowser, type WidgetBrowser } from './openWidgetBrowser.ts';

let widgetBrowser: WidgetBrowser;
beforeAll(async () => {
  widgetBrowser = await openWidgetBrowser('text_label');
});
afterAll(() => widgetBrowser.close());

// Covers defaults, invalid settings and valid ones. An invalid setting must not break the label: a
// size of 5000 is cut to 300 px, an unknown skin leaves the text white, and `off` doesn't remove
// the outline, while 0 does. Markup and line breaks stay in the text as they are.
test.each([
  [
    'with default settings',
    {},
    { text: 'Your text here', size: '64px', outline: true, plate: false, color: 'rgb(255, 255, 255)' },
  ],
  [
    'with markup in its text and invalid settings',
    { text: '<b>hi</b>\nthere', size: 5000, outline: 'off', plate: 'yes', skin: 'gold', align: 'up' },
    { text: '<b>hi</b>\nthere', size: '300px', outline: true, plate: true, color: 'rgb(255, 255, 255)' },
  ],
  [
    'with a small font and no outline',
    { text: 'x', size: 20, outline: 0, color: '#ff0000' },
    { text: 'x', size: '20px', outline: false, plate: false, color: 'rgb(255, 0, 0)' },
  ],
])('a label %s is shown correctly', async (_, query, expected) => {
  const { page, errors } = await widgetBrowser.open('text_label', { query, width: 640, height: 140 });
  const label = page.locator('.words');
  expect(
    await label.evaluate((element) => ({
      text: element.textContent,
      size: getComputedStyle(element).fontSize,
      outline: element.classList.contains('ink-text'),
      plate: element.parentElement?.classList.contains('wk-panel'),
      color: getComputedStyle(element).color,
    })),
  ).toEqual(expected);
  expect(errors).toEqual([]);
});
