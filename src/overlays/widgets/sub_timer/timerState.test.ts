import { expect, test } from 'vitest';
import {
  type TimerState,
  createKeyOfActionAtTimerEnd,
  createTimerState,
  findTimerToContinue,
  addLikes,
  addTime,
} from './timerState.ts';

const NOW = 1_000_000_000;
const CAP = 359_999;
const MINUTE = 60_000;
const newTimer = createTimerState(NOW, 600, 600, '');
const realGift = { test: false, id: 'g1#0' };
const testGift = { test: true, id: 'g2#0' };
const getRemainingSeconds = ({ endsAt }: TimerState, now = NOW) => (endsAt - now) / 1000;

test('time is added up to the limit', () => {
  const { timer, gainedSeconds } = addTime(newTimer, NOW, 10, realGift, CAP);
  expect([getRemainingSeconds(timer), gainedSeconds, timer.adds]).toEqual([610, 10, 1]);
  const capped = addTime(createTimerState(NOW, 290, 290, ''), NOW, 20, realGift, 300);
  expect([getRemainingSeconds(capped.timer), capped.gainedSeconds]).toEqual([300, 10]);
  expect(addTime(capped.timer, NOW, 20, realGift, 300).gainedSeconds).toBe(0);
});

test('a test gift doesn’t change the end’s key, and a real gift after the end leads to a new key', () => {
  const testedTimer = addTime(newTimer, NOW, 60, testGift, CAP).timer;
  expect([getRemainingSeconds(testedTimer), createKeyOfActionAtTimerEnd(testedTimer)]).toEqual([
    660,
    createKeyOfActionAtTimerEnd(newTimer),
  ]);
  const endedTimer = { ...testedTimer, realFired: true, ended: true };
  const later = NOW + 700_000;
  expect(addTime(endedTimer, later, 5, testGift, CAP).timer).toMatchObject({
    realFired: true,
    endsAt: later + 5000,
  });
  const revived = addTime(endedTimer, later, 5, realGift, CAP).timer;
  expect(revived).toMatchObject({ realFired: false, adds: 1, endsAt: later + 5000 });
  expect(createKeyOfActionAtTimerEnd(revived)).not.toBe(
    createKeyOfActionAtTimerEnd(addTime(newTimer, NOW, 5, realGift, CAP).timer),
  );
});

test('only full hundreds of likes count', () => {
  const bursts = [25, 25, 25, 25, 250];
  let timer = newTimer;
  const fullHundreds = bursts.map((count) => {
    const result = addLikes(timer, count);
    timer = result.timer;
    return result.fullHundreds;
  });
  expect([fullHundreds, timer.likes, timer.likeTotal]).toEqual([[0, 0, 0, 1, 2], 50, 350]);
});

const createStored = (ageMs: number, changes: Partial<TimerState> = {}): TimerState => ({
  ...newTimer,
  savedAt: NOW - ageMs,
  ...changes,
});
const defaults = { start: 600, tag: '' };
test.each<[string, unknown, unknown, object, 'own' | 'last' | null]>([
  ['nothing if nothing is stored', null, null, defaults, null],
  ['its own timer', createStored(1000), null, defaults, 'own'],
  ['nothing if its timer belongs to another stream', createStored(13 * 60 * MINUTE), null, defaults, null],
  [
    'its own timer if that has just ended',
    createStored(0, { endsAt: NOW - 4 * MINUTE }),
    null,
    defaults,
    'own',
  ],
  [
    'nothing if its timer ended long ago',
    createStored(0, { endsAt: NOW - 6 * MINUTE }),
    null,
    defaults,
    null,
  ],
  ['the last timer if the settings were changed', null, createStored(5000), defaults, 'last'],
  ['nothing if the last timer was saved half a minute ago', null, createStored(31_000), defaults, null],
  ['nothing if the last timer had another start', null, createStored(5000), { start: 900, tag: '' }, null],
  ['nothing if the timer was started anew', null, createStored(5000), { start: 600, tag: 'x' }, null],
  ['the last timer if that is newer than its own', createStored(9000), createStored(5000), defaults, 'last'],
  ['nothing if the stored data is damaged', { v: 1, endsAt: 'soon' }, 'text', defaults, null],
])('a reloaded page continues %s', (_, own, last, settings, expected) => {
  const storedTimer = findTimerToContinue(own, last, NOW, settings as typeof defaults);
  expect(storedTimer).toBe(expected === 'own' ? own : expected === 'last' ? last : null);
});
