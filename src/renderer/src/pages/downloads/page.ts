import type { LauncherPage } from '../../app/navigation.ts';
import { useGameShelf } from '../../data/games/gameShelf.ts';
import { DownloadsPage } from './DownloadsPage.tsx';

export const page: LauncherPage = {
  id: 'downloads',
  title: 'common.nav.downloads',
  Page: DownloadsPage,
  button: 'navDownloads',
  useIsBusy: () => useGameShelf(({ downloads }) => downloads.size > 0),
};
