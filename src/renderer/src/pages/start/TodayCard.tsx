import { goToPage, openGamePage, selectStoreTab } from '../../app/navigation.ts';
import { gameBackdrop } from '../../assets/gameArt.ts';
import { useStreamer } from '../../data/account/accountSession.ts';
import type { StoreGame } from '../../data/games/storeGame.ts';
import { useTranslator } from '../../i18n/index.ts';
import { Button } from '../../ui/Button.tsx';
import { Collage } from './Collage.tsx';

/** Leads to the game that the streamer will most likely play next. */
export function TodayCard({ game, games }: { game: StoreGame | undefined; games: readonly StoreGame[] }) {
  const t = useTranslator();
  const { shownName } = useStreamer();
  const hello = t('home.today.hello', { name: shownName });
  const pick = () => {
    selectStoreTab('discover');
    goToPage('home');
  };
  return (
    <section
      className="relative overflow-hidden rounded-2xl bg-zl-panel"
      style={game && gameBackdrop(game.id, 'horizontal')}
    >
      {!game && <Collage games={games} />}
      {game?.image && (
        <img
          src={game.image}
          alt=""
          draggable={false}
          className="absolute inset-y-0 right-0 h-full w-[500px] max-w-3/5 object-cover object-[50%_42%] [mask-image:linear-gradient(to_right,transparent,black_45%)]"
        />
      )}
      <div className="absolute inset-0 bg-linear-to-r from-black/75 via-black/55 via-42% to-transparent to-75% @max-3xl:bg-black/50" />
      <div className="relative flex min-h-56 max-w-xl md:max-w-[min(36rem,40%)] flex-col items-start justify-center gap-1.5 px-7 py-6">
        <h2
          title={hello}
          className="line-clamp-3 font-display text-[26px] wrap-anywhere leading-tight font-bold text-white"
        >
          {hello}
        </h2>
        <p className="text-sm leading-relaxed text-balance text-gray-200">{t('home.today.line')}</p>
        <Button
          variant="primary"
          icon="play"
          className="mt-3"
          onClick={game ? () => openGamePage(game.id) : pick}
        >
          {game ? t('room.today.play', { game: game.title }) : t('room.today.pick')}
        </Button>
      </div>
    </section>
  );
}
