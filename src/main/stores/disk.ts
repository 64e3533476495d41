import {
  closeSync,
  fsyncSync,
  openSync,
  readFileSync,
  renameSync,
  rmSync,
  statSync,
  writevSync,
} from 'node:fs';
import { open } from 'node:fs/promises';

/** Which state of a file this is: every other writer leaves another mark. */
export interface FileState {
  mark: string;
  /** In ms. */
  changedAt: number;
}

/** What the settings files need of a disk. A parameter, so that a test can fill it up, lock it or cut its power. */
export interface Disk {
  /** Null where there is no file. */
  look(path: string): FileState | null;
  read(path: string): string;
  /** Resolves once the disk has it for certain, so that a power cut can't take it back. */
  write(path: string, pieces: readonly Buffer[]): Promise<void>;
  /** The same for a process that is about to end. */
  writeNow(path: string, pieces: readonly Buffer[]): void;
  rename(from: string, to: string): void;
  /** Runs while no other process does the same for this file; throws while one does. */
  alone(path: string, run: () => void): void;
  /** Never fails: what can't be removed stays. */
  remove(path: string): void;
  /** Holds up everything: only for a process that is about to end. */
  pause(ms: number): void;
}

/** A disk that is nearly full may take a part and say nothing. */
function checkSize(written: number, pieces: readonly Buffer[]): void {
  if (written !== pieces.reduce((sum, { length }) => sum + length, 0))
    throw Object.assign(new Error('The disk is full.'), { code: 'ENOSPC' });
}

const DEAD_LOCK_MS = 2000;

export const systemDisk: Disk = {
  look(path) {
    const found = statSync(path, { bigint: true, throwIfNoEntry: false });
    if (!found) return null;
    return { mark: `${found.ino}-${found.size}-${found.mtimeNs}`, changedAt: Number(found.mtimeMs) };
  },
  // A folder in a file's place holds no settings, and is set aside like any damaged file.
  read: (path) => (statSync(path).isDirectory() ? '' : readFileSync(path, 'utf8')),
  async write(path, pieces) {
    const file = await open(path, 'w');
    try {
      checkSize((await file.writev(pieces)).bytesWritten, pieces);
      await file.sync();
    } finally {
      await file.close();
    }
  },
  writeNow(path, pieces) {
    const file = openSync(path, 'w');
    try {
      checkSize(writevSync(file, pieces), pieces);
      fsyncSync(file);
    } finally {
      closeSync(file);
    }
  },
  rename: renameSync,
  alone(path, run) {
    const lock = `${path}.lock`;
    const left = statSync(lock, { throwIfNoEntry: false });
    // It is held for less than a millisecond: whoever left it there was killed in that instant.
    if (left && Math.abs(Date.now() - left.mtimeMs) > DEAD_LOCK_MS) systemDisk.remove(lock);
    closeSync(openSync(lock, 'wx'));
    try {
      run();
    } finally {
      systemDisk.remove(lock);
    }
  },
  remove(path) {
    try {
      rmSync(path, { force: true });
    } catch {
      // Still open somewhere.
    }
  },
  pause(ms) {
    Atomics.wait(new Int32Array(new SharedArrayBuffer(4)), 0, 0, ms);
  },
};
