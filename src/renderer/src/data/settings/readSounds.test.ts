import { expect, test } from 'vitest';
import { readSoundLibrary, readSoundRules } from './readSounds.ts';

const rule = {
  id: 'r_1',
  gameId: '*',
  soundId: 'honk',
  volume: 30,
  cooldownMs: 0,
  trigger: { type: 'follow' },
};

test('invalid fields of a rule get default values, and rules without the required fields are left out', () => {
  const rules = readSoundRules([
    rule,
    { ...rule, volume: 'loud', cooldownMs: null, trigger: 'foo', label: {} },
    { ...rule, actionId: 'tnt', trigger: { type: 'likes', threshold: 'many', giftId: 5655 } },
    { ...rule, trigger: { type: 'share', platform: 'x' } },
    {},
    null,
    { ...rule, gameId: { a: 1 } },
    { ...rule, actionId: {} },
    { ...rule, soundId: 5 },
  ]);
  expect(rules).toEqual([
    rule,
    { ...rule, volume: 100, cooldownMs: 400, trigger: { type: 'gift' } },
    { ...rule, actionId: 'tnt', trigger: { type: 'likes', giftId: 5655 } },
  ]);
});

test('a sound without a name is shown with its id, and a sound without an id is left out', () => {
  expect(readSoundLibrary([{ id: 'a', name: {} }, { name: 'b' }, null])).toEqual([
    { id: 'a', name: 'a', file: '' },
  ]);
});
