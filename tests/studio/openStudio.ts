import type { Locator, Page } from 'playwright-core';
import type { OverlayLayoutItem } from '../../src/shared/records/studio.ts';
import type { Journey } from '../startJourney.ts';

const GAME = 'ollies-stack';

export interface Studio {
  page: Page;
  /** What is stored of each element: its settings by the name of the element. */
  stored: () => Promise<Record<string, Record<string, string>>>;
}

/** Studio with one widget of each kind in its scene, under the name of its page. Hidden ones cost the machine nothing. */
export async function openStudio(
  { launcher, page }: Journey,
  kinds: readonly string[],
  enabled = true,
): Promise<Studio> {
  const open = async () => {
    const opened = launcher.app.waitForEvent('window');
    await page.evaluate((gameId) => window.desktop?.ipc.send('launch-studio', { gameId }), GAME);
    const studio = await opened;
    await studio.getByText('Elements', { exact: true }).waitFor();
    return studio;
  };
  const studio = await open();
  await studio.evaluate(
    async ([gameId, names, isShown]) => {
      const library = (await window.desktop?.ipc.invoke('studio:get-asset-library')) ?? [];
      const layout = names.map((name, index) => ({
        id: name,
        name,
        // The library leaves out what belongs to another game.
        url:
          library.find(({ kind }) => kind === name)?.url ??
          library.find(({ kind }) => kind === 'wheel')?.url.replace('wheel.html', `${name}.html`) ??
          '',
        x: 0,
        y: 300 * index,
        width: 300,
        height: 280,
        enabled: isShown,
      }));
      window.desktop?.ipc.send('studio:save-overlay-layout', { gameId, mode: 'window', layout });
    },
    [GAME, kinds, enabled] as const,
  );
  await studio.reload();
  await studio.getByRole('button', { name: kinds[0] }).first().waitFor();
  const readSaved = (gameId: string) =>
    window.desktop?.ipc.invoke('studio:get-overlays', { gameId, mode: 'window' });
  const settingsOf = ({ url = '' }: OverlayLayoutItem) => Object.fromEntries(new URL(url).searchParams);
  return {
    page: studio,
    async stored() {
      const reply = await studio.evaluate(readSaved, GAME);
      return Object.fromEntries((reply?.saved ?? []).map((item) => [item.name, settingsOf(item)]));
    },
  };
}

export async function openSettings({ page }: Pick<Studio, 'page'>, name: string): Promise<Locator> {
  const row = page.getByRole('listitem').filter({ has: page.getByText(name, { exact: true }) });
  // Its other buttons come with the pointer, and take no press of it at first: a click that waits for them may scroll
  // the row away from under it.
  await row.getByRole('button').first().click();
  await row.getByRole('button', { name: 'Widget settings' }).press('Enter');
  return page.getByRole('dialog', { name }).last();
}
