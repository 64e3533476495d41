// @vitest-environment happy-dom
import { expect, test } from 'vitest';
import { readFlags, readStatus } from './launcherStatus.ts';

test.for([
  { answer: { banner: null }, changes: { banner: null } },
  { answer: { notices: {}, games: [], config: 'x' }, changes: {} },
  { answer: 'down for repairs', changes: {} },
  {
    answer: { games: { snip: { status: 'hidden', message: 'Soon' }, cube: { status: 'gone' }, kite: 7 } },
    changes: {
      games: new Map([
        ['snip', { status: 'hidden', message: 'Soon' }],
        ['cube', { status: 'active', message: null }],
        ['kite', { status: 'active', message: null }],
      ]),
    },
  },
])('of $answer only what is usable replaces what was known', ({ answer, changes }) => {
  expect(readStatus(answer)).toEqual(changes);
});

test.for([
  { flags: { rooms: 'yes', coach: 1 }, on: [] },
  { flags: { rooms: true }, on: ['rooms'] },
  { flags: { aiHostUsers: ['mia'] }, on: ['coach', 'aiHost'] },
  { flags: { aiHostUsers: ['leo'] }, on: [] },
  { flags: [true], on: [] },
])('the flags $flags switch on $on for mia', ({ flags, on }) => {
  const switched = Object.entries(readFlags({ flags }, 'mia')).filter(([, isOn]) => isOn);
  expect(switched.map(([name]) => name)).toEqual(on);
});
