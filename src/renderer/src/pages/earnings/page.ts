import { goToPage, type LauncherPage } from '../../app/navigation.ts';
import { EarningsPage } from '../analytics/EarningsPage.tsx';

/** For links that lead straight to them; elsewhere they are a tab of the analytics. */
export const page: LauncherPage = {
  id: 'earnings',
  title: 'common.nav.earnings',
  Page: () => EarningsPage({ onBack: () => goToPage('home') }),
};
