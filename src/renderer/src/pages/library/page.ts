import type { LauncherPage } from '../../app/navigation.ts';
import { LibraryPage } from './LibraryPage.tsx';

export const page: LauncherPage = {
  id: 'library',
  title: 'common.nav.library',
  Page: LibraryPage,
  railIcon: 'navLibrary',
  hasSearch: true,
};
