import type { LauncherPage } from '../../app/navigation.ts';
import { StorePage } from './StorePage.tsx';
import { StoreTabs } from './StoreTabs.tsx';

export const page: LauncherPage = {
  id: 'home',
  title: 'common.nav.store',
  Page: StorePage,
  TopBar: StoreTabs,
  rail: 'navGames',
  hasSearch: true,
};
