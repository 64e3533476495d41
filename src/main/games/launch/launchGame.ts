import { toGameBindings } from '../../../shared/bindingValue.ts';
import type { LaunchBlocked } from '../../../shared/records/games.ts';
import type { Sender } from '../../hub/handlers.ts';
import type { BootWatch } from '../boot/bootWatch.ts';
import type { GameSettings } from '../../stores/gameSettings.ts';
import { gameEntryPage, gameTitle, type GamesFolder } from '../install/gamesFolder.ts';
import { LONGEST_ADDRESS } from '../process/gamePage.ts';
import { gameUrl } from './gameUrl.ts';
import { readLaunchRequest } from './launchRequest.ts';
import type { LaunchTurn } from '../launchTurns.ts';
import type { GameChild, GameHandle, RunningGame } from '../runningGame.ts';
import type { UpdateVerdict } from './updateGate.ts';

/** A game that is about to start, whichever process will show it. */
export interface PreparedGame {
  gameId: string;
  title: string;
  token: string;
  packageFile: string | null;
  /** What its window loads, as all is set now, with a placeholder where the token belongs. */
  address(): string;
}

export interface LaunchSteps {
  folder: Pick<GamesFolder, 'hasPackage' | 'isUnpacked' | 'packageFile' | 'resolveGameFile'>;
  running: RunningGame;
  boot: BootWatch;
  /** For the page that launched a game, or the launcher's own when that has gone. */
  tellBlocked(sender: Sender, blocked: LaunchBlocked): void;
  /** Tells every page once more what runs. */
  announce(): void;
  gameSettings: Pick<GameSettings, 'lend'>;
  realtimeUrl: string;
  launcherVersion: string;
  /** The request's language and account become the launcher's. The answer is the language in force. */
  adopt(request: { lang: unknown; token: string }): string;
  updateGate(): Promise<UpdateVerdict>;
  /** Why the game can't be played from this package, or null. */
  damageOf(packageFile: string): Promise<string | null>;
  /** The game's own copy of the executable; null when there can be none. */
  executableOf(gameId: string): Promise<string | null>;
  /** In a process of its own; null when it can't be started. `onMove`: it goes on in the launcher's own. */
  startChild(executable: string, game: PreparedGame, onMove: () => void): GameChild | null;
  /** `isWanted`: nobody has stopped it, and no other launch has taken its place. */
  startInLauncher(game: PreparedGame, isWanted: () => Promise<boolean>): Promise<GameHandle | null>;
}

/** Answers `launch-game`: from the page's words to a running game. */
export function createLaunch(steps: LaunchSteps): (sender: Sender, raw: unknown) => Promise<void> {
  return async (sender, raw) => {
    const turn = steps.running.takeTurn();
    await launchGame(sender, raw, steps, turn).finally(turn.giveUp);
  };
}

async function launchGame(sender: Sender, raw: unknown, steps: LaunchSteps, turn: LaunchTurn): Promise<void> {
  const { folder, running, gameSettings } = steps;
  const { gameId, token, lang, playground, focus } = readLaunchRequest(raw);
  const block = (blocked: Omit<LaunchBlocked, 'gameId'>) => steps.tellBlocked(sender, { gameId, ...blocked });

  const language = steps.adopt({ lang, token });
  const entryPage = gameEntryPage(gameId);
  if (entryPage === null) return block({ reason: 'unknown-game' });

  const shown = running.value;
  if (shown?.gameId === gameId && (playground || focus)) {
    if (playground) shown.send('playground:open', playground);
    shown.focus();
    steps.announce();
    return;
  }

  const update = await steps.updateGate();
  if (update.required) {
    return block({
      reason: 'launcher-update-required',
      currentVersion: steps.launcherVersion,
      ...(update.version === null ? {} : { requiredVersion: update.version }),
    });
  }

  // Files of the source tree are newer than any package.
  const packageFile =
    folder.hasPackage(gameId) && !folder.isUnpacked(gameId) ? folder.packageFile(gameId) : null;
  if (packageFile !== null && token === '') return block({ reason: 'not-signed-in' });

  const settings = gameSettings.lend(gameId);
  const game: PreparedGame = {
    gameId,
    title: gameTitle(gameId),
    token,
    packageFile,
    address: () =>
      gameUrl({
        file: packageFile === null ? folder.resolveGameFile(entryPage) : null,
        server: steps.realtimeUrl,
        bindings: toGameBindings(settings.bindings()),
        actions: settings.actions(),
        prefs: settings.prefs(),
        playground,
        lang: language,
      }),
  };

  const [executable, damage] = await Promise.all([
    steps.executableOf(gameId),
    packageFile === null ? null : steps.damageOf(packageFile),
  ]);
  if (!(await turn.isLast())) return;
  // A game that can't be played must not cost the streamer the one that runs.
  if (damage !== null) return steps.boot.refuse(gameId, 'package-damaged', damage, block);
  const { length } = game.address();
  if (length + token.length > LONGEST_ADDRESS) {
    return steps.boot.refuse(gameId, 'settings-too-large', `address of ${length} characters`, block);
  }
  turn.stand();
  const old = running.value;
  if (old) old.isReplaced = true;
  old?.close();
  // Another game starts at once; the same one needs the browser profile, which serves one process at a time.
  if (old?.gameId === gameId) await old.ended;
  if (!(await turn.isLast())) return;

  const child = executable === null ? null : steps.startChild(executable, game, () => void openInLauncher());
  const launch = steps.boot.follow(gameId, child, block);
  if (child) running.set(child);
  else await openInLauncher();

  async function isWanted() {
    return (await turn.isLast()) && child?.isStopped !== true;
  }

  /** A game that moves here from its own process counts as running all the while. */
  async function openInLauncher() {
    try {
      const handle = await steps.startInLauncher(game, isWanted);
      if (!handle) return;
      launch.movedInProcess();
      running.set(handle);
    } catch (error) {
      if (child) child.isReplaced = true;
      steps.boot.refuse(gameId, 'package-damaged', String(error), block);
    } finally {
      if (child) running.clear(child);
    }
  }
}
