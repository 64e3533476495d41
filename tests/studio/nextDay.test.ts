import type { Page } from 'playwright-core';
import { afterEach, expect, test } from 'vitest';
import { findWidgetFrame } from '../findWidgetFrame.ts';
import { type StreamWithOutages, startStreamWithOutages } from './streamWithOutages.ts';

let stream: StreamWithOutages | undefined;
afterEach(async () => {
  await stream?.close();
  stream = undefined;
});

const MINUTE = 60_000;
const WIDGETS = {
  goal: 'source=gifts&goal=5&act=goal',
  gift_leaderboard: '',
  // The timer starts at ten hours, and each rose adds one.
  sub_timer: 'start=36000&coin=3600',
};
const TEXT_SELECTORS = { goal: '.round,.count', gift_leaderboard: '.row bdi,.score', sub_timer: '.clock' };
/**
 * How many characters of the clock to compare: the 8 of "SUBATHON", and 4 for the two digits of the hours.
 * Each digit is read twice, because it is drawn on two halves of a card.
 */
const CLOCK_LENGTH = 12;

const readWidgets = async (surface: Page) => {
  const texts = Object.entries(TEXT_SELECTORS).map(async ([kind, selector]) =>
    (await findWidgetFrame(surface, `${kind}.html`)).evaluate(
      (selector) =>
        [...document.querySelectorAll<HTMLElement>(selector)]
          .filter((element) => !element.hidden)
          .map(({ innerText }) => innerText.replaceAll(/\s/g, ''))
          .join(' '),
      selector,
    ),
  );
  const [goal, board, clock = ''] = await Promise.all(texts);
  return [goal, board, clock.slice(0, CLOCK_LENGTH)];
};

test('a new day resets leaderboards and goals on all surfaces but keeps the subathon timer; a short pause resets nothing', async () => {
  stream = await startStreamWithOutages(WIDGETS);
  const { launcherWithServices, breakableProxies, countFiredActions, connectToRoom } = stream;
  const { testControls } = launcherWithServices.services;
  const surfaces = [
    await stream.openCaptureWindow(),
    await stream.openWebSource('local'),
    await stream.openWebSource('web'),
  ];
  const expectOnAllSurfaces = async (...texts: string[]) => {
    for (const surface of surfaces) await expect.poll(() => readWidgets(surface)).toEqual(texts);
  };
  /** Advances the launcher's clock. */
  const advanceClock = (ms: number) =>
    launcherWithServices.launcher.app.evaluate((_electron, offsetMs) => {
      const now = Date.now.bind(Date);
      Date.now = () => now() + offsetMs;
    }, ms);

  await connectToRoom();
  for (const surface of surfaces) await readWidgets(surface);
  testControls.actInRoom({ do: 'gift', gift: 5655, from: 'rui.pt', count: 7 });
  await expectOnAllSurfaces('ROUND2 2/5', '@rui.pt 7', 'SUBATHON1166');
  await expect.poll(() => countFiredActions(['goal'])).toEqual({ goal: 1 });

  const getStatus = () =>
    launcherWithServices.page.evaluate(() => window.desktop?.ipc.invoke('tiktok:get-status'));
  const waitForDisconnect = () => expect.poll(getStatus).toMatchObject({ status: 'disconnected' });
  await launcherWithServices.page.evaluate(() => window.gameAPI?.tiktokDisconnect());
  await waitForDisconnect();
  await advanceClock(3 * MINUTE);
  await connectToRoom();
  testControls.actInRoom({ do: 'gift', gift: 5655, from: 'wei.wei', count: 2 });
  await expectOnAllSurfaces('ROUND2 4/5', '@rui.pt 7 @wei.wei 2', 'SUBATHON1188');

  testControls.actInRoom({ do: 'end' });
  await waitForDisconnect();
  await advanceClock(20 * 60 * MINUTE);
  testControls.actInRoom({ do: 'start' });
  // Interrupt one web source's connection while the new day begins. Its widgets must start anew too.
  breakableProxies[1]?.interrupt();
  await connectToRoom();
  breakableProxies[1]?.restore();
  await expectOnAllSurfaces('0/5', '', 'SUBATHON1188');
  testControls.actInRoom({ do: 'gift', gift: 5655, from: 'wei.wei', count: 6 });
  await expectOnAllSurfaces('ROUND2 1/5', '@wei.wei 6', 'SUBATHON2244');
  await expect.poll(() => countFiredActions(['goal'])).toEqual({ goal: 2 });
});
