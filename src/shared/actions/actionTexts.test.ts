import { expect, test } from 'vitest';
import { actionLabel, animationLabel, teamSuffix } from './actionTexts.ts';

const TEXTS = new Map([
  ['actions.games.kite-loop.bubble.label', 'Bubble'],
  ['actions.animations.kite-loop.fist.label', 'Rocket Fist'],
  ['actions.panel.team.b', 'Team 2'],
]);
const t = Object.assign((key: string) => TEXTS.get(key) ?? key, {
  has: (key: string): key is string => TEXTS.has(key),
});

test('an action without a text is shown with its id', () => {
  expect(actionLabel(t, 'kite-loop', { id: 'bubble' })).toBe('Bubble');
  expect(actionLabel(t, 'kite-loop', { id: 'wipe' })).toBe('wipe');
  expect(animationLabel(t, 'kite-loop', { id: 'fist' })).toBe('Rocket Fist');
});

test('only in games with two teams, labels get the team added', () => {
  expect(teamSuffix(t, 'kite-loop-versus', 'train_b')).toBe(' · Team 2');
  expect(teamSuffix(t, 'spiral-plunge-versus', 'kick')).toBe('');
  expect(teamSuffix(t, 'pick-a-side', 'power_b')).toBe('');
});
