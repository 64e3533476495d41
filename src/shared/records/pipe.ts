export interface PipeMessage {
  /** Channel name: a message channel name (tiktok:gift, game:diag) or a control channel wrapped in double underscores (__hello__) */
  channel: string;
  /** A missing list counts as empty */
  args: unknown[];
}

export interface PipeControl {
  cmd: 'quit' | 'focus' | 'puddleUrl' | 'tuck' | 'reposition';
  /** With puddleUrl; only addresses beginning with "file:" or "http://localhost" followed by ":" or "/" are loaded */
  url?: string;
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
