import type { LauncherPage } from '../../app/navigation.ts';
import { StorePage } from './StorePage.tsx';

export const page: LauncherPage = {
  id: 'home',
  title: 'common.nav.store',
  Page: StorePage,
  rail: 'navGames',
  hasSearch: true,
};
