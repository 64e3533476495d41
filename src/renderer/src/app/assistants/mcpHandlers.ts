/*
 * Answers the requests of AI assistants to list games, launch one, list actions and search gifts.
 * `createMcpHandlers` reads the launcher's state through the functions it is given, anew for each
 * request, and leaves the longer work to the modules for launches, actions and gifts. The only
 * state it keeps is the set of launches in progress. Requests that can't be met end in an
 * `McpUserError`, whose text tells the assistant what to do next.
 */
import type { StoreGame } from '../../data/games/storeGame.ts';
import type { GiftCatalog } from '../../data/gifts/buildGiftCatalog.ts';
import type { Translator } from '../../i18n/index.ts';
import { launchForAssistant, type McpLaunchDriver, type McpLaunchResult } from './launchForAssistant.ts';
import { listActionsForAssistant } from './listActionsForAssistant.ts';
import type { McpHandlers } from './mcpBridge.ts';
import { McpUserError } from './mcpErrors.ts';
import { searchGiftsForAssistant } from './searchGiftsForAssistant.ts';

/** The state of the launcher when a request arrives. */
export interface LauncherSnapshot {
  /** The store's list of games has been loaded. */
  ready: boolean;
  /** All games, including those that are hidden in the store. */
  games: readonly StoreGame[];
  runningGameId: string | null;
}

export interface McpHandlerDeps {
  getStoreState(): LauncherSnapshot;
  /** Also loads the texts of single games, such as the names of their actions. */
  loadTranslator(): Promise<Translator>;
  getGiftCatalog(): Pick<GiftCatalog, 'gifts' | 'byId'>;
  gameLauncher: McpLaunchDriver;
}

export interface McpGameSummary {
  id: string;
  title: string;
  installed: boolean;
  running: boolean;
  maintenance: boolean;
  updateAvailable: boolean;
}

/** Creates the functions that handle requests of AI assistants while a streamer is signed in. */
export function createMcpHandlers({
  getStoreState,
  loadTranslator,
  getGiftCatalog,
  gameLauncher,
}: McpHandlerDeps): McpHandlers {
  // By game id. An entry exists only while its launch is running.
  const pendingLaunches = new Map<string, Promise<McpLaunchResult>>();
  const getLoadedStoreState = () => {
    const current = getStoreState();
    // Before the store is loaded, a game could seem not to exist.
    if (!current.ready)
      throw new McpUserError('Zanderloop is still loading its store. Try again in a few seconds.');
    return current;
  };
  // Anything but text becomes '', which the callers treat as "no game named".
  const parseGameId = (raw: unknown) => (typeof raw === 'string' ? raw.trim() : '');

  return {
    games: (): McpGameSummary[] =>
      getLoadedStoreState().games.map(({ id, title, status }) => {
        const { installed, updateVersion, runningGameId } = gameLauncher.snapshot(id);
        // Any status other than `active` is reported as maintenance. An update counts only for an
        // installed game.
        return {
          id,
          title: title || id,
          installed,
          running: runningGameId === id,
          maintenance: status !== 'active',
          updateAvailable: installed && updateVersion !== null,
        };
      }),
    launch({ gameId, waitMs }: { gameId: unknown; waitMs?: unknown }) {
      // Called only for its error while the store is loading.
      getLoadedStoreState();
      const id = parseGameId(gameId);
      if (id === '')
        throw new McpUserError('Say which game to launch: a game id from zanderloop_list_games.');
      const pendingLaunch = pendingLaunches.get(id);
      // A repeated request joins the running launch instead of starting a second one. Its own
      // `waitMs` has no effect.
      if (pendingLaunch) return pendingLaunch;
      // `finally` also removes failed launches, so the next request tries again.
      const launch = launchForAssistant(id, waitMs, gameLauncher).finally(() => pendingLaunches.delete(id));
      pendingLaunches.set(id, launch);
      return launch;
    },
    async actions({ gameId }: { gameId?: unknown }) {
      const { games, runningGameId } = getStoreState();
      // A missing or blank id means the running game.
      const id = parseGameId(gameId) || runningGameId;
      if (!id) {
        throw new McpUserError(
          'No game is running, so there are no actions to list. Launch one first (zanderloop_launch_game), or name ' +
            'the game.',
        );
      }
      return listActionsForAssistant(id, {
        t: await loadTranslator(),
        giftById: (giftId) => getGiftCatalog().byId.get(giftId),
        getTitle: (wantedId) => games.find((game) => game.id === wantedId)?.title,
      });
    },
    gifts: (args) => searchGiftsForAssistant(getGiftCatalog().gifts, args),
  };
}
