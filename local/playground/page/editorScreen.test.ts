// @vitest-environment happy-dom
import { expect, test } from 'vitest';
import { addObjects, changeRules, deleteObjects, updateObjects } from '../model/edits.ts';
import type { GameStorage } from './gameStorage.ts';
import { createEditorScreen } from './editorScreen.ts';
import { createGameEditorSession } from './gameEditorSession.ts';
import type { WorldView } from './worldView.ts';

test('buttons stay where the streamer presses them while an assistant changes the game', () => {
  document.body.innerHTML =
    '<canvas id="stage"></canvas><i id="tools"></i><i id="shapes"></i><i id="selected"></i><i id="rules"></i>';
  const session = createGameEditorSession(
    {} as GameStorage,
    () => editorScreen?.update(),
    () => {},
  );
  const editorScreen = createEditorScreen(session, {} as WorldView, () => {});
  const { game, ids } = addObjects(session.history.game, [
    { shape: 'block', position: [0, 0, 0] },
    { shape: 'block', position: [5, 0, 0] },
  ]);
  const [selectedId = '', otherId = ''] = ids;
  session.edit('Add', game);
  session.selectObjects([selectedId]);
  const rule = { when: { type: 'start' }, do: { type: 'reset' } } as const;
  session.edit('Rules', changeRules(session.history.game, { add: [rule, rule, rule] }).game);

  const getButton = (selector: string) => document.querySelector<HTMLButtonElement>(selector)!;
  const turnButton = getButton('#selected > button');
  const removeRuleButton = getButton('#rules li:nth-child(3) button');
  turnButton.focus();
  // The assistant changes both objects, and removes a rule.
  session.edit('Turn', updateObjects(session.history.game, [{ id: selectedId, rotation: 90 }]));
  session.edit('Delete', deleteObjects(session.history.game, [otherId]));
  session.edit('Rules', changeRules(session.history.game, { remove: ['rule-1'] }).game);
  expect(document.activeElement).toBe(turnButton);
  turnButton.click();
  removeRuleButton.click();
  expect(session.history.game.objects.map(({ rotation }) => rotation)).toEqual([135]);
  expect(session.history.game.rules.map(({ id }) => id)).toEqual(['rule-2']);
  expect(document.querySelectorAll('#rules li')).toHaveLength(1);
});
