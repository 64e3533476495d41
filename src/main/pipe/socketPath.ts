import { randomBytes } from 'node:crypto';
import { mkdtempSync, rmSync } from 'node:fs';
import { dirname, join } from 'node:path';

export type PipeRole = 'game' | 'puddle' | 'overlay';

/**
 * A fresh name that nobody can guess. Named pipes exist on Windows only: elsewhere it is a socket in a folder
 * that only this user can enter. The folder lies in /tmp because a socket's path may have about 100 characters.
 */
export function newPipeName(role: PipeRole): string {
  const name = `zanderloop-${role}-${randomBytes(16).toString('hex')}`;
  if (process.platform === 'win32') return `\\\\.\\pipe\\${name}`;
  return join(mkdtempSync('/tmp/zanderloop-'), name);
}

export function removePipeName(pipeName: string): void {
  if (process.platform !== 'win32') rmSync(dirname(pipeName), { recursive: true, force: true });
}
