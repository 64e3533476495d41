import { expect, test } from 'vitest';
import { type Subathon, getEndKey, createSubathon, findStoredClock, addLikes, addTime } from './subathon.ts';

const NOW = 1_000_000_000;
const CAP = 359_999;
const MINUTE = 60_000;
const newClock = createSubathon(NOW, 600, 600, '');
const realGift = { test: false, id: 'g1#0' };
const testGift = { test: true, id: 'g2#0' };
const getRemainingSeconds = ({ endsAt }: Subathon, now = NOW) => (endsAt - now) / 1000;

test('time is added up to the cap', () => {
  const { clock, gainedSeconds: gained } = addTime(newClock, NOW, 10, realGift, CAP);
  expect([getRemainingSeconds(clock), gained, clock.adds]).toEqual([610, 10, 1]);
  const capped = addTime(createSubathon(NOW, 290, 290, ''), NOW, 20, realGift, 300);
  expect([getRemainingSeconds(capped.clock), capped.gainedSeconds]).toEqual([300, 10]);
  expect(addTime(capped.clock, NOW, 20, realGift, 300).gainedSeconds).toBe(0);
});

test('test time leaves the real end its name, and a real gift after it opens a new run', () => {
  const testedClock = addTime(newClock, NOW, 60, testGift, CAP).clock;
  expect([getRemainingSeconds(testedClock), getEndKey(testedClock)]).toEqual([660, getEndKey(newClock)]);
  const endedClock = { ...testedClock, realFired: true, ended: true };
  const later = NOW + 700_000;
  expect(addTime(endedClock, later, 5, testGift, CAP).clock).toMatchObject({
    realFired: true,
    endsAt: later + 5000,
  });
  const revived = addTime(endedClock, later, 5, realGift, CAP).clock;
  expect(revived).toMatchObject({ realFired: false, adds: 1, endsAt: later + 5000 });
  expect(getEndKey(revived)).not.toBe(getEndKey(addTime(newClock, NOW, 5, realGift, CAP).clock));
});

test('likes count by the hundred', () => {
  const bursts = [25, 25, 25, 25, 250];
  let clock = newClock;
  const hundreds = bursts.map((count) => {
    const next = addLikes(clock, count);
    clock = next.clock;
    return next.hundreds;
  });
  expect([hundreds, clock.likes, clock.likeTotal]).toEqual([[0, 0, 0, 1, 2], 50, 350]);
});

const createStored = (ageMs: number, changes: Partial<Subathon> = {}): Subathon => ({
  ...newClock,
  savedAt: NOW - ageMs,
  ...changes,
});
const defaults = { start: 600, tag: '' };
test.each<[string, unknown, unknown, object, 'own' | 'last' | null]>([
  ['nothing is stored', null, null, defaults, null],
  ['a running clock', createStored(1000), null, defaults, 'own'],
  ['one of another stream', createStored(13 * 60 * MINUTE), null, defaults, null],
  ['one that has just ended', createStored(0, { endsAt: NOW - 4 * MINUTE }), null, defaults, 'own'],
  ['one that ended long ago', createStored(0, { endsAt: NOW - 6 * MINUTE }), null, defaults, null],
  ['edited settings take the last clock over', null, createStored(5000), defaults, 'last'],
  ['but not after half a minute', null, createStored(31_000), defaults, null],
  ['nor with another start', null, createStored(5000), { start: 900, tag: '' }, null],
  ['nor when it was started anew', null, createStored(5000), { start: 600, tag: 'x' }, null],
  ['the newer one of two', createStored(9000), createStored(5000), defaults, 'last'],
  ['a damaged record', { v: 1, endsAt: 'soon' }, 'text', defaults, null],
])('a reload finds %s', (_, own, last, settings, expected) => {
  const storedClock = findStoredClock(own, last, NOW, settings as typeof defaults);
  expect(storedClock).toBe(expected === 'own' ? own : expected === 'last' ? last : null);
});
