import type { EventChannel, Events } from '../../shared/channels.ts';
import type { RunningStatus } from '../../shared/records/games.ts';
import type { Sender } from '../hub/handlers.ts';

/** The launcher's hold on a game, wherever its window lives. */
export interface GameHandle {
  isAlive(): boolean;
  send<C extends EventChannel>(channel: C, ...args: Events[C]): void;
  close(): void;
  /** Resolves when nothing of the game is left. */
  readonly ended: Promise<void>;
  isSender(sender: Sender): boolean;
  focus(): void;
}

export interface RunningGame {
  /** The running game's id, if its process or window is still there. */
  id(): string | null;
  handle(): GameHandle | null;
  set(gameId: string, handle: GameHandle): void;
  /** Nothing happens when another game has taken this one's place. */
  clear(handle: GameHandle): void;
  status(): RunningStatus;
  announce(): void;
}

/** At most one game runs at a time. `tell` hears of every change, and whoever else follows the game belongs there. */
export function createRunningGame(tell: (status: RunningStatus) => void): RunningGame {
  let current: { gameId: string; handle: GameHandle } | null = null;
  const alive = () => (current?.handle.isAlive() ? current : null);
  const status = () => ({ game: alive() !== null, gameId: current?.gameId ?? null });
  const announce = () => tell(status());
  return {
    id: () => alive()?.gameId ?? null,
    handle: () => alive()?.handle ?? null,
    set(gameId, handle) {
      current = { gameId, handle };
      announce();
    },
    clear(handle) {
      if (current?.handle !== handle) return;
      current = null;
      announce();
    },
    status,
    announce,
  };
}
