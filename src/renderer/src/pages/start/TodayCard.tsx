import { goToPage, openGamePage } from '../../app/navigation.ts';
import { useTranslator } from '../../i18n/index.ts';
import { Button } from '../../ui/Button.tsx';
import { useNextGames } from './homeGames.ts';
import { TodayScene } from './TodayScene.tsx';
import { TodayWords } from './TodayWords.tsx';

/** Leads to the game that the streamer will most likely play next. */
export function TodayCard() {
  const t = useTranslator();
  const game = useNextGames()[0];
  return (
    <section className="relative overflow-hidden rounded-2xl bg-zl-panel">
      <TodayScene game={game} />
      <div className="relative flex min-h-56 max-w-xl flex-col items-start justify-center gap-4 px-7 py-6 md:max-w-[46%] @5xl:max-w-[min(36rem,40%)]">
        <TodayWords />
        <Button
          variant="primary"
          icon="play"
          onClick={() => (game ? openGamePage(game.id) : goToPage('home', { tab: 'discover' }))}
        >
          {game ? t('room.today.play', { game: game.title }) : t('room.today.pick')}
        </Button>
      </div>
    </section>
  );
}
