import { GAMES } from '../../../../shared/games/games.ts';
import { usePlace } from '../../app/navigation.ts';
import { useStreamer } from '../../data/accountSession.ts';
import { downloadGame, launchGame, stopGame, useGameShelf } from '../../data/gameShelf.ts';
import { useTranslator } from '../../i18n/index.ts';
import { EmptyState } from '../../ui/EmptyState.tsx';
import { GameTile } from './GameTile.tsx';

const GAMES_FOR_SALE = GAMES.filter((game) => !game.retired);

/** Every game, to install and to play; the installed ones first. */
export function StorePage() {
  const t = useTranslator();
  const { token } = useStreamer();
  const { searchText: query } = usePlace();
  const { installed, downloads, running } = useGameShelf();

  const word = query.trim().toLowerCase();
  const games = GAMES_FOR_SALE.filter((game) => game.title.toLowerCase().includes(word)).toSorted(
    (one, other) => Number(installed.has(other.id)) - Number(installed.has(one.id)),
  );
  if (games.length === 0) {
    return (
      <EmptyState
        icon="search"
        title={t('store.empty.noMatch', { query })}
        subtitle={t('store.empty.noMatchSub')}
      />
    );
  }
  return (
    <ul className="grid grid-cols-[repeat(auto-fill,minmax(250px,1fr))] gap-4">
      {games.map((game) => (
        <GameTile
          key={game.id}
          game={game}
          isInstalled={installed.has(game.id)}
          isRunning={running.game && running.gameId === game.id}
          download={downloads.get(game.id)}
          onDownload={() => downloadGame(game.id, token)}
          onOpen={() => launchGame(game.id, token, t.locale)}
          onStop={stopGame}
        />
      ))}
    </ul>
  );
}
