import { readFileSync, rmSync, writeFileSync } from 'node:fs';

export interface DoorNote {
  /** Says where the door is now, and which key opens it. */
  leave(url: string, key: string): void;
  /** Nobody is to find a way in any more. */
  takeAway(): void;
  /** This launcher ends: the one that was open before is found again. */
  handBack(): void;
}

/**
 * Shows the relay in Claude Desktop the way in. Only this user of the computer can read what lies in their folder. Two
 * launchers may be open: the last one to open its door is found.
 */
export function createDoorNote(file: string): DoorNote {
  let own: string | null = null;
  /** Of another launcher. */
  let former: string | null = null;

  const read = () => {
    try {
      return readFileSync(file, 'utf8');
    } catch {
      return null;
    }
  };
  const write = (text: string | null) => {
    try {
      if (text === null) rmSync(file, { force: true });
      else writeFileSync(file, text, { mode: 0o600 });
    } catch {
      // Locked, or the disk is full: the door itself works all the same, and an old key opens nothing.
    }
  };
  const replace = (text: string | null) => {
    if (own !== null && read() === own) write(text);
    own = null;
    former = null;
  };
  return {
    leave(url, key) {
      const found = read();
      if (found !== own) former = found;
      own = JSON.stringify({ url, key });
      write(own);
    },
    takeAway: () => replace(null),
    handBack: () => replace(former),
  };
}
