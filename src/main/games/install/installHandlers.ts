import { shell } from 'electron';
import { fieldsOf, textOf } from '../../../shared/fields.ts';
import { type Clock, systemClock } from '../../clock.ts';
import type { Handlers, Sender } from '../../hub/handlers.ts';
import type { Launcher } from '../../launcher.ts';
import { downloadGame } from './gameDownload.ts';
import { ensureGameExecutable } from './gameExecutable.ts';
import type { GamesFolder } from './gamesFolder.ts';

type InstallChannel =
  | 'games:installed'
  | 'games:is-installed'
  | 'games:version'
  | 'games:download'
  | 'settings:get-install-dir'
  | 'settings:open-install-dir'
  | 'downloads:get-pending'
  | 'downloads:clear-game-update';

/** Which games are on this machine, and how they come there. */
export function createInstallHandlers(
  { services, isPackaged }: Launcher,
  folder: GamesFolder,
  clock: Clock = systemClock,
): Pick<Handlers, InstallChannel> {
  /** One download a game: whoever asks again meanwhile hears of the outcome of the first. */
  const downloads = new Map<string, Promise<string | null>>();
  async function download(sender: Sender, raw: unknown) {
    const { gameId: rawId, targetVersion, auth } = fieldsOf(raw);
    const gameId = textOf(rawId) ?? '';
    const order = {
      gameId,
      targetVersion: textOf(targetVersion),
      accessToken: textOf(fieldsOf(auth).accessToken),
    };
    const places = { folder, siteUrl: services.siteUrl, fetch, clock };
    let outcome = downloads.get(gameId);
    if (!outcome) {
      outcome = downloadGame(order, places, (progress) => sender.reply('games:download-progress', progress));
      downloads.set(gameId, outcome);
    }
    const error = await outcome.finally(() => downloads.delete(gameId));
    // The copy takes a moment to make: the first launch shall find it.
    if (error === null && isPackaged) await ensureGameExecutable(gameId, process.execPath);
    sender.reply('games:download-complete', {
      gameId,
      success: error === null,
      ...(error === null ? {} : { error }),
    });
  }

  return {
    'games:installed': () => folder.installed(),
    'games:is-installed': (_sender, gameId) => typeof gameId === 'string' && folder.isInstalled(gameId),
    'games:version': (_sender, gameId) => (typeof gameId === 'string' ? folder.version(gameId) : null),
    'games:download': (sender, request) => void download(sender, request),
    'settings:get-install-dir': () => folder.path(),
    async 'settings:open-install-dir'() {
      await shell.openPath(folder.path()).catch(() => {});
    },
    'downloads:get-pending': () => [],
    'downloads:clear-game-update'() {},
  };
}
