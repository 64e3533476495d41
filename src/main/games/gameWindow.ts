import type { WebContents } from 'electron';

/** What a window that shows a game needs from the role that opens it. */
export interface GameWindowParts {
  /** The page bridge's script file. */
  bridgeFile: string;
  iconFile: string;
  /** Called for the few games that listen to the streamer's microphone. */
  allowMicrophone(page: WebContents): void;
}
