import { afterAll, beforeAll, expect, test } from 'vitest';
import { gameOnStream } from './gameOnStream.ts';
import { handOver } from './handOver.ts';
import { openOverlays, type Overlays, type WidgetPage } from './openOverlays.ts';

let overlays: Overlays;
beforeAll(async () => {
  overlays = await openOverlays('tower_wins', 'steps_wins', 'tower_timer');
});
afterAll(() => overlays.close());

const counter = (query = {}) => overlays.open('tower_wins', { width: 300, height: 172, query });
const timer = (query = {}) => overlays.open('tower_timer', { width: 320, height: 320, query });
const tallyOf = ({ page }: WidgetPage) => page.locator('.tally').textContent();
const timeOf = ({ page }: WidgetPage) =>
  page.evaluate(() =>
    document.querySelector('.stage')?.classList.contains('on')
      ? document.querySelector('.count')?.textContent
      : '',
  );

test('a round goes on with another color, and its win still reaches the game', async () => {
  const [old, next] = [await timer({ secs: 5 }), await timer({ secs: 5, color: 'ff0000' })];
  await old.say('onTowerGoal', null);
  await old.pass(2000);
  await handOver(old, next);
  expect(await timeOf(next)).toBe('3');
  for (const page of [old, next]) await page.pass(3600);
  expect((await old.sent()).map(([method]) => method)).toEqual(['towerTimer']);
  expect((await next.sent()).map(([method]) => method)).toEqual([
    'towerTimer',
    'towerTimer',
    'towerWin',
    'towerReset',
  ]);
  expect(await timeOf(next)).toBe('');
});

test('one goal is one win on every surface, with a round timer and without', async () => {
  const counters = [await counter({ wins: 3, target: 5 }), await counter({ wins: 3, target: 5 })];
  const timers = [await timer({ secs: 3 }), await timer({ secs: 3 })];
  const alone = gameOnStream('ollies-stack', counters);
  await alone.say('onTowerGoal', null);
  await alone.pass(300);
  await alone.say('onTowerGoal', null);
  await alone.pass(300);
  expect(await Promise.all(counters.map(tallyOf))).toEqual(['3/5', '3/5']);
  await alone.pass(200);
  expect(await Promise.all(counters.map(tallyOf))).toEqual(['4/5', '4/5']);

  const timed = gameOnStream('ollies-stack', [...counters, ...timers]);
  await timed.say('onTowerGoal', null);
  await timed.pass(1500);
  await timed.say('onTowerGoal', null);
  expect(await Promise.all([...counters.map(tallyOf), ...timers.map(timeOf)])).toEqual([
    '4/5',
    '4/5',
    '2',
    '2',
  ]);
  await timed.pass(3000);
  expect(await Promise.all([...counters.map(tallyOf), ...timers.map(timeOf)])).toEqual([
    '5/5',
    '5/5',
    '',
    '',
  ]);
  expect(timed.told.map(([channel]) => channel).filter((channel) => channel !== 'tower:timer')).toEqual([
    'tower:win',
    'tower:reset',
  ]);

  // The tower falls back: nobody has won, and the next goal counts from the start.
  await timed.say('onTowerGoal', null);
  await timed.pass(1000);
  await timed.say('onTowerGoalLost', null);
  await timed.pass(5000);
  expect(await Promise.all([...counters.map(tallyOf), ...timers.map(timeOf)])).toEqual([
    '5/5',
    '5/5',
    '',
    '',
  ]);
  expect([...counters, ...timers].flatMap(({ errors }) => errors)).toEqual([]);
});

test('a goal that is lost at once is no win, and without automatic wins only the timer counts', async () => {
  const [usual, byTimer] = [await counter(), await counter({ autowin: 'off' })];
  const game = gameOnStream('ollies-stack', [usual, byTimer]);
  await game.say('onTowerGoal', null);
  await game.pass(200);
  await game.say('onTowerGoalLost', null);
  await game.pass(1000);
  expect([await tallyOf(usual), await tallyOf(byTimer)]).toEqual(['0/10', '0/10']);
  await game.say('onTowerGoal', null);
  await game.pass(1000);
  expect([await tallyOf(usual), await tallyOf(byTimer)]).toEqual(['1/10', '0/10']);
  await game.say('onTowerWin', {});
  expect([await tallyOf(usual), await tallyOf(byTimer)]).toEqual(['2/10', '1/10']);
});

test('settings out of their bounds still make a sound widget', async () => {
  const texts = await Promise.all(
    [{ target: 0 }, { wins: -4, target: 'x' }, { wins: 120, target: 150 }].map(async (query) => {
      const widget = await counter(query);
      const isInside = await widget.page.evaluate(() => {
        const [box, tally] = ['.box', '.tally'].map((part) =>
          document.querySelector(part)?.getBoundingClientRect(),
        );
        return tally && box && tally.width <= box.width * 0.89;
      });
      return [await tallyOf(widget), isInside];
    }),
  );
  expect(texts).toEqual([
    ['0/10', true],
    ['0/10', true],
    ['120/150', true],
  ]);

  const starts = await Promise.all(
    [{ secs: 0 }, { secs: 'abc' }, { secs: 500 }, { secs: -3 }, { auto: 'off' }].map(async (query) => {
      const widget = await timer(query);
      await widget.say('onTowerGoal', null);
      return timeOf(widget);
    }),
  );
  expect(starts).toEqual(['10', '10', '300', '1', '']);
});

test('on Studio’s canvas the timer counts down, and the running game hears nothing of it', async () => {
  const canvas = await timer({ frame: 1, secs: 2 });
  await canvas.say('onTowerGoal', null);
  expect(await timeOf(canvas)).toBe('2');
  await canvas.pass(3000);
  expect(await canvas.sent()).toEqual([]);
});

test('the announcer begins so that he ends with the clock', async () => {
  const heard = await Promise.all(
    [10, 15, 5].map(async (secs) => {
      // From disk: the stub of a web host can't jump into a clip.
      const widget = await overlays.open('tower_timer', { from: 'disk', query: { secs } });
      await widget.page.evaluate(() => {
        const plays: number[] = [];
        Object.assign(window, { plays });
        HTMLMediaElement.prototype.play = function play() {
          plays.push(Math.round(performance.now() / 100) / 10, this.currentTime);
          return Promise.resolve();
        };
      });
      const from = await widget.page.evaluate(() => performance.now() / 1000);
      await widget.say('onTowerGoal', null);
      await widget.pass(6000);
      const [at = 0, position] = await widget.page.evaluate(
        () => (window as unknown as { plays: number[] }).plays,
      );
      return [Math.round(at - from), position];
    }),
  );
  expect(heard).toEqual([
    [0, 0],
    [5, 0],
    [0, 5],
  ]);
});
