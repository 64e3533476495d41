import { expect, test } from 'vitest';
import { type Subathon, endSlot, newSubathon, resumed, withLikes, withTime } from './subathon.ts';

const NOW = 1_000_000_000;
const CAP = 359_999;
const MINUTE = 60_000;
const fresh = newSubathon(NOW, 600, 600, '');
const real = { test: false, id: 'g1#0' };
const trial = { test: true, id: 'g2#0' };
const leftOf = ({ endsAt }: Subathon, now = NOW) => (endsAt - now) / 1000;

test('time is added up to the cap', () => {
  const { clock, gained } = withTime(fresh, NOW, 10, real, CAP);
  expect([leftOf(clock), gained, clock.adds]).toEqual([610, 10, 1]);
  const capped = withTime(newSubathon(NOW, 290, 290, ''), NOW, 20, real, 300);
  expect([leftOf(capped.clock), capped.gained]).toEqual([300, 10]);
  expect(withTime(capped.clock, NOW, 20, real, 300).gained).toBe(0);
});

test('test time leaves the real end its name, and a real gift after it opens a new run', () => {
  const tried = withTime(fresh, NOW, 60, trial, CAP).clock;
  expect([leftOf(tried), endSlot(tried)]).toEqual([660, endSlot(fresh)]);
  const spent = { ...tried, realFired: true, ended: true };
  const later = NOW + 700_000;
  expect(withTime(spent, later, 5, trial, CAP).clock).toMatchObject({
    realFired: true,
    endsAt: later + 5000,
  });
  const revived = withTime(spent, later, 5, real, CAP).clock;
  expect(revived).toMatchObject({ realFired: false, adds: 1, endsAt: later + 5000 });
  expect(endSlot(revived)).not.toBe(endSlot(withTime(fresh, NOW, 5, real, CAP).clock));
});

test('likes count by the hundred', () => {
  const bursts = [25, 25, 25, 25, 250];
  let clock = fresh;
  const hundreds = bursts.map((count) => {
    const next = withLikes(clock, count);
    clock = next.clock;
    return next.hundreds;
  });
  expect([hundreds, clock.likes, clock.likeTotal]).toEqual([[0, 0, 0, 1, 2], 50, 350]);
});

const saved = (ago: number, more: Partial<Subathon> = {}): Subathon => ({
  ...fresh,
  savedAt: NOW - ago,
  ...more,
});
const begun = { start: 600, tag: '' };
test.each<[string, unknown, unknown, object, 'own' | 'last' | null]>([
  ['nothing is stored', null, null, begun, null],
  ['a running clock', saved(1000), null, begun, 'own'],
  ['one of another stream', saved(13 * 60 * MINUTE), null, begun, null],
  ['one that has just ended', saved(0, { endsAt: NOW - 4 * MINUTE }), null, begun, 'own'],
  ['one that ended long ago', saved(0, { endsAt: NOW - 6 * MINUTE }), null, begun, null],
  ['edited settings take the last clock over', null, saved(5000), begun, 'last'],
  ['but not after half a minute', null, saved(31_000), begun, null],
  ['nor with another start', null, saved(5000), { start: 900, tag: '' }, null],
  ['nor when it was started anew', null, saved(5000), { start: 600, tag: 'x' }, null],
  ['the newer one of two', saved(9000), saved(5000), begun, 'last'],
  ['a damaged record', { v: 1, endsAt: 'soon' }, 'text', begun, null],
])('a reload finds %s', (_, own, last, settings, expected) => {
  const found = resumed(own, last, NOW, settings as typeof begun);
  expect(found).toBe(expected === 'own' ? own : expected === 'last' ? last : null);
});
