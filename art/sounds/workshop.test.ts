/*
 * Compares three things that must agree: the pack's list, the recipes and the recorded files. The
 * paths start at the project's root, so the test must run from there.
 */
import { existsSync } from 'node:fs';
import { expect, test } from 'vitest';
import { soundPack } from '../../src/overlays/sounds/soundPack.ts';
import { soundJobs } from './workshop.ts';

test('every sound has a recipe and a file, and streamers can choose each sound of the pack', () => {
  const packIds = soundPack.map(({ id }) => `pack/${id}`);
  const recipeIds = soundJobs.map(({ id }) => id);
  // Each entry names what to add or run. All gaps are collected first, so one failure shows the
  // complete list.
  const missingParts = [
    ...packIds.filter((id) => !recipeIds.includes(id)).map((id) => `a recipe for ${id} in art/sounds`),
    ...recipeIds
      .filter((id) => id.startsWith('pack/') && !packIds.includes(id))
      .map((id) => `a line for ${id} in src/overlays/sounds/soundPack.ts`),
    ...soundJobs
      .filter(({ file }) => !existsSync(`src/overlays/${file}`))
      .map(({ id, file }) => `src/overlays/${file}: run "npm run sounds -- ${id}"`),
  ];
  expect(missingParts, 'Missing').toEqual([]);
});
