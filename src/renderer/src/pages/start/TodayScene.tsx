import { gameBackdrop } from '../../assets/gameArt.ts';
import type { StoreGame } from '../../data/games/storeGame.ts';
import { Collage } from './Collage.tsx';
import { useHomeGames } from './homeGames.ts';

/** What fills today's card behind its words: the next game, or the store's newest. */
export function TodayScene({ game }: { game: StoreGame | undefined }) {
  const games = useHomeGames();
  return (
    <div className="absolute inset-0" style={game && gameBackdrop(game.id, 'horizontal')}>
      {!game && <Collage games={games} />}
      {game?.image && (
        <img
          src={game.image}
          alt=""
          draggable={false}
          className="absolute inset-y-0 right-0 h-full w-[500px] max-w-3/5 [mask-image:linear-gradient(to_right,transparent,black_45%)] object-cover object-[50%_42%]"
        />
      )}
      <div className="absolute inset-0 bg-linear-to-r from-black/75 via-black/55 via-42% to-transparent to-75% @max-3xl:bg-black/50" />
    </div>
  );
}
