import type { LauncherPage } from '../../app/navigation.ts';
import { HomePage } from './HomePage.tsx';

export const page: LauncherPage = {
  id: 'start',
  title: 'common.nav.home',
  Page: HomePage,
  sidebarIcon: 'navHomeMask',
};
