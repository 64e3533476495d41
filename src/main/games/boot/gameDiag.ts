import { fieldsOf } from '../../../shared/fields.ts';
import { createBucket } from '../../bucket.ts';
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

/** So many lines at once, then one a second. */
const MOST_LINES = 20;
const LINE_EVERY_MS = 1_000;

/** A word of a page that has to fit into one line. */
const word = (raw: unknown) => String(raw).slice(0, 40).replace(/\s+/g, ' ');

/** Answers `game:diag`: what pages report of their own trouble. Only the running game's can be a boot failure. */
export function createGameDiag(
  { running, launch, webgl, write }: GameDiagPlaces,
  clock: Pick<Clock, 'now'>,
): (sender: Sender, payload: unknown) => void {
  const mayWrite = createBucket(clock, MOST_LINES, LINE_EVERY_MS);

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
