import { expect, test } from 'vitest';
import { getUrlChangesToRemoveCard } from './boardCards.ts';
import { readWidgetParams } from './widgetParams.ts';

test('if a card is removed, the sample cards after it move up, and an empty caption stays empty', () => {
  const params = readWidgetParams('https://example.com/overlays/action_board.html?t3=');
  expect(getUrlChangesToRemoveCard({ params, translateOverlayText: (key) => key }, 1, 3)).toMatchObject({
    n: '2',
    s1: 'stickers/ollies-stack/tnt.png',
    t1: 'demo.tnt',
    s2: 'stickers/ollies-stack/heal.png',
    t2: '',
    t3: null,
  });
});
