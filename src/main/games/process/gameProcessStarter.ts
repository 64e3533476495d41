import { spawn } from 'node:child_process';
import { app } from 'electron';
import type { Clock } from '../../clock.ts';
import type { Launcher } from '../../launcher.ts';
import { type ChildPipe, openChildPipe } from '../../pipe/childPipe.ts';
import type { PreparedGame } from '../launch/gameStarter.ts';
import type { GameProcessHandle } from '../runningGame.ts';
import { spawnGameProcess } from './spawnGameProcess.ts';

/**
 * Returns a function that starts a game in its own process. All of these processes stay connected to the
 * launcher until they end.
 */
export function createGameProcessStarter({ game, session, log, receive }: Launcher, clock: Clock) {
  const pipes = new Set<ChildPipe>();
  session.subscribe((account) => {
    if (!account) return;
    for (const pipe of pipes) pipe.send('__session__', { token: account.token });
  });
  // The game sends its settings to the launcher while it closes. So before quitting, close the game and wait
  // for it.
  app.once('will-quit', (event) => {
    const currentGame = game.value;
    if (!currentGame) return;
    event.preventDefault();
    currentGame.close();
    void currentGame.whenEnded.then(() => app.quit());
  });
  // If the launcher quits before its games have ended, close their pipes. The games then quit, too.
  app.once('quit', () => {
    for (const pipe of pipes) pipe.close();
  });

  /**
   * Starts the game. Returns null if no process can be started. `reopenInLauncher` is called when the
   * game's process has ended and the game must continue in the launcher's process.
   */
  return function startGameProcess(
    executable: string,
    preparedGame: PreparedGame,
    reopenInLauncher: () => void,
  ): GameProcessHandle | null {
    const logLine = (line: string) => log.log('game-child', { gameId: preparedGame.gameId, line });
    const pipe = openChildPipe('game');
    try {
      const gameProcess = spawnGameProcess({ ...preparedGame, executable, environment: process.env }, pipe, {
        clock,
        spawn,
        onMessage: receive,
        log: logLine,
        onEnded(endedGame, { reasonToReopenInLauncher, closedBy, code }) {
          pipes.delete(pipe);
          if (reasonToReopenInLauncher === null) {
            const cause = closedBy ? `closed by the ${closedBy}` : 'crashed, or ended by another program';
            logLine(`exited code=${code}: ${cause}`);
            return game.clear(endedGame);
          }
          logLine(
            reasonToReopenInLauncher === 'early'
              ? `exited code=${code} in under 2s: in-process fallback`
              : 'handing the game to the launcher process (it could not finish loading)',
          );
          reopenInLauncher();
        },
      });
      pipes.add(pipe);
      return gameProcess;
    } catch {
      pipe.close();
      return null;
    }
  };
}
