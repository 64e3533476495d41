import type { GameWindowParts } from './gameWindow.ts';

/** What the role's start read from its environment and command line. */
export interface GameChildInput extends GameWindowParts {
  gameId: string;
  /** With a placeholder where the access token belongs. */
  url: string;
  title: string;
  userDataDir: string;
  resourcesDir: string;
  isPackaged: boolean;
}

/** The body of a game's own process, once the shell is ready. */
export async function runGameChild(_input: GameChildInput): Promise<void> {
  throw new Error('Games are still being built.');
}
