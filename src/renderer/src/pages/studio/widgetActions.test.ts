// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest';
import { loadWidgetActions } from './widgetActions.ts';

test('a widget that is added while Studio is loading gets the names of the game’s actions', async () => {
  vi.stubGlobal('api', { getGiftBindings: async () => ({}), getGameActions: async () => ({ customs: [] }) });
  const actions = await loadWidgetActions('ollies-stack');
  expect(actions.slice(0, 2).map(({ label }) => label)).toEqual(['Hammer', 'TNT']);
});
