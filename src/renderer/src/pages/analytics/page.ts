import type { LauncherPage } from '../../app/navigation.ts';
import { useFeatureFlags } from '../../data/launcher/launcherStatus.ts';
import { AnalyticsPage } from './AnalyticsPage.tsx';

export const page: LauncherPage = {
  id: 'analytics',
  title: 'common.nav.analytics',
  Page: AnalyticsPage,
  tabs: [
    { id: 'overview', title: 'store.tabs.overview' },
    { id: 'earnings', title: 'common.nav.earnings' },
    { id: 'coach', title: 'coach.title', useIsAvailable: () => useFeatureFlags().coach },
  ],
  sidebarIcon: 'navAnalytics',
};
