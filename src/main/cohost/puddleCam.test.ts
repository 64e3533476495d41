import { expect, test } from 'vitest';
import type { HostPlacement } from '../../shared/records/cohost.ts';
import { PUDDLE_DEFAULTS } from './cohostSettings.ts';
import { readCohostPlacement } from './gameHostView.ts';
import { getCohostBounds, puddleCamUrl } from './puddleCam.ts';

test('the page’s address contains its place, its look and its language', () => {
  const green = { ...PUDDLE_DEFAULTS, host: 'leo', look: 'green', volume: 40 } as const;
  const query = (surface: 'game' | 'window') =>
    puddleCamUrl(surface, green, 'pt').split('puddle_cam.html')[1];
  expect(query('game')).toBe('?surface=game&host=leo&bg=room&shape=round&caps=on&vol=40&lang=pt');
  expect(query('window')).toContain('bg=green');
});

test.each<[number, number, HostPlacement['corner'], HostPlacement['size'], number[]]>([
  [1920, 1080, 'tr', 'm', [1547, 59, 346, 471]],
  [300, 200, 'bl', 's', [8, 29, 120, 163]],
])('in a window of %i × %i, corner %s, size %s: %j', (width, height, corner, size, bounds) => {
  const { x, y, width: across, height: down } = getCohostBounds({ width, height }, { corner, size });
  expect([x, y, across, down]).toEqual(bounds);
});

test('only the launcher’s own pages can be shown over a game', () => {
  expect(readCohostPlacement({ url: 'file:///a', corner: 'x', size: 'l' })).toEqual({
    url: 'file:///a',
    corner: 'br',
    size: 'l',
  });
  expect(readCohostPlacement({ url: 'http://localhost:5173/a' })).not.toBeNull();
  for (const url of ['http://localhost.evil.com', 'https://example.com', 'zlgame://game/x', 7]) {
    expect(readCohostPlacement({ url })).toBeNull();
  }
});
