import { useEffect } from 'react';
import { getAllGames, getGameList } from '../../data/games/gameList.ts';
import { downloadGame, getLocalGames } from '../../data/games/localGames.ts';
import { getGiftCatalog } from '../../data/gifts/giftCatalog.ts';
import { pushGiftImages } from '../../data/gifts/giftImages.ts';
import { createTranslator, getLocale, loadGameTexts } from '../../i18n/index.ts';
import { launchGame } from '../gameActions.ts';
import type { McpGameSnapshot } from './launchOp.ts';
import { installMcpBridge } from './mcpBridge.ts';
import { createMcpHandlers } from './mcpHandlers.ts';

function gameNow(gameId: string): McpGameSnapshot {
  const { installed, downloads, updates, running, launching, failures } = getLocalGames();
  const percent = downloads.get(gameId)?.percent;
  const own = failures.find((failure) => failure.gameId === gameId);
  const blocked = failures.findLast((failure) => failure.of === 'launch');
  return {
    game: getAllGames().find(({ id }) => id === gameId) ?? null,
    installed: installed.has(gameId),
    ...(percent !== undefined && { downloadPercent: percent }),
    downloadError: (own?.of === 'download' && own.error) || null,
    updateVersion: updates.get(gameId) ?? null,
    runningGameId: running.game ? running.gameId : null,
    launchingGameId: launching,
    blocked: blocked?.why ?? null,
  };
}

/** An assistant has changed what fires an action: the game and the widgets show viewers the new gift. */
const followAssistantsBindings = () =>
  window.api?.onStudioBindingsChanged(({ gameId }) => {
    const bindings = window.api?.getGiftBindings(gameId);
    void bindings?.then((now) => pushGiftImages(gameId, now)).catch(() => {});
  });

/** Answers AI assistants for as long as somebody is signed in. */
export function useMcpHandlers() {
  useEffect(() => {
    const stops = [
      followAssistantsBindings(),
      installMcpBridge(
        createMcpHandlers({
          snapshot() {
            const { running } = getLocalGames();
            return {
              ready: !getGameList().isLoading,
              games: getAllGames(),
              runningGameId: running.game ? running.gameId : null,
            };
          },
          async translator() {
            await loadGameTexts(getLocale());
            return createTranslator(getLocale());
          },
          gifts: getGiftCatalog,
          driver: {
            snapshot: gameNow,
            startDownload: downloadGame,
            launch: (gameId) => launchGame(gameId),
            wait: (ms) => new Promise((done) => setTimeout(done, ms)),
            now: Date.now,
          },
        }),
      ),
    ];
    return () => stops.forEach((stop) => stop?.());
  }, []);
}
