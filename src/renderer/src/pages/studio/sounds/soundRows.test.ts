import { beforeAll, expect, test } from 'vitest';
import { BINDING_OFF } from '../../../../../shared/bindingValues.ts';
import type { CustomAction, DynamicAction } from '../../../../../shared/records/actions.ts';
import type { GiftBindings } from '../../../../../shared/records/bindings.ts';
import type { SoundRule } from '../../../../../shared/records/sounds.ts';
import { createTranslator, loadAllTexts, type Translator } from '../../../i18n/index.ts';
import { findUnusedSoundRules, getActionSoundRows } from './soundRows.ts';

let t: Translator;
beforeAll(async () => {
  await loadAllTexts('en');
  t = createTranslator('en');
});

const createPlaygroundAction = (id: string): DynamicAction => ({
  id,
  label: 'Jump',
  kind: 'help',
  trigger: { type: 'gift', giftId: 5655 },
  does: '',
});

test('actions without a picture of their own have none, and so the page shows a bolt', () => {
  const getStickers = (gameId: string, playgroundActions: DynamicAction[] = []) =>
    getActionSoundRows(t, t, {
      gameId,
      bindings: {},
      customActions: [{ id: 'own', label: 'Own', anim: 'nuke' } as CustomAction],
      playgroundActions,
    }).map(({ actionId, sticker }) => [actionId, sticker]);
  expect(getStickers('playground', [createPlaygroundAction('pg.first.jump')])).toEqual([
    ['pg.first.jump', null],
    ['own', null],
  ]);
  expect(getStickers('ollies-stack')).toContainEqual(['own', 'stickers/ollies-stack/nuke.png']);
});

test('a sound stays marked as off while another Playground game is open', () => {
  const bindings: GiftBindings = { 'pg.first.jump': BINDING_OFF };
  const rules = ['pg.first.jump', 'pg.first.run'].map(
    (actionId) => ({ id: actionId, actionId }) as SoundRule,
  );
  const findOffSounds = (playgroundActions: DynamicAction[]) => {
    const rows = getActionSoundRows(t, t, {
      gameId: 'playground',
      bindings,
      customActions: [],
      playgroundActions,
    });
    return findUnusedSoundRules(t, rules, { rows, bindings }).map(({ rule, isActionOff }) => [
      rule.id,
      isActionOff,
    ]);
  };
  expect(findOffSounds(['pg.first.jump', 'pg.first.run'].map(createPlaygroundAction))).toEqual([
    ['pg.first.jump', true],
  ]);
  expect(findOffSounds([createPlaygroundAction('pg.second.fly')])).toEqual([
    ['pg.first.jump', true],
    ['pg.first.run', false],
  ]);
});
