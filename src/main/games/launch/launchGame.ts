import { toGameBindings } from '../../../shared/bindingValue.ts';
import type { LaunchBlocked } from '../../../shared/records/games.ts';
import type { Sender } from '../../hub/handlers.ts';
import type { GameSettings } from '../../stores/gameSettings.ts';
import { gameEntryPage, gameTitle, type GamesFolder } from '../install/gamesFolder.ts';
import { gameUrl } from './gameUrl.ts';
import { readLaunchRequest } from './launchRequest.ts';
import type { GameHandle, RunningGame } from '../runningGame.ts';
import type { UpdateVerdict } from './updateGate.ts';

/** A game that is about to start, whichever process will show it. */
export interface PreparedGame {
  gameId: string;
  title: string;
  token: string;
  packageFile: string | null;
  /** With a placeholder where the token belongs. */
  url: string;
}

export interface LaunchSteps {
  folder: Pick<GamesFolder, 'hasPackage' | 'isUnpacked' | 'packageFile' | 'resolveGameFile'>;
  running: RunningGame;
  /** Tells every page once more what runs. */
  announce(): void;
  gameSettings: Pick<GameSettings, 'bindingsOf' | 'actionsOf' | 'prefsOf'>;
  realtimeUrl: string;
  launcherVersion: string;
  /** The request's language and account become the launcher's. The answer is the language in force. */
  adopt(request: { lang: unknown; token: string }): string;
  updateGate(): Promise<UpdateVerdict>;
  /** The game's own copy of the executable; null when there can be none. */
  executableOf(gameId: string): Promise<string | null>;
  /** In a process of its own; null when it can't be started. */
  startChild(executable: string, game: PreparedGame, onEarlyEnd: () => void): GameHandle | null;
  /** `isWanted`: no other launch has come after this one. */
  startInLauncher(game: PreparedGame, isWanted: () => boolean): Promise<GameHandle | null>;
}

/** Answers `launch-game`: from the page's words to a running game. */
export function createLaunch(steps: LaunchSteps): (sender: Sender, raw: unknown) => Promise<void> {
  let launches = 0;
  const takeTurn = () => {
    const own = ++launches;
    return () => own === launches;
  };
  return (sender, raw) => launchGame(sender, raw, steps, takeTurn);
}

async function launchGame(
  sender: Sender,
  raw: unknown,
  steps: LaunchSteps,
  takeTurn: () => () => boolean,
): Promise<void> {
  const { folder, running, gameSettings } = steps;
  const { gameId, token, lang, playground, focus } = readLaunchRequest(raw);
  const block = (blocked: Omit<LaunchBlocked, 'gameId'>) =>
    sender.reply('game:launch-blocked', { gameId, ...blocked });

  const language = steps.adopt({ lang, token });
  const entryPage = gameEntryPage(gameId);
  if (entryPage === null) return block({ reason: 'unknown-game' });

  const update = await steps.updateGate();
  if (update.required) {
    return block({
      reason: 'launcher-update-required',
      currentVersion: steps.launcherVersion,
      ...(update.version === null ? {} : { requiredVersion: update.version }),
    });
  }

  const shown = running.value;
  if (shown?.gameId === gameId && (playground || focus)) {
    if (playground) shown.send('playground:open', playground);
    shown.focus();
    steps.announce();
    return;
  }

  // Files of the source tree are newer than any package.
  const packageFile =
    folder.hasPackage(gameId) && !folder.isUnpacked(gameId) ? folder.packageFile(gameId) : null;
  if (packageFile !== null && token === '') return block({ reason: 'not-signed-in' });

  const isWanted = takeTurn();
  const executable = await steps.executableOf(gameId);
  if (!isWanted()) return;
  const old = running.value;
  old?.close();
  // Another game starts at once; the same one needs the browser profile, which serves one process at a time.
  if (old?.gameId === gameId) await old.ended;
  if (!isWanted()) return;

  const game: PreparedGame = {
    gameId,
    title: gameTitle(gameId),
    token,
    packageFile,
    url: gameUrl({
      file: packageFile === null ? folder.resolveGameFile(entryPage) : null,
      server: steps.realtimeUrl,
      bindings: toGameBindings(gameSettings.bindingsOf(gameId)),
      actions: gameSettings.actionsOf(gameId),
      prefs: gameSettings.prefsOf(gameId),
      playground,
      lang: language,
    }),
  };

  /** A game that moves here from its own process counts as running all the while. */
  const openInLauncher = async () => {
    try {
      const handle = await steps.startInLauncher(game, isWanted);
      if (handle) running.set(handle);
    } catch {
      block({
        reason: 'boot-failed',
        cls: 'assets',
        detail: 'The game package could not be opened. Please install the game again.',
      });
    } finally {
      if (child) running.clear(child);
    }
  };
  const child = executable === null ? null : steps.startChild(executable, game, () => void openInLauncher());
  if (child) running.set(child);
  else await openInLauncher();
}
