import { useSelectedTab } from '../../app/navigation.ts';
import { AnalyticsOverviewPage } from './AnalyticsOverviewPage.tsx';
import { CoachReportPage } from './CoachReportPage.tsx';
import { EarningsPage } from './EarningsPage.tsx';

const TABS = { overview: AnalyticsOverviewPage, earnings: EarningsPage, coach: CoachReportPage };

export function AnalyticsPage() {
  const Tab = TABS[useSelectedTab('analytics')];
  return <Tab />;
}
