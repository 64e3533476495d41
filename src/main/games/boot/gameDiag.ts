import { fieldsOf } from '../../../shared/fields.ts';
import type { Clock } from '../../clock.ts';
import type { Sender } from '../../hub/handlers.ts';
import type { RunningGame } from '../runningGame.ts';
import { type BootFailure, readBootFailure } from './bootFailure.ts';
import { sanitizeDiagText } from './diagText.ts';

/** The launch whose game runs now. */
export interface WatchedLaunch {
  /** `webgl`: how the process that shows the game draws. */
  onBootFailure(failure: BootFailure, webgl: string): void;
}

export interface GameDiagPlaces {
  running: RunningGame;
  /** Null before the first launch. */
  launch(): WatchedLaunch | null;
  /** How this process draws. */
  webgl(): string;
  write(line: string): void;
}

const MOST_LINES = 20;
const LINE_EVERY_MS = 1_000;

/** So many lines at once, then one a second. */
function createBucket(clock: Pick<Clock, 'now'>): () => boolean {
  let tokens = MOST_LINES;
  let filledAt = clock.now();
  return () => {
    const now = clock.now();
    tokens = Math.min(MOST_LINES, tokens + Math.max(0, now - filledAt) / LINE_EVERY_MS);
    filledAt = now;
    if (tokens < 1) return false;
    tokens -= 1;
    return true;
  };
}

/** A word of a page that has to fit into one line. */
const word = (raw: unknown) => String(raw).slice(0, 40).replace(/\s+/g, ' ');

/** Answers `game:diag`: what pages report of their own trouble. Only the running game's can be a boot failure. */
export function createGameDiag(
  { running, launch, webgl, write }: GameDiagPlaces,
  clock: Pick<Clock, 'now'>,
): (sender: Sender, payload: unknown) => void {
  const mayWrite = createBucket(clock);

  return function recordGameDiag(sender, payload) {
    const told = fieldsOf(payload);
    if (mayWrite()) {
      const detail = sanitizeDiagText(told.detail ?? told.message);
      write(
        `[game-diag] ${word(told.gameId || running.id || 'game')} ${word(told.kind || 'diag')}: ${detail}`,
      );
    }
    const current = launch();
    const failure =
      current && running.value?.isSender(sender) === true ? readBootFailure(payload, running.id) : null;
    if (!current || !failure) return;
    const status = typeof told.webgl === 'string' ? told.webgl : webgl();
    current.onBootFailure(failure, status.slice(0, 40));
  };
}
