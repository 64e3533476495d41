import type { Locator, Page } from 'playwright-core';
import type { OverlayLayoutItem } from '../../src/shared/records/studio.ts';
import type { LauncherWithServices } from '../startLauncherWithServices.ts';

const GAME = 'ollies-stack';

export interface Studio {
  page: Page;
  /** Returns the saved settings of each element, by the element's name. */
  fetchSavedWidgetSettings: () => Promise<Record<string, Record<string, string>>>;
}

/**
 * Opens Studio with one widget of each kind in the scene, named after its page. Pass `areWidgetsVisible` =
 * false for many widgets: hidden ones need no processor time.
 */
export async function openStudio(
  { launcher, page }: LauncherWithServices,
  widgetKinds: readonly string[],
  areWidgetsVisible = true,
): Promise<Studio> {
  const openStudioWindow = async () => {
    const windowOpened = launcher.app.waitForEvent('window');
    await page.evaluate((gameId) => window.desktop?.ipc.send('launch-studio', { gameId }), GAME);
    const studio = await windowOpened;
    await studio.getByText('Elements', { exact: true }).waitFor();
    return studio;
  };
  const studio = await openStudioWindow();
  await studio.evaluate(
    async ([gameId, names, isWidgetVisible]) => {
      const library = (await window.desktop?.ipc.invoke('studio:get-asset-library')) ?? [];
      const layout = names.map((name, index) => ({
        id: name,
        name,
        // The library contains only the current game's widgets. For others, build the URL from the wheel's.
        url:
          library.find(({ kind }) => kind === name)?.url ??
          library.find(({ kind }) => kind === 'wheel')?.url.replace('wheel.html', `${name}.html`) ??
          '',
        x: 0,
        y: 300 * index,
        width: 300,
        height: 280,
        enabled: isWidgetVisible,
      }));
      window.desktop?.ipc.send('studio:save-overlay-layout', { gameId, mode: 'window', layout });
    },
    [GAME, widgetKinds, areWidgetsVisible] as const,
  );
  await studio.reload();
  await studio.getByRole('button', { name: widgetKinds[0] }).first().waitFor();
  const fetchSavedScene = (gameId: string) =>
    window.desktop?.ipc.invoke('studio:get-overlays', { gameId, mode: 'window' });
  const parseWidgetSettings = ({ url = '' }: OverlayLayoutItem) =>
    Object.fromEntries(new URL(url).searchParams);
  return {
    page: studio,
    async fetchSavedWidgetSettings() {
      const reply = await studio.evaluate(fetchSavedScene, GAME);
      return Object.fromEntries((reply?.saved ?? []).map((item) => [item.name, parseWidgetSettings(item)]));
    },
  };
}

export async function openWidgetSettings(
  { page }: Pick<Studio, 'page'>,
  widgetName: string,
): Promise<Locator> {
  const row = page.getByRole('listitem').filter({ has: page.getByText(widgetName, { exact: true }) });
  // The row's other buttons appear only while the pointer is over it, and ignore clicks at first. Press the
  // key instead, so that Playwright doesn't scroll the row away.
  await row.getByRole('button').first().click();
  await row.getByRole('button', { name: 'Widget settings' }).press('Enter');
  return page.getByRole('dialog', { name: widgetName }).last();
}
