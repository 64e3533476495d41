import type { LauncherPage } from '../../app/navigation.ts';
import { useLocalGames } from '../../data/games/localGames.ts';
import { DownloadsPage } from './DownloadsPage.tsx';

export const page: LauncherPage = {
  id: 'downloads',
  title: 'common.nav.downloads',
  Page: DownloadsPage,
  topBarIcon: 'navDownloads',
  useHasActivity: () => useLocalGames(({ downloads }) => downloads.size > 0),
};
