import { randomBytes } from 'node:crypto';
import { mkdtempSync, rmSync } from 'node:fs';
import { join } from 'node:path';

export type PipeRole = 'game' | 'puddle' | 'overlay';

let socketFolder: string | null = null;

/** Only this user can enter it. It lies in /tmp because a socket's path may have about 100 characters. */
function openSocketFolder(): string {
  const folder = mkdtempSync('/tmp/zanderloop-pipes-');
  process.once('exit', () => rmSync(folder, { recursive: true, force: true }));
  return folder;
}

/** A fresh name that nobody can guess. Named pipes exist on Windows only; elsewhere it is a socket. */
export function newPipeName(role: PipeRole): string {
  const name = `zanderloop-${role}-${randomBytes(16).toString('hex')}`;
  if (process.platform === 'win32') return `\\\\.\\pipe\\${name}`;
  socketFolder ??= openSocketFolder();
  return join(socketFolder, name);
}
