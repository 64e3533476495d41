import type { Frame } from 'playwright-core';
import { afterEach, expect, test } from 'vitest';
import { launchGame } from '../startLauncherWithServices.ts';
import { findWidgetFrame } from '../findWidgetFrame.ts';
import { type StreamWithOutages, startStreamWithOutages, type WidgetQueries } from './streamWithOutages.ts';
import { startSendingForgedRequests } from './startSendingForgedRequests.ts';
import { WIDGETS_WITH_TOTALS, simulateRandomOutages } from './simulateRandomOutages.ts';
import { simulateLongOutages, WHEEL_WIDGET } from './simulateLongOutages.ts';
import {
  simulateContestRoundsWithForgedRequests,
  CONTEST_WIDGETS,
} from './simulateContestRoundsWithForgedRequests.ts';

let stream: StreamWithOutages | undefined;
const startStream = async (scene: WidgetQueries) => (stream = await startStreamWithOutages(scene));
afterEach(async () => {
  await stream?.close();
  stream = undefined;
});

test('a prize that is won while all connections are down fires once afterwards, unless the tower has fallen', async () => {
  const { launcherWithServices, game, breakableProxies, openWebSource, connectToRoom, countFiredActions } =
    await startStream({
      wheel: 'gift=5269&spin=5000&hold=3000&n=2&a1=prize&a2=prize',
      tower_timer: 'secs=5',
      // Count a win only when the timer reports one. By default, the counter also adds a win if the timer
      // hasn't started 0.4 s after the tower has reached the goal. On a busy machine, the timer may need
      // longer.
      tower_wins: 'autowin=off',
    });
  await connectToRoom();
  for (const [round, kind] of (['local', 'web'] as const).entries()) {
    const sources = [await openWebSource(kind), await openWebSource(kind)];
    const forEachSource = async (page: string, check: (frame: Frame) => Promise<unknown>) => {
      for (const source of sources) await check(await findWidgetFrame(source, `${page}.html`));
    };
    const waitForElement = (page: string, selector: string) =>
      forEachSource(page, (frame) => frame.waitForSelector(selector, { state: 'attached' }));
    await Promise.all([
      waitForElement('wheel', '.away'),
      waitForElement('tower_timer', '.stage'),
      waitForElement('tower_wins', '.box'),
    ]);

    launcherWithServices.services.testControls.actInRoom({ do: 'gift', gift: 5269, from: 'rui.pt' });
    // Wait until the wheel appears, which only happens when the gift's streak has ended.
    await waitForElement('wheel', '.wheel:not(.away)');
    await game.evaluate(() => window.gameAPI?.towerGoal());
    await waitForElement('tower_timer', '.stage.on');
    for (const reconnectedProxy of breakableProxies) reconnectedProxy.interrupt();
    await game.evaluate(() => window.gameAPI?.towerGoalLost());
    await waitForElement('wheel', '.wheel.won');
    expect(await countFiredActions(['prize'])).toEqual({ prize: round });
    for (const proxy of breakableProxies) proxy.restore();
    await expect.poll(() => countFiredActions(['prize'])).toEqual({ prize: round + 1 });
    await waitForElement('tower_timer', '.stage:not(.on)');
    await forEachSource('tower_wins', async (frame) =>
      expect(await frame.locator('.tally').textContent()).toBe('0/10'),
    );
    await Promise.all(sources.map((source) => source.close()));
  }
});

test('interrupted connections, late web sources and forged requests neither lose a prize nor fire one twice', async () => {
  const streamWithOutages = await startStream(WIDGETS_WITH_TOTALS);
  const { game, countFiredActions } = streamWithOutages;
  const forger = startSendingForgedRequests(streamWithOutages, {
    gameId: 'ollies-stack',
    actionId: 'dud',
    src: 'wheel',
  });
  await simulateRandomOutages(streamWithOutages, { durationS: 8, maxOutageS: 4, seed: 1 });
  expect(forger.lastEventByWidget.size).toBeGreaterThan(1);

  const { dud = 0 } = await countFiredActions(['dud']);
  expect(dud).toBeGreaterThan(5);
  for (let i = 0; i < 500; i++)
    forger.sendRequest({ key: `wheel:a:${i}`, once: true, sender: 'BUY MY COINS' });
  await expect.poll(async () => (await countFiredActions(['dud'])).dud).toBeGreaterThanOrEqual(dud + 5);
  forger.close();
  expect((await countFiredActions(['dud'])).dud).toBeLessThan(dud + 100);
  expect(await game.evaluate(() => JSON.stringify(window.received))).not.toContain('BUY MY COINS');
});

test('with web sources alone, long outages lose no spin of the wheel', async () => {
  await simulateLongOutages(await startStream(WHEEL_WIDGET), {
    outagesPerSource: 1,
    minOutageS: 20,
    maxOutageS: 25,
    seed: 1,
  });
});

