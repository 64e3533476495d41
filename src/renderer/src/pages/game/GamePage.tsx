import { GAMES } from '../../../../shared/games/games.ts';
import { closeGamePage } from '../../app/navigation.ts';
import { gameArt } from '../../assets/gameArt.ts';
import { useTranslator } from '../../i18n/index.ts';
import { Button } from '../../ui/Button.tsx';

/** One game: what it is, and everything that can be done with it. */
export function GamePage({ gameId }: { gameId: string }) {
  const t = useTranslator();
  const title = GAMES.find(({ id }) => id === gameId)?.title ?? gameId;
  return (
    <article className="flex flex-col items-start gap-4">
      <Button variant="ghost" onClick={closeGamePage}>
        {t('common.action.back')}
      </Button>
      <img src={gameArt(gameId).horizontal} alt={title} className="w-full max-w-3xl rounded-2xl" />
    </article>
  );
}
