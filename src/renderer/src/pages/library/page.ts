import type { LauncherPage } from '../../app/navigation.ts';
import { LibraryPage } from './LibraryPage.tsx';

export const page: LauncherPage = {
  id: 'library',
  title: 'common.nav.library',
  Page: LibraryPage,
  sidebarIcon: 'navLibrary',
  hasSearch: true,
};
