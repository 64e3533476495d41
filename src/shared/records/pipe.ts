export interface PipeMessage {
  /** A message channel, or a control channel between double underscores */
  channel: string;
  args: unknown[];
}

export interface PipeControl {
  cmd: 'quit' | 'focus' | 'puddleUrl' | 'tuck' | 'reposition';
  /** With "puddleUrl": a file, or a page of this machine */
  url?: string;
}

/** The first word to a game, before its session */
export interface PipeAddress {
  /** What the game's window loads, with a placeholder where the token belongs */
  url: string;
}

export interface PipeSession {
  /** The account's access token, possibly empty */
  token: string;
}

export interface PipeInGame {
  /** The in-game overlay page; null removes it */
  url: string | null;
}

export interface PipeInvoke {
  id: number;
  method: string;
  args: unknown[];
}

export interface PipeInvokeResult {
  id: number;
  ok: boolean;
  result?: unknown;
  error?: string;
}
