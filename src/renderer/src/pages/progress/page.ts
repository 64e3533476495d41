import type { LauncherPage } from '../../app/navigation.ts';
import { ProgressPage } from './ProgressPage.tsx';

export const page: LauncherPage = {
  id: 'progress',
  title: 'common.nav.progress',
  Page: ProgressPage,
  tabs: [
    { id: 'streak', title: 'streak.tab' },
    { id: 'league', title: 'league.tab' },
  ],
};
