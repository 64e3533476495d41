import { expect, test } from 'vitest';
import { createTranslator, loadAllTexts } from '../../i18n/index.ts';
import { cosmeticLabel, sanitizeCosmetics } from './cosmetics.ts';

test.for([
  {
    worn: { name: 'name:sky', title: 'title:chill', frame: 'frame:mud', extra: 1 },
    shown: { name: 'name:sky', title: 'title:chill' },
  },
  { worn: { frame: 7 }, shown: undefined },
  { worn: { name: 'constructor' }, shown: undefined },
  { worn: 'name:sky', shown: undefined },
])('of $worn others see $shown', ({ worn: cosmetics, shown: visible }) => {
  expect(sanitizeCosmetics(cosmetics)).toEqual(visible);
});

test('what is owned has a name, furniture included; what nobody knows yet has its own', async () => {
  await loadAllTexts('en');
  const t = createTranslator('en');
  const ids = ['skin:candy', 'room:desk-gaming', 'room:lava-lamp', 'name:constructor', 'crown'];
  expect(ids.map((id) => cosmeticLabel(t, id))).toEqual([
    'Candy Pop',
    'Gaming desk',
    'lava-lamp',
    'constructor',
    'crown',
  ]);
});
