import { expect, test } from 'vitest';
import { sanitizeCosmetics } from './cosmetics.ts';

test.for([
  {
    worn: { name: 'name:sky', title: 'title:chill', frame: 'frame:mud', extra: 1 },
    shown: { name: 'name:sky', title: 'title:chill' },
  },
  { worn: { frame: 7 }, shown: undefined },
  { worn: { name: 'constructor' }, shown: undefined },
  { worn: 'name:sky', shown: undefined },
])('of $worn others see $shown', ({ worn, shown }) => {
  expect(sanitizeCosmetics(worn)).toEqual(shown);
});
