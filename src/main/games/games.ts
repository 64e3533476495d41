import type { EventChannel, Events, SendChannel } from '../../shared/channels.ts';
import type { Handlers, Sender } from '../hub/handlers.ts';
import type { Launcher } from '../launcher.ts';
import type { GameWindowParts } from './gameWindow.ts';

type GamesChannel =
  | 'games:installed'
  | 'games:is-installed'
  | 'games:version'
  | 'games:download'
  | 'settings:get-install-dir'
  | 'settings:open-install-dir'
  | 'downloads:get-pending'
  | 'downloads:clear-game-update'
  | 'launch-game'
  | 'stop-game'
  | 'get-running-status'
  | 'game:session-token'
  | 'launch-gift-ui'
  | 'stop-gift-ui'
  | 'bindings:get'
  | 'bindings:set'
  | 'bindings:reset'
  | 'gameprefs:set'
  | 'gameprefs:get-for'
  | 'gameprefs:set-for'
  | 'gameactions:get'
  | 'gameactions:set'
  | 'gameactions:reset'
  | 'cloud:get-local'
  | 'cloud:apply';

/** What the games need of the launcher's other concerns. */
export interface GamesHooks extends GameWindowParts {
  /** The launching page's language becomes the launcher's; the answer is the language in force. */
  setLocale(tag: unknown): string;
  /** A page of a game child sent this: it is handled as if it came from a page of the launcher. */
  fromChild(sender: Sender, channel: SendChannel, args: unknown[]): void;
  /** The game has gone, and with it the reason to be connected to the stream. */
  endLiveSession(): void;
}

export interface Games {
  handlers: Pick<Handlers, GamesChannel>;
  /** The one way to reach the running game; nothing happens without one. */
  sendToGame<C extends EventChannel>(channel: C, ...args: Events[C]): void;
  /** The id of the game that runs and is alive. */
  runningGameId(): string | null;
  isRunningGame(sender: Sender): boolean;
  /** Hands a fresh access token to every running game child. */
  shareSessionToken(token: string): void;
  closeRunningGame(): void;
}

export function createGames(_launcher: Launcher, _hooks: GamesHooks): Games {
  throw new Error('Games are still being built.');
}
