import { expect, test } from 'vitest';
import texts from '../../renderer/src/i18n/en/mcp.json' with { type: 'json' };
import { MCP_TOOLS, MCP_TOOLS_BY_NAME } from './mcpTools.ts';
import { getValidationError } from './validationError.ts';

const getToolError = (tool: string, args: unknown) => {
  const { inputSchema } = MCP_TOOLS_BY_NAME.get(tool) ?? {};
  if (!inputSchema) throw new Error(`no tool ${tool}`);
  return getValidationError(inputSchema, args);
};
const addObject = (object: object) => ({ objects: [{ shape: 'block', position: [0, 0, 0], ...object }] });
const updateObject = (update: object) => ({ updates: [{ id: 'a', ...update }] });

test('descriptions only refer to tools that exist', () => {
  const names = JSON.stringify(MCP_TOOLS).match(/\b(zanderloop|studio|playground)_\w+/g) ?? [];
  expect(names.filter((name) => !MCP_TOOLS_BY_NAME.has(name))).toEqual([]);
});

test('each tool has a text for the settings page', () => {
  expect(Object.keys(texts.tools).toSorted(), '"tools" in src/renderer/src/i18n/en/mcp.json').toEqual(
    [...MCP_TOOLS_BY_NAME.keys()].toSorted(),
  );
});

test.each<[tool: string, args: unknown]>([
  ['playground_test', {}],
  ['playground_select', { ids: [] }],
  ['studio_bind_action', { actionId: 'x', trigger: { type: 'likes' } }],
  [
    'playground_add_objects',
    addObject({ id: 'x'.repeat(40), behaviors: { collectible: true, hidden: false } }),
  ],
  ['playground_add_objects', addObject({ behaviors: { collectible: { points: 10 } } })],
  ['playground_update_objects', updateObject({ look: null, behaviors: { hazard: null, collectible: null } })],
  [
    'playground_set_rules',
    // oxlint-disable-next-line unicorn/no-thenable -- a list in the file of a game, never a method
    { add: [{ when: { type: 'meter' }, do: { type: 'win' }, then: null, pick: null }] },
  ],
  [
    'playground_set_settings',
    { player: { lanes: 0, model: null }, meters: 'abcde'.split('').map((id) => ({ id })) },
  ],
])('%s accepts %j', (tool, args) => {
  expect(getToolError(tool, args)).toBeNull();
});

test.each<[tool: string, args: unknown, error: string]>([
  ['playground_test', { now: true }, `The arguments can't have a field "now".`],
  ['playground_test', null, 'The arguments must be an object.'],
  ['playground_delete_objects', { ids: [] }, 'ids must have 1 to 400 entries.'],
  ['studio_bind_action', { actionId: '', trigger: { type: 'off' } }, 'actionId must not be empty.'],
  [
    'studio_bind_action',
    { actionId: 'x', trigger: { type: 'likes', count: 0 } },
    'trigger.count must be from 1 to 1000000.',
  ],
  ['studio_bind_action', { actionId: 'x' }, 'trigger is missing.'],
  ['playground_add_objects', addObject({ id: '#loot' }), 'objects[0].id must match ^[A-Za-z0-9_-]{1,40}$.'],
  ['playground_add_objects', addObject({ position: [0, 0] }), 'objects[0].position must have 3 entries.'],
  ['playground_add_objects', addObject({ size: [1, 0, 1] }), 'objects[0].size[1] must be from 0.1 to 400.'],
  ['playground_add_objects', addObject({ model: 'kite.a.b' }), 'objects[0].model must match'],
  [
    'playground_add_objects',
    addObject({ behaviors: { spin: null } }),
    'objects[0].behaviors.spin must be an object.',
  ],
  [
    'playground_add_objects',
    addObject({ behaviors: { collectible: { points: 100_001 } } }),
    'collectible.points must be from',
  ],
  [
    'playground_add_objects',
    addObject(JSON.parse('{"__proto__": {}}') as object),
    `can't have a field "__proto__"`,
  ],
  ['playground_set_settings', { player: { lanes: 1 } }, 'player.lanes must be one of 0, 2, 3, 4, 5.'],
  [
    'playground_set_settings',
    { meters: 'abcdefghi'.split('').map((id) => ({ id })) },
    'meters must have 0 to 8 entries.',
  ],
  ['playground_undo', { steps: 1.5 }, 'steps must be a whole number.'],
])('%s rejects %j', (tool, args, error) => {
  expect(getToolError(tool, args)).toContain(error);
});
