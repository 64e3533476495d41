import { expect, test } from 'vitest';
import { rescueGift } from './rescueGift.ts';

const configured = { id: 8913, image: 'rosa.png' };
const named = { id: 5655, image: 'rose.png' };

test.each([
  ['a game that names none leaves the setting', configured, {}, configured],
  ['the game’s own gift wins', configured, { gift: 5655, giftImage: 'rose.png' }, named],
  ['and stays for later nukes', named, {}, named],
  ['the same one keeps its picture', named, { gift: 5655 }, named],
  ['another one never borrows it', named, { gift: 1 }, { id: 1, image: '' }],
  ['the configured one has its own', named, { gift: 8913 }, configured],
  ['0 switches the rescue off', configured, { gift: 0 }, { id: 0, image: '' }],
])('%s', (_, now, nuke, next) => {
  expect(rescueGift(now, configured, nuke)).toEqual(next);
});
