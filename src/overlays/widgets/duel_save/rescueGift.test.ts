import { expect, test } from 'vitest';
import { getGiftThatRescuesTower } from './rescueGift.ts';

const configuredGift = { id: 8913, image: 'rosa.png' };
const gameGift = { id: 5655, image: 'rose.png' };

test.each([
  ['if the game names no gift, the streamer’s setting is used', configuredGift, {}, configuredGift],
  [
    'a gift that the game names replaces the setting',
    configuredGift,
    { gift: 5655, giftImage: 'rose.png' },
    gameGift,
  ],
  ['the game’s gift stays for later nukes', gameGift, {}, gameGift],
  ['the same gift keeps its picture', gameGift, { gift: 5655 }, gameGift],
  ['another gift doesn’t get this picture', gameGift, { gift: 1 }, { id: 1, image: '' }],
  ['the gift in the streamer’s settings has its own picture', gameGift, { gift: 8913 }, configuredGift],
  ['gift 0 switches the rescue off', configuredGift, { gift: 0 }, { id: 0, image: '' }],
])('%s', (_, currentGift, nuke, expected) => {
  expect(getGiftThatRescuesTower(currentGift, configuredGift, nuke)).toEqual(expected);
});
