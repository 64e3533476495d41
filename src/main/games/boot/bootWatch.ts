import type { Launcher } from '../../launcher.ts';
import type { LaunchBlocked } from '../../../shared/records/games.ts';
import type { Clock } from '../../clock.ts';
import type { GameChild } from '../runningGame.ts';
import { type BootFailure, classifyBootFailure } from './bootFailure.ts';
import { type BootFailureDecision, type BootHost, createBootFailurePolicy } from './bootFailurePolicy.ts';
import { createGameDiag, type WatchedLaunch } from './gameDiag.ts';
import { sanitizeDiagText } from './diagText.ts';
import { reportGameBootFailure } from './reportGameBootFailure.ts';

type Tell = (blocked: Omit<LaunchBlocked, 'gameId'>) => void;

/** Sees to games that fail to boot: a second try in the launcher's own process, then a word to the streamer. */
export interface BootWatch {
  /** Follows this launch until the next one. `child`: the game's own process, if it has one. */
  follow(gameId: string, child: Pick<GameChild, 'close'> | null, tell: Tell): FollowedLaunch;
  /** A game that could not even be begun. */
  refuse(gameId: string, cause: NonNullable<LaunchBlocked['cause']>, words: string, tell: Tell): void;
}

export interface FollowedLaunch {
  /** The launcher's own process shows the game from now on. */
  movedInProcess(): void;
}

export function createBootWatch(
  { game, session, log, services }: Pick<Launcher, 'game' | 'session' | 'log' | 'services'>,
  { launcherVersion, webgl }: { launcherVersion: string; webgl(): string },
  clock: Clock,
): { boot: BootWatch; recordGameDiag: ReturnType<typeof createGameDiag> } {
  let current: WatchedLaunch | null = null;
  const report = (failure: BootFailure, host: BootHost, outcome: BootFailureDecision['do'], status: string) =>
    reportGameBootFailure(failure, host, outcome, status, {
      log: log.log,
      site: services,
      token: session.token,
      launcherVersion,
    });

  return {
    recordGameDiag: createGameDiag(
      { running: game, launch: () => current, webgl, write: (line) => process.stderr.write(`${line}\n`) },
      clock,
    ),
    boot: {
      follow(gameId, child, tell) {
        const policy = createBootFailurePolicy(gameId, child ? 'child' : 'inproc', clock);
        let isMoving = false;
        current = {
          onBootFailure(failure, status) {
            // The last words of a process that is closing count no more.
            if (isMoving) return;
            const { host } = policy;
            const decision = policy.onFailure(failure);
            if (decision.do === 'ignore') return;
            report(failure, host, decision.do, status);
            if (decision.do === 'retry-inproc') {
              isMoving = true;
              child?.close('hand-over');
            } else {
              tell({ reason: 'boot-failed', detail: failure.detail, cls: failure.cls, running: true });
            }
          },
        };
        return {
          movedInProcess() {
            isMoving = false;
            policy.movedInProcess();
          },
        };
      },
      refuse(gameId, cause, words, tell) {
        const detail = sanitizeDiagText(words);
        const cls = cause === 'package-damaged' ? 'assets' : classifyBootFailure(detail);
        report({ gameId, detail, cls, source: 'boot' }, 'inproc', 'report', webgl().slice(0, 40));
        tell({ reason: 'boot-failed', detail, cls, cause });
      },
    },
  };
}
