import type { StoreGame } from '../data/games/storeGame.ts';
import { StoreGameCard } from './StoreGameCard.tsx';
import { useSteps } from './useSteps.ts';

/** As many as a window shows. */
const AT_ONCE = 15;

/** Games in as many columns as the page has room for. */
export function GameGrid({ games }: { games: readonly StoreGame[] }) {
  const steps = useSteps(Math.ceil(games.length / AT_ONCE) - 1);
  const shown = games.slice(0, (steps + 1) * AT_ONCE);
  return (
    <div className="grid grid-cols-2 gap-x-4 gap-y-6 @md:grid-cols-3 @2xl:grid-cols-4 @5xl:grid-cols-5">
      {shown.map((game) => (
        <StoreGameCard key={game.id} game={game} />
      ))}
    </div>
  );
}
