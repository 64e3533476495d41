import type { StoreGame } from '../data/games/storeGame.ts';
import { StoreGameCard } from './StoreGameCard.tsx';
import { useIncreasingRenderStep } from './useIncreasingRenderStep.ts';

/** About as many games as fit into the window. */
const GAMES_PER_STEP = 15;

/** A grid of games. The games below the visible part of the page are rendered a little later. */
export function GameGrid({ games }: { games: readonly StoreGame[] }) {
  const step = useIncreasingRenderStep(Math.ceil(games.length / GAMES_PER_STEP) - 1);
  const renderedGames = games.slice(0, (step + 1) * GAMES_PER_STEP);
  return (
    <div className="grid grid-cols-2 gap-x-4 gap-y-6 @md:grid-cols-3 @2xl:grid-cols-4 @5xl:grid-cols-5">
      {renderedGames.map((game) => (
        <StoreGameCard key={game.id} game={game} />
      ))}
    </div>
  );
}
