/*
 * Connects the handlers for AI assistants to the launcher's real data while the component that
 * uses the hook is mounted. `getGameSnapshot` gathers what is known about one game from the local
 * games and the store's list, and the launch code polls it through `gameLauncher`. A second
 * listener sends gift pictures when bindings change.
 */
import { useEffect } from 'react';
import { getGamesIncludingHidden, getGameListState } from '../../data/games/gameList.ts';
import { downloadGame, getLocalGames } from '../../data/games/localGames.ts';
import { getGiftCatalog } from '../../data/gifts/giftCatalog.ts';
import { pushGiftImages } from '../../data/gifts/giftImages.ts';
import { createTranslator, getLocale, loadAllTextsWithFallback } from '../../i18n/index.ts';
import { launchGame } from '../launchGame.ts';
import type { McpGameSnapshot } from './launchForAssistant.ts';
import { installMcpBridge } from './mcpBridge.ts';
import { createMcpHandlers } from './mcpHandlers.ts';

function getGameSnapshot(gameId: string): McpGameSnapshot {
  const { installed, downloads, updates, running, launchingGameId, failures } = getLocalGames();
  const percent = downloads.get(gameId)?.percent;
  // The first failure listed for this game. It becomes `downloadError` only if it is a download
  // failure.
  const gameFailure = failures.find((failure) => failure.gameId === gameId);
  // The latest launch failure of any game, so whoever reads `blocked` must compare its `gameId`.
  const blocked = failures.findLast((failure) => failure.kind === 'launch');
  return {
    game: getGamesIncludingHidden().find(({ id }) => id === gameId) ?? null,
    installed: installed.has(gameId),
    ...(percent !== undefined && { downloadPercent: percent }),
    downloadError: (gameFailure?.kind === 'download' && gameFailure.error) || null,
    updateVersion: updates.get(gameId) ?? null,
    runningGameId: running.game ? running.gameId : null,
    launchingGameId,
    blocked: blocked?.details ?? null,
  };
}

/**
 * When an assistant has changed which gift fires an action, the game and the widgets need that gift's
 * picture.
 */
const sendGiftImagesOnBindingChange = () =>
  window.api?.onStudioBindingsChanged(({ gameId }) => {
    const bindings = window.api?.getGiftBindings(gameId);
    // Errors are ignored: if the pictures can't be sent, nobody is waiting for an answer.
    void bindings?.then((newBindings) => pushGiftImages(gameId, newBindings)).catch(() => {});
  });

/** Handles requests of AI assistants while a streamer is signed in. */
export function useMcpHandlers() {
  // Runs once per mount. The handlers don't go stale, because they call functions for the current
  // state instead of capturing values.
  useEffect(() => {
    const cleanups = [
      sendGiftImagesOnBindingChange(),
      installMcpBridge(
        createMcpHandlers({
          getStoreState() {
            const { running } = getLocalGames();
            return {
              ready: !getGameListState().isLoading,
              games: getGamesIncludingHidden(),
              runningGameId: running.game ? running.gameId : null,
            };
          },
          async loadTranslator() {
            // The texts must be loaded before the translator is created from them.
            await loadAllTextsWithFallback(getLocale());
            return createTranslator(getLocale());
          },
          getGiftCatalog,
          gameLauncher: {
            snapshot: getGameSnapshot,
            startDownload: downloadGame,
            launch: (gameId) => launchGame(gameId),
            wait: (ms) => new Promise((resolve) => setTimeout(resolve, ms)),
            now: Date.now,
          },
        }),
      ),
    ];
    // Without `window.api`, the first entry is undefined, hence the optional call.
    return () => cleanups.forEach((cleanup) => cleanup?.());
  }, []);
}
