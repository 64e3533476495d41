import { expect, test } from 'vitest';
import { createTranslator, loadAllTexts } from '../../i18n/index.ts';
import { cosmeticLabel, sanitizeCosmetics } from './cosmetics.ts';

test.for([
  {
    cosmetics: { name: 'name:sky', title: 'title:chill', frame: 'frame:mud', extra: 1 },
    visible: { name: 'name:sky', title: 'title:chill' },
  },
  { cosmetics: { frame: 7 }, visible: undefined },
  { cosmetics: { name: 'constructor' }, visible: undefined },
  { cosmetics: 'name:sky', visible: undefined },
])('of the cosmetics $cosmetics, other users see $visible', ({ cosmetics, visible }) => {
  expect(sanitizeCosmetics(cosmetics)).toEqual(visible);
});

test('cosmetics and room items have a translated name, and unknown ones show their id', async () => {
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
