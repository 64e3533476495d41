import { useSelectedTab } from '../../app/navigation.ts';
import { LeaguePage } from './league/LeaguePage.tsx';
import { StreakPage } from './streak/StreakPage.tsx';

/** The page with the weekly streak and the league. */
export function ProgressPage() {
  const Tab = useSelectedTab('progress') === 'league' ? LeaguePage : StreakPage;
  return (
    <div className="@container max-w-6xl">
      <Tab />
    </div>
  );
}
