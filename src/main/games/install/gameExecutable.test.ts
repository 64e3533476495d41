import { mkdtempSync, readdirSync, readFileSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { ensureGameExecutable } from './gameExecutable.ts';

let folder = '';
beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'zl-executable-'));
  writeFileSync(join(folder, 'Zanderloop.exe'), 'launcher 1');
});
afterEach(() => rmSync(folder, { recursive: true, force: true }));

const ensure = (gameId: string) => ensureGameExecutable(gameId, join(folder, 'Zanderloop.exe'));

test('a game gets its own copy of the program, which is only replaced when the launcher has changed', async () => {
  const copy = join(folder, 'Snip.exe');
  expect(await ensure('wire-snip')).toBe(copy);
  const { ino } = statSync(copy);
  await ensure('wire-snip');
  expect(statSync(copy).ino).toBe(ino);
  writeFileSync(join(folder, 'Zanderloop.exe'), 'launcher 1.1');
  await Promise.all([ensure('wire-snip'), ensure('puddle-window'), ensure('demo-protocol')]);
  expect(readFileSync(copy, 'utf8')).toBe('launcher 1.1');
  expect(readdirSync(folder).toSorted()).toEqual([
    'Puddle.exe',
    'Snip.exe',
    'Zanderloop.exe',
    'demo-protocol.exe',
  ]);
});

test('null is returned if no copy can be created', async () => {
  expect(await ensureGameExecutable('wire-snip', join(folder, 'missing', 'Zanderloop.exe'))).toBeNull();
});
