import { spawn } from 'node:child_process';
import { createInterface } from 'node:readline';
import type { SendChannel } from '../../../shared/channels.ts';
import type { Clock } from '../../clock.ts';
import type { MessageSender } from '../../ipc/handlers.ts';
import type { ChildPipe } from '../../pipe/childPipe.ts';
import { createChildProcessChannelCheck } from '../../pipe/channelsFromChildProcess.ts';
import { replaceQueryWithTokenPlaceholder } from '../launch/gameUrl.ts';
import { GAME_CLOSE_TIMEOUT_MS } from './gamePage.ts';
import type { GameHandle, HandOverToLauncher, GameProcessHandle } from '../runningGame.ts';

/** A process that ends earlier than this has failed to start its game, in ms. */
const MIN_RUN_MS = 2_000;
const MAX_LOGGED_LINES = 40;

const isForwardedChannel = createChildProcessChannelCheck('game-child');

export interface GameProcessOptions {
  executable: string;
  gameId: string;
  title: string;
  /**
   * The URL for the game's window, with the current settings, and with a placeholder instead of the access
   * token.
   */
  getUrl(): string;
  token: string;
  environment: NodeJS.ProcessEnv;
}

/** The process ended so soon that the game can't have started. */
type ProcessEndedTooEarly = 'early';

export interface GameProcessExit {
  /** Why the game must continue in the launcher's process. Null if the game is over. */
  reasonToReopenInLauncher: ProcessEndedTooEarly | HandOverToLauncher | null;
  /**
   * Who has closed the game for good. Null if the game continues in the launcher's process, if it crashed, or
   * if another program ended it.
   */
  closedBy: 'streamer' | 'launcher' | null;
  /** The exit code, or the signal that ended the process, such as "SIGKILL". */
  code: number | NodeJS.Signals | null;
}

export interface GameProcessDeps {
  clock: Clock;
  spawn: typeof spawn;
  onMessage(sender: MessageSender, channel: SendChannel, args: unknown[]): void;
  log(line: string): void;
  onEnded(handle: GameHandle, exit: GameProcessExit): void;
}

/** Starts a game in its own process. Throws if that isn't possible. */
export function spawnGameProcess(
  { executable, gameId, title, getUrl, token, environment }: GameProcessOptions,
  pipe: ChildPipe,
  deps: GameProcessDeps,
): GameProcessHandle {
  const inheritedEnvironment = { ...environment };
  // Remove the variables with which the program wouldn't run as a game.
  delete inheritedEnvironment.ELECTRON_RUN_AS_NODE;
  delete inheritedEnvironment.ZANDERLOOP_OVERLAY_MODE;
  const child = deps.spawn(executable, ['--game-mode', `--game-id=${gameId}`], {
    env: {
      ...inheritedEnvironment,
      ZANDERLOOP_GAME_MODE: '1',
      ZANDERLOOP_GAME_MODE_ID: gameId,
      ZANDERLOOP_GAME_URL: replaceQueryWithTokenPlaceholder(getUrl()),
      ZANDERLOOP_GAME_TITLE: title,
      ZANDERLOOP_IPC_PIPE: pipe.pipeName,
      ZANDERLOOP_IPC_TOKEN: pipe.token,
    },
    stdio: ['ignore', 'pipe', 'pipe'],
  });
  pipe.send('__session__', { token });

  const sender: MessageSender = { page: null, gameId, isGone: () => true, reply() {} };
  pipe.onMessage((channel, args) => {
    if (channel === '__address__') pipe.send('__address__', { url: getUrl() });
    else if (isForwardedChannel(channel)) deps.onMessage(sender, channel, args);
  });

  let isLoading = true;
  createInterface(child.stdout).on('line', (line) => {
    if (line === 'READY') isLoading = false;
    // "CLOSED" means that the game's window has closed. Unless the launcher is closing it (`closing`), the
    // streamer has closed it, and the game must not be opened again.
    if (line === 'CLOSED' && state !== 'closing') closedBy ??= 'streamer';
  });
  let loggedLines = 0;
  createInterface(child.stderr).on('line', (line) => {
    const text = line.trim();
    if (text.startsWith('[game-child]') && loggedLines++ < MAX_LOGGED_LINES) deps.log(text.slice(0, 300));
  });

  let closedBy: GameProcessExit['closedBy'] = null;
  let hasCrashed = false;
  let state: 'starting' | 'running' | 'closing' | 'ended' = 'starting';
  const cancelStartTimer = deps.clock.after(MIN_RUN_MS, () => {
    if (state === 'starting') state = 'running';
  });
  let cancelKillTimer = () => {};
  let resolveEnded = () => {};
  const whenEnded = new Promise<void>((resolve) => (resolveEnded = resolve));
  const handleExit = (code: GameProcessExit['code']) => {
    if (state === 'ended') return;
    const reasonToReopenInLauncher = closedBy
      ? null
      : { starting: 'early', running: null, closing: 'hand-over' }[state];
    state = 'ended';
    hasCrashed = reasonToReopenInLauncher === null && closedBy === null && code !== 0;
    cancelStartTimer();
    cancelKillTimer();
    pipe.close();
    deps.onEnded(handle, { reasonToReopenInLauncher, closedBy, code } as GameProcessExit);
    resolveEnded();
  };
  child.on('exit', (code, signal) => handleExit(code ?? signal));
  child.on('error', () => {
    // If the process couldn't be started, there is no "exit" event.
    if (child.pid === undefined) handleExit(null);
  });

  const handle: GameProcessHandle = {
    whenEnded,
    gameId,
    send(channel, ...args) {
      if (state !== 'ended') pipe.send(channel, ...args);
    },
    get isClosedForGood() {
      return closedBy !== null;
    },
    get isLoading() {
      return isLoading;
    },
    get hasCrashed() {
      return hasCrashed;
    },
    close(reason) {
      if (reason !== 'hand-over') closedBy ??= 'launcher';
      if (state === 'ended' || state === 'closing') return;
      state = 'closing';
      pipe.send('__control__', { cmd: 'quit' });
      cancelKillTimer = deps.clock.after(GAME_CLOSE_TIMEOUT_MS, () => child.kill('SIGKILL'));
    },
    isSender: (otherSender) => otherSender === sender,
    focus: () => pipe.send('__control__', { cmd: 'focus' }),
    showOverlay: (url) => pipe.send('__ingame__', { url }),
    showCohost: (placement) => pipe.send('__puddle__', placement),
  };
  return handle;
}
