import { GAMES_BY_ID } from '../../../shared/games/games.ts';
import { useGameShelf } from '../data/games/gameShelf.ts';
import { useTranslator } from '../i18n/index.ts';
import { Spinner } from '../ui/Spinner.tsx';
import { Strip } from '../ui/Strip.tsx';
import { usePlace } from './navigation.ts';

/** A game may take seconds to come. Its own page says so by itself; this one does wherever else it was chosen. */
export function GameLaunchStrip() {
  const t = useTranslator();
  const gameId = useGameShelf(({ launching }) => launching);
  const { openGame } = usePlace();
  if (!gameId || gameId === openGame) return null;
  return (
    <Strip tone="info">
      <p className="flex items-center gap-2.5">
        <Spinner />
        <span className="min-w-0">
          <b>{GAMES_BY_ID.get(gameId)?.title}</b> · {t('store.detail.launchingNote')}
        </span>
      </p>
    </Strip>
  );
}
