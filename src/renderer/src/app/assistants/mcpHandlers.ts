import type { StoreGame } from '../../data/games/storeGame.ts';
import type { GiftCatalog } from '../../data/gifts/buildGiftCatalog.ts';
import type { Translator } from '../../i18n/index.ts';
import { launchForAssistant, type McpLaunchDriver, type McpLaunchResult } from './launchOp.ts';
import { listActions } from './listActions.ts';
import type { McpHandlers } from './mcpBridge.ts';
import { McpUserError } from './mcpErrors.ts';
import { searchGifts } from './searchGifts.ts';

/** The launcher as it stands at the moment of the call. */
export interface LauncherSnapshot {
  /** The store's list has come. */
  ready: boolean;
  /** Hidden ones included. */
  games: readonly StoreGame[];
  runningGameId: string | null;
}

export interface McpHandlerNeeds {
  snapshot(): LauncherSnapshot;
  /** With the texts of single games, in the streamer's language. */
  translator(): Promise<Translator>;
  gifts(): Pick<GiftCatalog, 'gifts' | 'byId'>;
  driver: McpLaunchDriver;
}

export interface McpGameSummary {
  id: string;
  title: string;
  installed: boolean;
  running: boolean;
  maintenance: boolean;
  updateAvailable: boolean;
}

/** What AI assistants ask the launcher's page while somebody is signed in. */
export function createMcpHandlers({ snapshot, translator, gifts, driver }: McpHandlerNeeds): McpHandlers {
  const launches = new Map<string, Promise<McpLaunchResult>>();
  const storeNow = () => {
    const now = snapshot();
    if (!now.ready)
      throw new McpUserError('Zanderloop is still loading its store. Try again in a few seconds.');
    return now;
  };
  const idOf = (raw: unknown) => (typeof raw === 'string' ? raw.trim() : '');

  return {
    games: (): McpGameSummary[] =>
      storeNow().games.map(({ id, title, status }) => {
        const { installed, updateVersion, runningGameId } = driver.snapshot(id);
        return {
          id,
          title: title || id,
          installed,
          running: runningGameId === id,
          maintenance: status !== 'active',
          updateAvailable: installed && updateVersion !== null,
        };
      }),
    launch({ gameId, waitMs }) {
      storeNow();
      const id = idOf(gameId);
      if (id === '')
        throw new McpUserError('Say which game to launch: a game id from zanderloop_list_games.');
      const underWay = launches.get(id);
      if (underWay) return underWay;
      const launch = launchForAssistant(id, waitMs, driver).finally(() => launches.delete(id));
      launches.set(id, launch);
      return launch;
    },
    async actions({ gameId }) {
      const { games, runningGameId } = snapshot();
      const id = idOf(gameId) || runningGameId;
      if (!id) {
        throw new McpUserError(
          'No game is running, so there are no actions to list. Launch one first (zanderloop_launch_game), or name ' +
            'the game.',
        );
      }
      return listActions(id, {
        t: await translator(),
        giftById: (giftId) => gifts().byId.get(giftId),
        titleOf: (wanted) => games.find((game) => game.id === wanted)?.title,
      });
    },
    gifts: (args) => searchGifts(gifts().gifts, args),
  };
}
