import type { LaunchBlocked } from '../../../../shared/records/games.ts';
import type { StoreGame } from '../../data/games/storeGame.ts';
import { launchBlockedText, McpUserError } from './mcpErrors.ts';

/** The state of a game and the launcher, as far as a launch depends on it. */
export interface McpGameSnapshot {
  /** Null if the store doesn't have this game. */
  game: Pick<StoreGame, 'title' | 'status' | 'statusMessage'> | null;
  installed: boolean;
  /** Only set while the game is being downloaded. */
  downloadPercent?: number;
  /** The error of the last download. Null again once a new download starts. */
  downloadError: string | null;
  updateVersion: string | null;
  runningGameId: string | null;
  launchingGameId: string | null;
  /**
   * The reason of the latest failed launch. Each failed launch creates a new object, even for the same
   * reason. So a different object means that a launch has failed again.
   */
  blocked: LaunchBlocked | null;
}

/** How `launchForAssistant` reads and controls the launcher. Tests pass a simulated one. */
export interface McpLaunchDriver {
  startDownload(gameId: string): void;
  launch(gameId: string): void;
  /** Returns the current state of the game and the launcher. */
  snapshot(gameId: string): McpGameSnapshot;
  wait(ms: number): Promise<void>;
  now(): number;
}

export interface McpLaunchResult {
  started: true;
  running: boolean;
  alreadyRunning?: true;
  /** The game had to be downloaded first. */
  downloaded?: boolean;
}

const POLL_INTERVAL_MS = 250;
const DEFAULT_WAIT_MS = 40_000;
const MAX_WAIT_MS = 115_000;

function parseWaitMs(raw: unknown): number {
  const ms = Math.trunc(Number(raw ?? NaN));
  return Number.isFinite(ms) && ms >= 0 ? Math.min(ms, MAX_WAIT_MS) : DEFAULT_WAIT_MS;
}

/**
 * Launches a game for an AI assistant, like a click on "Play". Downloads or updates the game first if
 * necessary. Throws an `McpUserError` if the launch fails.
 */
export async function launchForAssistant(
  gameId: string,
  waitMs: unknown,
  gameLauncher: McpLaunchDriver,
): Promise<McpLaunchResult> {
  const deadline = gameLauncher.now() + parseWaitMs(waitMs);
  const isTimedOut = () => gameLauncher.now() >= deadline;
  const getSnapshot = () => gameLauncher.snapshot(gameId);
  const isRunning = ({ runningGameId }: McpGameSnapshot) => runningGameId === gameId;

  const initialSnapshot = getSnapshot();
  if (!initialSnapshot.game) {
    throw new McpUserError(
      `There is no game "${gameId}" in this account's Zanderloop store. ` +
        'Use zanderloop_list_games to see the games that can be launched.',
    );
  }
  const { status, statusMessage } = initialSnapshot.game;
  const title = initialSnapshot.game.title || gameId;
  if (status !== 'active') {
    const reasonText = statusMessage ? `: ${statusMessage}` : '';
    throw new McpUserError(`${title} is down for maintenance right now${reasonText}. Try again later.`);
  }
  if (isRunning(initialSnapshot)) return { started: true, running: true, alreadyRunning: true };

  const isMissing = ({ installed, updateVersion }: McpGameSnapshot) => !installed || updateVersion !== null;
  const downloaded = isMissing(initialSnapshot) || initialSnapshot.downloadPercent !== undefined;
  if (downloaded) await download();
  const createResult = (running: boolean): McpLaunchResult => ({ started: true, running, downloaded });
  if (isRunning(getSnapshot())) return createResult(true);
  return launch();

  async function download() {
    let snapshot = initialSnapshot;
    let hasStarted = snapshot.downloadPercent !== undefined;
    if (!hasStarted) gameLauncher.startDownload(gameId);
    for (;;) {
      if (isTimedOut()) {
        const percent =
          snapshot.downloadPercent === undefined ? '' : ` (${Math.round(snapshot.downloadPercent)}%)`;
        throw new McpUserError(
          `${title} is still downloading${percent}. It keeps downloading in the background — ask again in a moment ` +
            'and it will start.',
        );
      }
      await gameLauncher.wait(POLL_INTERVAL_MS);
      snapshot = getSnapshot();
      if (snapshot.downloadError)
        throw new McpUserError(`${title} failed to download: ${snapshot.downloadError}`);
      if (snapshot.downloadPercent !== undefined) hasStarted = true;
      else if (hasStarted || !isMissing(snapshot)) break;
    }
    if (snapshot.installed) return;
    throw new McpUserError(
      `${title} didn't finish downloading. The Downloads page in Zanderloop shows what went wrong.`,
    );
  }

  async function launch(): Promise<McpLaunchResult> {
    const initialLaunchSnapshot = getSnapshot();
    const isLaunching = ({ launchingGameId }: McpGameSnapshot) => launchingGameId === gameId;
    let wasLaunching = isLaunching(initialLaunchSnapshot);
    if (!wasLaunching) {
      gameLauncher.launch(gameId);
      wasLaunching = isLaunching(getSnapshot());
    }
    while (!isTimedOut()) {
      await gameLauncher.wait(POLL_INTERVAL_MS);
      const snapshot = getSnapshot();
      if (isRunning(snapshot)) return createResult(true);
      const { blocked } = snapshot;
      if (
        blocked &&
        blocked !== initialLaunchSnapshot.blocked &&
        (!blocked.gameId || blocked.gameId === gameId)
      ) {
        throw new McpUserError(launchBlockedText(blocked, title));
      }
      if (isLaunching(snapshot)) wasLaunching = true;
      else if (wasLaunching) {
        throw new McpUserError(
          `${title} closed right after it started. Try again; if it keeps happening, launch it from the Zanderloop ` +
            'store to see the error.',
        );
      }
    }
    return createResult(false);
  }
}
