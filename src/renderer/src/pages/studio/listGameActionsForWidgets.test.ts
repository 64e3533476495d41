import { expect, test } from 'vitest';
import { BINDING_OFF } from '../../../../shared/bindingValues.ts';
import type { CustomAction } from '../../../../shared/records/actions.ts';
import type { GiftBindings } from '../../../../shared/records/bindings.ts';
import { createTranslator, loadAllTexts } from '../../i18n/index.ts';
import { listGameActionsForWidgets } from './listGameActionsForWidgets.ts';

const ROSE = { id: 5655, name: 'Rose', coins: 1, imageUrl: 'https://gifts/rose.png' };

async function listActions(
  gameId: string,
  bindings: GiftBindings,
  customActions: Partial<CustomAction>[] = [],
) {
  await loadAllTexts('en');
  const actions = listGameActionsForWidgets(createTranslator('en'), {
    gameId,
    bindings,
    customActions: customActions as CustomAction[],
    playgroundActions: [],
    giftsById: new Map([[ROSE.id, ROSE]]),
  });
  return new Map(actions.map((action) => [action.id, action]));
}

test('widgets offer the actions that viewers can fire, each with its gift', async () => {
  const actions = await listActions(
    'ollies-stack',
    { dmg25: BINDING_OFF, dmg75: { type: 'likes', threshold: 50 }, heal: ROSE.id },
    [
      { id: 'own', label: 'Big Bang (my own)', anim: 'nuke', effect: 'damage', giftId: ROSE.id },
      {
        id: 'liked',
        label: '(Likes)',
        anim: '',
        effect: 'heal',
        giftId: ROSE.id,
        trigger: { type: 'follow' },
      },
    ],
  );
  expect([...actions.keys()]).toEqual(['dmg1', 'dmg75', 'dmg150', 'galaxy', 'heal', 'own', 'liked']);
  expect(actions.get('dmg75')?.giftId).toBe(null);
  expect(actions.get('heal')).toMatchObject({ giftName: 'Rose', coins: 1, imageUrl: ROSE.imageUrl });
  expect(actions.get('own')).toMatchObject({ label: 'Big Bang', sticker: 'stickers/ollies-stack/nuke.png' });
  expect(actions.get('liked')).toMatchObject({ label: '(Likes)', giftId: null, sticker: null });
});

test('in games with two teams, each action has its team, and hidden actions are left out', async () => {
  const actions = await listActions('ollies-stack-versus', {}, [
    { id: 'x_a', label: 'X', anim: 'tnt', effect: 'heal', giftId: null, side: 1 },
  ]);
  expect([actions.get('hammer_a')?.side, actions.get('hammer_b')?.side, actions.get('x_a')?.side]).toEqual([
    0, 1, 1,
  ]);
  expect(actions.has('save_a')).toBe(false);
});
