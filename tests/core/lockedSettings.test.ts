import { readdirSync, renameSync, symlinkSync } from 'node:fs';
import { basename, join } from 'node:path';
import type { Page } from 'playwright-core';
import { afterEach, expect, test } from 'vitest';
import { type LauncherWithServices, startLauncherWithServices } from '../startLauncherWithServices.ts';

let launcherWithServices: LauncherWithServices | undefined;
afterEach(() => launcherWithServices?.close());

/**
 * Locks all settings files, as a virus scanner or a backup program would. Each file is replaced by a link to
 * itself, which can't be read. Returns a function that unlocks them.
 */
function lockSettings(folder: string): () => void {
  const files = readdirSync(folder)
    .filter((name) => name.endsWith('.json'))
    .map((name) => join(folder, name));
  for (const file of files) {
    renameSync(file, `${file}.locked`);
    symlinkSync(basename(file), file);
  }
  return () => {
    for (const file of files) renameSync(`${file}.locked`, file);
  };
}

/** Returns what the streamer has copied into other programs, and a game's bindings. */
const readSettings = (page: Page) =>
  page.evaluate(async () => {
    const assistants = await window.api?.mcpGetState();
    const link = await window.desktop?.ipc.invoke('studio:link-start', {});
    return {
      isServerEnabled: assistants?.enabled,
      key: assistants?.key,
      linkToken: new URL(link?.url ?? '').searchParams.get('t'),
      bindings: await window.api?.getGiftBindings('cube-meld'),
    };
  });

test.each([
  ['for two seconds', (_page: Promise<unknown>) => new Promise((resolve) => setTimeout(resolve, 2000))],
  ['until its window is open', (page: Promise<unknown>) => page],
])(
  'the key for AI apps, the address of web sources and gift bindings survive settings that are locked %s when the launcher starts',
  async (_, waitWhileLocked) => {
    launcherWithServices = await startLauncherWithServices({ isPackaged: false });
    const { launcher, page, startAgain } = launcherWithServices;
    await page.evaluate(async () => {
      await window.api?.mcpSetEnabled(true);
      await window.api?.setGiftBindings('cube-meld', { jump: 5655 });
    });
    const settings = await readSettings(page);
    expect(settings).toMatchObject({ isServerEnabled: true, bindings: { jump: 5655 } });
    const folder = await launcher.app.evaluate(({ app }) => app.getPath('userData'));
    await launcher.app.close();

    const unlock = lockSettings(folder);
    const restarting = startAgain();
    await waitWhileLocked(restarting);
    unlock();
    expect(await readSettings((await restarting).page)).toEqual(settings);
  },
);
