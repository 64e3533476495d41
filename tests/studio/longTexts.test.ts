import { afterAll, beforeAll, expect, test } from 'vitest';
import german from '../../src/overlays/kit/texts/de.json' with { type: 'json' };
import { pseudoLocalizePage } from '../../src/renderer/src/gallery/pseudoLocalizePage.ts';
import { editableWidgets } from '../../src/shared/widgets/widgets.ts';
import { startLauncherWithServices, type LauncherWithServices } from '../startLauncherWithServices.ts';
import { findTextLayoutFaults } from '../ui/findTextLayoutFaults.ts';
import { openWidgetSettings, openStudio, type Studio } from './openStudio.ts';

const kinds = [...editableWidgets.keys()];

let launcherWithServices: LauncherWithServices;
let studio: Studio;
beforeAll(async () => {
  launcherWithServices = await startLauncherWithServices({ isPackaged: true });
  studio = await openStudio(launcherWithServices, kinds, false);
  await studio.page.emulateMedia({ reducedMotion: 'reduce' });
  await studio.page.setViewportSize({ width: 1100, height: 700 });
});
afterAll(() => launcherWithServices.close());

test('the settings of every widget have room for long texts', async () => {
  const faults: Record<string, string[]> = {};
  for (const kind of kinds) {
    const dialog = await openWidgetSettings(studio, kind);
    const restoreEnglish = await studio.page.evaluateHandle(pseudoLocalizePage);
    const widgetFaults = await findTextLayoutFaults(studio.page, '[role=dialog]');
    await restoreEnglish.evaluate((restore) => restore());
    if (widgetFaults.length > 0) faults[kind] = widgetFaults;
    await dialog.press('Escape');
    await dialog.waitFor({ state: 'detached' });
  }
  expect(faults).toEqual({});
});

test('the co-host’s page has room for long texts', async () => {
  const { page } = studio;
  await page.getByRole('button', { name: 'AI co-host and tests' }).click();
  await page.getByRole('switch', { name: 'Co-host on or off' }).waitFor();
  const restoreEnglish = await page.evaluateHandle(pseudoLocalizePage);
  expect(await findTextLayoutFaults(page, 'body')).toEqual([]);
  await restoreEnglish.evaluate((restore) => restore());
});

test('a widget that changes its language while another page is open has room for its text', async () => {
  const { page } = studio;
  const overlayButton = page.getByRole('button', { name: /^Overlay/ }).first();
  const status = page.frameLocator('[data-widget=gift_race]').locator('.status .wk-line');
  await overlayButton.click();
  await status.waitFor();
  await page.getByRole('button', { name: /^Actions/ }).click();
  await launcherWithServices.page.evaluate(() => localStorage.setItem('zl-locale', 'de'));
  await status.getByText(german['gift_race.firstFlag']).waitFor({ state: 'attached' });
  await overlayButton.click();
  await status.waitFor();
  await expect
    .poll(() => status.evaluate(({ scrollWidth, clientWidth }) => scrollWidth - clientWidth))
    .toBeLessThan(2);
});
