import type { HostPlacement } from './cohost.ts';

/** A message between the launcher and one of its child processes, for instance the game's. */
export interface PipeMessage {
  /** A channel of `channels.ts`, or one of `ChildProcessCommandArgs`. */
  channel: string;
  args: unknown[];
}

/**
 * Messages that the launcher sends to a child process itself, not to one of its pages. Each entry lists the
 * channel's arguments.
 */
export interface ChildProcessCommandArgs {
  /**
   * A command for the process or its window. "tuck" moves the window off the screen, where streaming software
   * can still record it. "reposition" brings the window back.
   */
  __control__: [command: { cmd: 'quit' | 'focus' | MoveWindowOffScreen | 'reposition' }];
  /**
   * The URL that the game's window must load. The game's process requests it on the same channel. The URL
   * contains a placeholder for the access token.
   */
  __address__: [gamePage: { url: string }];
  /**
   * The account's access token, or "". This is the first message to a game. It is sent again when the token
   * is renewed.
   */
  __session__: [account: { token: string }];
  /** The URL of the page that is drawn over the game. Null removes the page. */
  __ingame__: [inGameOverlay: { url: string | null }];
  /** Where the co-host is shown in the game's window. Null removes the co-host. */
  __puddle__: [cohostPlacement: HostPlacement | null];
  /** The response to a request of the child process. */
  __invoke_result__: [response: ChildProcessInvokeResponse];
}

type MoveWindowOffScreen = 'tuck';

/** The response to the request with this `id`. */
export interface ChildProcessInvokeResponse {
  id: number;
  ok: boolean;
  result?: unknown;
  error?: string;
}
