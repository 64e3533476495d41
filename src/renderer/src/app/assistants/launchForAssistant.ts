import type { LaunchBlocked } from '../../../../shared/records/games.ts';
import type { StoreGame } from '../../data/games/storeGame.ts';
import { launchBlockedText, McpUserError } from './mcpErrors.ts';

/** One game as a launch sees it. */
export interface McpGameSnapshot {
  /** Null when the store doesn't have it. */
  game: Pick<StoreGame, 'title' | 'status' | 'statusMessage'> | null;
  installed: boolean;
  /** Only while it downloads. */
  downloadPercent?: number;
  /** What its last download failed with, until the next begins. */
  downloadError: string | null;
  updateVersion: string | null;
  runningGameId: string | null;
  launchingGameId: string | null;
  /** The last refusal; each is an object of its own. */
  blocked: LaunchBlocked | null;
}

/** How a launch reaches the launcher. */
export interface McpLaunchDriver {
  snapshot(gameId: string): McpGameSnapshot;
  startDownload(gameId: string): void;
  launch(gameId: string): void;
  wait(ms: number): Promise<void>;
  now(): number;
}

export interface McpLaunchResult {
  started: true;
  running: boolean;
  alreadyRunning?: true;
  /** Whether a download had to be waited for. */
  downloaded?: boolean;
}

const STEP_MS = 250;
const USUAL_WAIT_MS = 40_000;
const LONGEST_WAIT_MS = 115_000;

function patienceOf(raw: unknown): number {
  const ms = Math.trunc(Number(raw ?? NaN));
  return Number.isFinite(ms) && ms >= 0 ? Math.min(ms, LONGEST_WAIT_MS) : USUAL_WAIT_MS;
}

/** Starts a game as "Play" does, and downloads it first where it must. */
export async function launchForAssistant(
  gameId: string,
  waitMs: unknown,
  driver: McpLaunchDriver,
): Promise<McpLaunchResult> {
  const deadline = driver.now() + patienceOf(waitMs);
  const isOver = () => driver.now() >= deadline;
  const look = () => driver.snapshot(gameId);
  const isRunning = ({ runningGameId }: McpGameSnapshot) => runningGameId === gameId;

  const first = look();
  if (!first.game) {
    throw new McpUserError(
      `There is no game "${gameId}" in this account's Zanderloop store. ` +
        'Use zanderloop_list_games to see the games that can be launched.',
    );
  }
  const { status, statusMessage } = first.game;
  const title = first.game.title || gameId;
  if (status !== 'active') {
    const why = statusMessage ? `: ${statusMessage}` : '';
    throw new McpUserError(`${title} is down for maintenance right now${why}. Try again later.`);
  }
  if (isRunning(first)) return { started: true, running: true, alreadyRunning: true };

  const isMissing = ({ installed, updateVersion }: McpGameSnapshot) => !installed || updateVersion !== null;
  const downloaded = isMissing(first) || first.downloadPercent !== undefined;
  if (downloaded) await download();
  const answer = (running: boolean): McpLaunchResult => ({ started: true, running, downloaded });
  if (isRunning(look())) return answer(true);
  return launch();

  async function download() {
    let now = first;
    let wasSeen = now.downloadPercent !== undefined;
    if (!wasSeen) driver.startDownload(gameId);
    for (;;) {
      if (isOver()) {
        const percent = now.downloadPercent === undefined ? '' : ` (${Math.round(now.downloadPercent)}%)`;
        throw new McpUserError(
          `${title} is still downloading${percent}. It keeps downloading in the background — ask again in a moment ` +
            'and it will start.',
        );
      }
      await driver.wait(STEP_MS);
      now = look();
      if (now.downloadError) throw new McpUserError(`${title} failed to download: ${now.downloadError}`);
      if (now.downloadPercent !== undefined) wasSeen = true;
      else if (wasSeen || !isMissing(now)) break;
    }
    if (now.installed) return;
    throw new McpUserError(
      `${title} didn't finish downloading. The Downloads page in Zanderloop shows what went wrong.`,
    );
  }

  async function launch(): Promise<McpLaunchResult> {
    const before = look();
    const isLaunching = ({ launchingGameId }: McpGameSnapshot) => launchingGameId === gameId;
    let wasLaunching = isLaunching(before);
    if (!wasLaunching) {
      driver.launch(gameId);
      wasLaunching = isLaunching(look());
    }
    while (!isOver()) {
      await driver.wait(STEP_MS);
      const now = look();
      if (isRunning(now)) return answer(true);
      const { blocked } = now;
      if (blocked && blocked !== before.blocked && (!blocked.gameId || blocked.gameId === gameId)) {
        throw new McpUserError(launchBlockedText(blocked, title));
      }
      if (isLaunching(now)) wasLaunching = true;
      else if (wasLaunching) {
        throw new McpUserError(
          `${title} closed right after it started. Try again; if it keeps happening, launch it from the Zanderloop ` +
            'store to see the error.',
        );
      }
    }
    return answer(false);
  }
}
