import { goToPage, type LauncherPage } from '../../app/navigation.ts';
import { EarningsPage } from '../analytics/EarningsPage.tsx';

/**
 * The earnings as a page of their own, for links that open them directly. Elsewhere, they are a tab of the
 * analytics page.
 */
export const page: LauncherPage = {
  id: 'earnings',
  title: 'common.nav.earnings',
  Page: () => EarningsPage({ onBack: () => goToPage('home') }),
};