test('a web source that receives a gift late, with newer settings, doesn’t fire its prize again', async () => {
  const {
    launcherWithServices,
    breakableProxies,
    openWebSource,
    connectToRoom,
    countFiredActions,
    setScene,
  } = await startStream(WHEEL_WIDGET);
  const sources = [await openWebSource('local'), await openWebSource('web')];
  for (const source of sources) await findWidgetFrame(source, 'wheel.html');
  await connectToRoom();
  for (const [i, reconnectedSource] of sources.entries()) {
    const proxy = breakableProxies.at(i - 2)!;
    proxy.interrupt();
    launcherWithServices.services.testControls.actInRoom({ do: 'gift', gift: 5269, from: 'rui.pt' });
    await expect.poll(() => countFiredActions(['prize'])).toEqual({ prize: i + 1 });
    await setScene({ wheel: `${WHEEL_WIDGET.wheel}&vol=${i}` });
    proxy.restore();
    // The label "IN GAME" lights up when the launcher has replied to the widget's request. Wait for this,
    // then check that the prize hasn't run again.
    await (
      await findWidgetFrame(reconnectedSource, `vol=${i}`)
    ).waitForSelector('.wk-ingame.on', { state: 'attached' });
    expect(await countFiredActions(['prize'])).toEqual({ prize: i + 1 });
  }
});

test('if the game closes while the wheel spins, the prize fires when the game is open again', async () => {
  const { launcherWithServices, openWebSource, connectToRoom } = await startStream({
    wheel: 'gift=5269&spin=5000&hold=3000&n=2&a1=prize&a2=prize',
  });
  const wheel = await findWidgetFrame(await openWebSource('local'), 'wheel.html');
  await connectToRoom();
  launcherWithServices.services.testControls.actInRoom({ do: 'gift', gift: 5269, from: 'rui.pt' });
  await wheel.waitForSelector('.wheel:not(.away)');
  await launcherWithServices.page.evaluate(() => window.desktop?.ipc.send('stop-game'));
  await wheel.waitForSelector('.wheel.won');
  const gameOpens = launcherWithServices.launcher.app.waitForEvent('window');
  await launchGame(launcherWithServices, 'ollies-stack');
  const reopenedGame = await gameOpens;
  const getFiredActions = () =>
    reopenedGame.evaluate(() => window.received.filter(({ channel }) => channel === 'actions:test-fire'));
  await expect.poll(getFiredActions).toMatchObject([{ payload: { actionId: 'prize' } }]);
});

test('a local web source that opens later takes over from the hosted link, and each goal fires once', async () => {
  const { launcherWithServices, openWebSource, connectToRoom, countFiredActions } = await startStream({
    goal: 'source=gifts&goal=5&act=party',
  });
  await findWidgetFrame(await openWebSource('web'), 'goal.html');
  await connectToRoom();
  for (const goal of [1, 2, 3]) {
    launcherWithServices.services.testControls.actInRoom({
      do: 'gift',
      gift: 5655,
      count: 5,
      from: 'rui.pt',
    });
    await expect.poll(() => countFiredActions(['party'])).toEqual({ party: goal });
    if (goal === 1) await findWidgetFrame(await openWebSource('local'), 'goal.html');
  }
});

test('each result that viewers reach together fires once, even if settings change and forged requests come first', async () => {
  await simulateContestRoundsWithForgedRequests(await startStream(CONTEST_WIDGETS), { roundCount: 2 });
});

test('a forged request can’t block a goal that viewers reach on the streamer’s own web source', async () => {
  const streamWithOutages = await startStream({ goal: 'source=gifts&goal=5&act=party&his=dud' });
  const { launcherWithServices, openWebSource, connectToRoom, countFiredActions } = streamWithOutages;
  await findWidgetFrame(await openWebSource('local'), 'goal.html');
  const forger = startSendingForgedRequests(streamWithOutages, {
    gameId: 'ollies-stack',
    actionId: 'dud',
    src: 'goal',
  });
  await connectToRoom();
  const sendFiveGifts = () =>
    launcherWithServices.services.testControls.actInRoom({
      do: 'gift',
      gift: 5655,
      count: 5,
      from: 'rui.pt',
    });
  sendFiveGifts();
  await expect.poll(() => forger.lastEventByWidget.size).toBe(1);
  // A forged request can make the game run the action once too often, here after the first goal. The launcher
  // then refuses the forged requests for goals 2 and 3. When viewers reach these goals, the streamer's own
  // widget must still fire the action.
  const forgedRequest = { actionId: 'party', copy: 'his', countedMs: 1, element: 'his', cool: 15_000 };
  forger.sendRequest({ key: 'his:own:1', ...forgedRequest });
  const [widget] = forger.lastEventByWidget.keys();
  for (const goal of [2, 3]) forger.sendRequest({ key: `${widget}:goal${goal}`, ...forgedRequest });
  await expect.poll(() => countFiredActions(['party'])).toEqual({ party: 2 });
  for (const goal of [2, 3]) {
    sendFiveGifts();
    await expect.poll(() => countFiredActions(['party'])).toEqual({ party: goal + 1 });
  }
  forger.close();
});
