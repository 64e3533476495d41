/*
 * Tests the win counter and the round timer for tower games, each alone and several together. Most
 * tests open widgets in a shared browser, send them goal events, move their clocks forward by
 * hand, and read the displayed tally or the remaining seconds. Where widgets have to react to each
 * other, a simulated game connects them and records the messages that it gets. A displayed value
 * therefore depends on the exact order of events and time steps, and changing one step shifts the
 * expected values after it.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { connectWidgetsToSimulatedGame } from './connectWidgetsToSimulatedGame.ts';
import { moveStateToNewPage } from './moveStateToNewPage.ts';
import { openWidgetBrowser, type WidgetBrowser, type WidgetPage } from './openWidgetBrowser.ts';

let widgetBrowser: WidgetBrowser;
beforeAll(async () => {
  widgetBrowser = await openWidgetBrowser('tower_wins', 'steps_wins', 'tower_timer');
});
afterAll(() => widgetBrowser.close());

const openCounter = (query = {}) => widgetBrowser.open('tower_wins', { width: 300, height: 172, query });
const openTimer = (query = {}) => widgetBrowser.open('tower_timer', { width: 320, height: 320, query });
const readTally = ({ page }: WidgetPage) => page.locator('.tally').textContent();
/**
 * Gives an empty string while the stage isn't switched on, so '' in the expectations below means
 * that no countdown is visible, whatever number the hidden element still contains.
 */
const readTime = ({ page }: WidgetPage) =>
  page.evaluate(() =>
    document.querySelector('.stage')?.classList.contains('on')
      ? document.querySelector('.count')?.textContent
      : '',
  );

test('after a changed color, the round timer continues, and the game still receives the win', async () => {
  const [oldPage, nextPage] = [await openTimer({ secs: 5 }), await openTimer({ secs: 5, color: 'ff0000' })];
  await oldPage.sendEvent('onTowerGoal', null);
  // Two of the five seconds pass on the old page, so the new one has to go on at 3 instead of
  // starting again at 5.
  await oldPage.advanceTime(2000);
  await moveStateToNewPage(oldPage, nextPage);
  expect(await readTime(nextPage)).toBe('3');
  // Both clocks run past the remaining three seconds. The old page must stay silent after its
  // first timer message, or the game would receive the win twice.
  for (const widget of [oldPage, nextPage]) await widget.advanceTime(3600);
  expect((await oldPage.getSentMessages()).map(([method]) => method)).toEqual(['towerTimer']);
  expect((await nextPage.getSentMessages()).map(([method]) => method)).toEqual([
    'towerTimer',
    'towerTimer',
    'towerWin',
    'towerReset',
  ]);
  expect(await readTime(nextPage)).toBe('');
});

test('one goal counts as one win on all copies, with a round timer and without', async () => {
  const counters = [await openCounter({ wins: 3, target: 5 }), await openCounter({ wins: 3, target: 5 })];
  const timers = [await openTimer({ secs: 3 }), await openTimer({ secs: 3 })];
  // The counters start at 3 wins. After two goal events and 600 ms the tally is still 3/5, and at
  // 800 ms it is 4/5: the win comes with a delay, and the repeated goal adds no second one.
  const gameWithoutTimer = connectWidgetsToSimulatedGame('ollies-stack', counters);
  await gameWithoutTimer.sendEvent('onTowerGoal', null);
  await gameWithoutTimer.advanceTime(300);
  await gameWithoutTimer.sendEvent('onTowerGoal', null);
  await gameWithoutTimer.advanceTime(300);
  expect(await Promise.all(counters.map(readTally))).toEqual(['3/5', '3/5']);
  await gameWithoutTimer.advanceTime(200);
  expect(await Promise.all(counters.map(readTally))).toEqual(['4/5', '4/5']);

  // The same counters now share a game with timers, and they keep their 4 wins. From here on a
  // goal must wait for the countdown: after 1500 ms, which was enough for a win above, the tally
  // is unchanged.
  const gameWithTimer = connectWidgetsToSimulatedGame('ollies-stack', [...counters, ...timers]);
  await gameWithTimer.sendEvent('onTowerGoal', null);
  await gameWithTimer.advanceTime(1500);
  // This second goal must not restart the countdown. Of 3 seconds, 1.5 are left, which is shown as
  // 2; a restarted timer would show 3.
  await gameWithTimer.sendEvent('onTowerGoal', null);
  expect(await Promise.all([...counters.map(readTally), ...timers.map(readTime)])).toEqual([
    '4/5',
    '4/5',
    '2',
    '2',
  ]);
  await gameWithTimer.advanceTime(3000);
  expect(await Promise.all([...counters.map(readTally), ...timers.map(readTime)])).toEqual([
    '5/5',
    '5/5',
    '',
    '',
  ]);
  // Two timers run out at the same time, yet the game may get just one win and one reset. The
  // timer messages are left out because their number doesn't matter here.
  expect(
    gameWithTimer.messagesToGame.map(([channel]) => channel).filter((channel) => channel !== 'tower:timer'),
  ).toEqual(['tower:win', 'tower:reset']);

  // The tower falls. Nobody wins, and the next goal starts the timer anew.
  await gameWithTimer.sendEvent('onTowerGoal', null);
  await gameWithTimer.advanceTime(1000);
  await gameWithTimer.sendEvent('onTowerGoalLost', null);
  // Longer than the full three seconds, so a countdown that kept running after the lost goal would
  // have ended and reported a win by now.
  await gameWithTimer.advanceTime(5000);
  expect(await Promise.all([...counters.map(readTally), ...timers.map(readTime)])).toEqual([
    '5/5',
    '5/5',
    '',
    '',
  ]);
  expect([...counters, ...timers].flatMap(({ errors }) => errors)).toEqual([]);
});

