import { usePlaygroundButtonState } from '../../app/launchGame.ts';
import type { LauncherPage } from '../../app/navigation.ts';
import { StorePage } from './StorePage.tsx';

export const page: LauncherPage = {
  id: 'home',
  title: 'common.nav.store',
  Page: StorePage,
  tabs: [
    { id: 'discover', title: 'store.tabs.discover' },
    { id: 'browse', title: 'store.tabs.browse' },
    // Community games run in the Playground, so the tab is hidden without it.
    {
      id: 'community',
      title: 'store.tabs.community',
      useIsAvailable: () => usePlaygroundButtonState() !== null,
    },
  ],
  sidebarIcon: 'navGames',
  hasSearch: true,
};
