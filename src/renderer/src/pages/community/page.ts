/*
 * Registers the community page with the launcher: its navigation entry, its tabs and the
 * conditions under which they appear.
 */
import { usePlaygroundButtonState } from '../../app/launchGame.ts';
import type { LauncherPage } from '../../app/navigation.ts';
import { useChatState } from '../../data/community/community.ts';
import { CommunityBadge } from './CommunityBadge.tsx';
import { CommunityPage } from './CommunityPage.tsx';

export const page: LauncherPage = {
  id: 'community',
  title: 'common.nav.community',
  Page: CommunityPage,
  // The community is about games that streamers build in the Playground. Without the Playground, hide the
  // page.
  useIsAvailable: () => usePlaygroundButtonState() !== null,
  tabs: [
    { id: 'chat', title: 'community.tabs.chat' },
    {
      id: 'moderation',
      title: 'community.tabs.moderation',
      // The tab stays hidden until the chat state has a user with `admin` set, so also before `me`
      // is known.
      useIsAvailable: () => useChatState(({ me }) => me?.admin === true),
      // An unknown number of open reports counts as 0.
      useBadgeCount: () => useChatState(({ reportsOpen }) => reportsOpen ?? 0),
    },
  ],
  sidebarIcon: 'community',
  SidebarBadge: CommunityBadge,
  isFullHeight: true,
};
