import { useStill } from '../../app/useStill.ts';
import { useContinueIds } from '../../data/games/continueIds.ts';
import { useStoreGames } from '../../data/games/gameList.ts';
import { ContinueRow } from './ContinueRow.tsx';
import { HomeCards } from './HomeCards.tsx';
import { NewsCarousel } from './NewsCarousel.tsx';
import { TodayCard } from './TodayCard.tsx';
import { TrendingRow } from './TrendingRow.tsx';
import { WidgetsPromo } from './WidgetsPromo.tsx';

/** Where the streamer comes in: on to the next stream, and what has happened since the last one. */
export function HomePage() {
  const games = useStill(useStoreGames());
  const continueIds = useStill(useContinueIds());
  const next = continueIds
    .map((id) => games.find((game) => game.id === id))
    .filter((game) => game !== undefined);
  return (
    <div className="@container flex flex-col gap-8">
      <TodayCard game={next[0]} games={games} />
      <NewsCarousel games={games} />
      <ContinueRow games={next.slice(0, 4)} />
      <TrendingRow />
      <WidgetsPromo />
      <HomeCards />
    </div>
  );
}
