import type { JSHandle, Page } from 'playwright-core';
import { expect } from 'vitest';
import {
  type OpenedLauncher,
  signIn,
  startServicesForTestComputers,
} from '../startServicesForTestComputers.ts';
import { createArrivals, PAGE_NOTICES } from './createArrivals.ts';
import { createEyes, type Eyes } from './createEyes.ts';
import { findFaultsByHand } from './findFaultsByHand.ts';

/** An account of the team also sees the moderation. */
const EMAIL = 'admin@example.com';
const ARRIVAL_INTERVAL_MS = 50;
/** The launcher fetches some data every few minutes. On this evening, it does so all the time. */
const MAX_FETCH_INTERVAL_MS = 400;

export interface BusyEvening {
  launcher: OpenedLauncher;
  /** Uses a page, or the dialog that is open on it, while 20 events a second arrive. Returns what went wrong. */
  findFaults(page: Page): Promise<string[]>;
  /** Lets time pass, in which 20 events a second arrive. */
  pass(ms: number): Promise<string>;
  close(): Promise<void>;
}

/** Waits until the controls of the page no longer move. */
async function waitUntilLoaded(eyes: JSHandle<Eyes>) {
  let positions = '';
  const haveControlsStayed = async () => {
    const previousPositions = positions;
    positions = await eyes.evaluate((see) => see.describePositions());
    return positions === previousPositions;
  };
  await expect.poll(haveControlsStayed).toBe(true);
}

/** Starts a launcher whose streamer is live, in the community, and plays a game. */
export async function startBusyEvening(): Promise<BusyEvening> {
  const computers = await startServicesForTestComputers();
  const { testControls, launcherEnvironment } = computers.services;
  // Open the capture window in the launcher's process, where the test finds it.
  launcherEnvironment.ZANDERLOOP_NO_CAPTURE_EXE = '1';
  await computers.signUp(EMAIL);
  testControls.addPastYear(EMAIL);
  testControls.addOldTickets(20);
  testControls.setLauncherStatus({ notices: PAGE_NOTICES });
  const launcher = await computers.openLauncher('pc');
  const { page } = launcher;
  // With its own clock, the evening is as busy on a slow computer as on a fast one.
  const { clock } = page;
  await clock.install();
  await page.evaluate((maxMs) => {
    const { setInterval } = window;
    window.setInterval = ((callback: () => void, ms: number) =>
      setInterval(callback, ms > 20_000 ? maxMs : ms)) as typeof window.setInterval;
  }, MAX_FETCH_INTERVAL_MS);
  await signIn(launcher, EMAIL);
  await page.getByRole('button', { name: /^Community/ }).click();
  await page.getByRole('textbox', { name: 'Chat name' }).fill('mia.plays');
  await page.getByRole('button', { name: 'Save', exact: true }).click();
  await page.getByRole('textbox', { name: 'Message #General' }).waitFor();
  await page.evaluate(() => window.desktop?.ipc.send('tiktok:connect', 'mia.plays'));

  const arrivals = createArrivals(launcher, computers.services, EMAIL);
  const arrivalNames = Object.keys(arrivals);
  let arrivalCount = 0;
  const pass = async (ms: number) => {
    const names = Array.from(
      { length: ms / ARRIVAL_INTERVAL_MS },
      () => arrivalNames[arrivalCount++ % arrivalNames.length] ?? '',
    );
    await Promise.all([...names.map((name) => arrivals[name]?.()), clock.runFor(ms)]);
    return names.join(', ');
  };
  /** Ends what would keep the streamer from opening the next page. */
  const endBusyTime = async () => {
    await Promise.all(['the community opens', 'the game starts'].map((name) => arrivals[name]?.()));
    await page.waitForFunction(() => !document.body.innerText.includes('Reconnecting…'));
  };
  await endBusyTime();

  const eyesByPage = new Map<Page, JSHandle<Eyes>>();
  return {
    launcher,
    pass,
    async findFaults(usedPage) {
      const eyes = eyesByPage.get(usedPage) ?? (await usedPage.evaluateHandle(createEyes));
      eyesByPage.set(usedPage, eyes);
      await waitUntilLoaded(eyes);
      // The clocks of the pages differ a little, and none of them can be set back.
      const times = await Promise.all([page, usedPage].map((window) => window.evaluate(() => Date.now())));
      await clock.pauseAt(Math.max(...times) + 10_000);
      await eyes.evaluate((see) => see.start());
      const faults = await findFaultsByHand(usedPage, eyes, pass);
      if (!(await eyes.evaluate((see) => see.stop()))) faults.push('the dialog has closed by itself');
      await clock.resume();
      await endBusyTime();
      return faults;
    },
    close: () => computers.close(),
  };
}
