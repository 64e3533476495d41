import type { JSHandle, Page } from 'playwright-core';
import { expect } from 'vitest';
import {
  type OpenedLauncher,
  signIn,
  startServicesForTestComputers,
  type TestComputers,
} from '../startServicesForTestComputers.ts';
import { createArrivals, PAGE_NOTICES } from './createArrivals.ts';
import { createEyes, type Eyes } from './createEyes.ts';
import { useByHand } from './useByHand.ts';

const EMAIL = 'admin@example.com';
/** Time between two events. */
const ARRIVAL_INTERVAL_MS = 50;
/** What the launcher requests less often than this, it requests this often, so that the tests needn't wait. */
const MAX_POLL_INTERVAL_MS = 400;

export interface BusyEvening {
  launcher: OpenedLauncher;
  services: TestComputers["services"];
  /** Uses a page while 20 events a second arrive. Returns what went wrong. */
  findFaults(page: Page): Promise<string[]>;
  sendGameRuns(): Promise<void>;
  close(): Promise<void>;
}

export async function startBusyEvening(): Promise<BusyEvening> {
  const computers = await startServicesForTestComputers();
  const { testControls } = computers.services;
  await computers.signUp(EMAIL);
  testControls.addPastYear(EMAIL);
  testControls.addOldTickets(20);
  testControls.setLauncherStatus({ notices: PAGE_NOTICES });
  const launcher = await computers.openLauncher('pc');
  const { page } = launcher;
  launcher.app.context().setDefaultTimeout(25_000);
  // The clock belongs to the test, so that 20 events a second arrive on slow and on fast computers.
  await page.clock.install();
  await page.evaluate((maxMs) => {
    const { setInterval } = window;
    window.setInterval = ((callback: () => void, ms: number) =>
      setInterval(callback, ms > 20_000 ? maxMs : ms)) as typeof window.setInterval;
  }, MAX_POLL_INTERVAL_MS);
  await signIn(launcher, EMAIL);
  await page.getByRole('button', { name: /^Community/ }).click();
  await page.getByRole('textbox', { name: 'Chat name' }).fill('mia.plays');
  await page.getByRole('button', { name: 'Save', exact: true }).click();
  await page.getByRole('textbox', { name: 'Message #General' }).waitFor();
  await page.evaluate(() => window.desktop?.ipc.send('tiktok:connect', 'mia.plays'));

  const arrivals = Object.entries(createArrivals(launcher, computers.services, EMAIL));
  let arrivalCount = 0;
  const pass = async (ms: number) => {
    const newArrivals = Array.from(
      { length: process.env.CALM ? 0 : ms / ARRIVAL_INTERVAL_MS },
      () => arrivals[arrivalCount++ % arrivals.length]!,
    );
    await Promise.all([...newArrivals.map(([, arrive]) => arrive()), page.clock.runFor(ms)]);
    return newArrivals.map(([name]) => name).join(', ');
  };
  const eyesOfPages = new Map<Page, JSHandle<Eyes>>();

  return {
    launcher,
    services: computers.services,
    async findFaults(usedPage) {
      const eyes = eyesOfPages.get(usedPage) ?? (await usedPage.evaluateHandle(createEyes));
      eyesOfPages.set(usedPage, eyes);
      let previousView = '';
      const hasLoaded = async () => {
        const view = await eyes.evaluate((see) => see.describePage());
        const isSame = view === previousView;
        previousView = view;
        return isSame;
      };
      await expect.poll(hasLoaded).toBe(true);
      const times = await Promise.all([page, usedPage].map((window) => window.evaluate(() => Date.now())));
      await page.clock.pauseAt(Math.max(...times) + 10_000);
      await eyes.evaluate((see) => see.start());
      const faults = await useByHand(usedPage, eyes, pass);
      if (!(await eyes.evaluate((see) => see.stop()))) faults.push('the dialog has closed by itself');
      testControls.openCommunity();
      await page.clock.resume();
      return faults;
    },
    sendGameRuns: () => launcher.app.evaluate(({ BrowserWindow }) => { for (const w of BrowserWindow.getAllWindows()) w.webContents.send('game:running-status', { game: true, gameId: 'kite-loop' }); }),
    close: () => computers.close(),
  };
}