test('a goal that is lost at once is no win, and without automatic wins only those from the round timer count', async () => {
  const [automaticCounter, timerOnlyCounter] = [await openCounter(), await openCounter({ autowin: 'off' })];
  const game = connectWidgetsToSimulatedGame('ollies-stack', [automaticCounter, timerOnlyCounter]);
  await game.sendEvent('onTowerGoal', null);
  // The tower falls after 200 ms, before the delayed win is due. The further second shows that the
  // pending win was dropped and not merely late.
  await game.advanceTime(200);
  await game.sendEvent('onTowerGoalLost', null);
  await game.advanceTime(1000);
  expect([await readTally(automaticCounter), await readTally(timerOnlyCounter)]).toEqual(['0/10', '0/10']);
  await game.sendEvent('onTowerGoal', null);
  await game.advanceTime(1000);
  expect([await readTally(automaticCounter), await readTally(timerOnlyCounter)]).toEqual(['1/10', '0/10']);
  // A win event counts on both widgets. The first one has already counted the held goal by itself,
  // so it shows 2, while the one with `autowin` off shows 1.
  await game.sendEvent('onTowerWin', {});
  expect([await readTally(automaticCounter), await readTally(timerOnlyCounter)]).toEqual(['2/10', '1/10']);
});

test('invalid settings are replaced by valid ones', async () => {
  // A target of 0 or 'x' becomes 10, and a negative number of wins becomes 0. The third case is
  // valid and stays as it is; its long text tests the width.
  const results = await Promise.all(
    [{ target: 0 }, { wins: -4, target: 'x' }, { wins: 120, target: 150 }].map(async (query) => {
      const widget = await openCounter(query);
      const isInside = await widget.page.evaluate(() => {
        const [box, tally] = ['.box', '.tally'].map((selector) =>
          document.querySelector(selector)?.getBoundingClientRect(),
        );
        // The tally may take up at most 89% of the box's width. If either element is missing, the
        // result is undefined, which fails the comparison with true.
        return tally && box && tally.width <= box.width * 0.89;
      });
      return [await readTally(widget), isInside];
    }),
  );
  expect(results).toEqual([
    ['0/10', true],
    ['0/10', true],
    ['120/150', true],
  ]);

  // A zero or a text gives the default of 10, but numbers outside the range go to the nearest
  // limit: 500 becomes 300, and -3 becomes 1. With `auto` off, a goal starts no countdown.
  const startTimes = await Promise.all(
    [{ secs: 0 }, { secs: 'abc' }, { secs: 500 }, { secs: -3 }, { auto: 'off' }].map(async (query) => {
      const widget = await openTimer(query);
      await widget.sendEvent('onTowerGoal', null);
      return readTime(widget);
    }),
  );
  expect(startTimes).toEqual(['10', '10', '300', '1', '']);
});

test('on Studio’s canvas, the timer counts down but sends nothing to the game', async () => {
  const preview = await openTimer({ frame: 1, secs: 2 });
  await preview.sendEvent('onTowerGoal', null);
  expect(await readTime(preview)).toBe('2');
  // This is longer than the two seconds of the round, so the end of the countdown is covered as
  // well as its start.
  await preview.advanceTime(3000);
  expect(await preview.getSentMessages()).toEqual([]);
});

test('the announcer’s recording ends when the timer ends', async () => {
  const soundStarts = await Promise.all(
    [10, 15, 5].map(async (secs) => {
      // Load the page from the disk: the recording may have to start in the middle, which the simulated web
      // host doesn't support.
      const widget = await widgetBrowser.open('tower_timer', { loadFrom: 'disk', query: { secs } });
      // Replaces playback before the goal is sent, so that each call is noted as a pair: the
      // page's time in seconds, rounded to tenths, and the position in the recording. The resolved
      // promise stands for a playback that has started.
      await widget.page.evaluate(() => {
        const playCalls: number[] = [];
        Object.assign(window, { plays: playCalls });
        HTMLMediaElement.prototype.play = function play() {
          playCalls.push(Math.round(performance.now() / 100) / 10, this.currentTime);
          return Promise.resolve();
        };
      });
      const startTime = await widget.page.evaluate(() => performance.now() / 1000);
      await widget.sendEvent('onTowerGoal', null);
      // Six seconds are enough for the latest expected start, which comes five seconds into the
      // 15-second round.
      await widget.advanceTime(6000);
      // Reads the first pair only. Without any call, the position stays undefined and the
      // comparison fails.
      const [playTime = 0, position] = await widget.page.evaluate(
        () => (window as unknown as { plays: number[] }).plays,
      );
      return [Math.round(playTime - startTime), position];
    }),
  );
  // The recording belongs to the last ten seconds. A round of 15 seconds therefore waits for 5,
  // and a round of 5 seconds starts at once, but at second 5 of the recording.
  expect(soundStarts).toEqual([
    [0, 0],
    [5, 0],
    [0, 5],
  ]);
});
