import { mkdtempSync } from 'node:fs';
import { rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import { app } from '../application/app.ts';
import { processState } from '../processState.ts';
import { safeStorage } from './safeStorage.ts';

test('only the user who has encrypted a text can decrypt it, and only once the app is ready', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'zl-safe-storage-'));
  const userData = app.getPath('userData');
  onTestFinished(async () => {
    processState.phase = 'none';
    app.setPath('userData', userData);
    await rm(folder, { recursive: true });
  });
  const signIn = (user: string) => app.setPath('userData', join(folder, user));
  signIn('mia');
  expect(safeStorage.isEncryptionAvailable()).toBe(false);
  expect(() => safeStorage.encryptString('secret')).toThrow('not available');

  processState.phase = 'ready';
  const encrypted = safeStorage.encryptString('secret ✓');
  expect(encrypted.includes('secret')).toBe(false);
  signIn('tom');
  expect(() => safeStorage.decryptString(encrypted)).toThrow();
  signIn('mia');
  expect(safeStorage.decryptString(encrypted)).toBe('secret ✓');
});
