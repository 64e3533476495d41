import type { StoreGame } from '../data/storeGame.ts';
import { StoreGameCard } from './StoreGameCard.tsx';
import { useLater } from './useLater.ts';

/** As many as a window shows. */
const FIRST = 15;

/** Games in as many columns as the page has room for. */
export function GameGrid({ games }: { games: readonly StoreGame[] }) {
  const shown = useLater() ? games : games.slice(0, FIRST);
  return (
    <div className="grid grid-cols-2 gap-x-4 gap-y-6 @md:grid-cols-3 @2xl:grid-cols-4 @5xl:grid-cols-5">
      {shown.map((game) => (
        <StoreGameCard key={game.id} game={game} />
      ))}
    </div>
  );
}
