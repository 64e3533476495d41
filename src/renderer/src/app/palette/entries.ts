import { signOut } from '../../data/account/supabaseClient.ts';
import { openInstallFolder } from '../../data/games/installFolder.ts';
import { useFeatureFlags } from '../../data/launcher/launcherStatus.ts';
import type { IconName } from '../../icons/Icon.tsx';
import type { TextKey } from '../../i18n/index.ts';
import { browseRooms, openRoomEditor } from '../../pages/room/roomDialogs.ts';
import { openPlayground, usePlaygroundState } from '../gameActions.ts';
import { goToPage, type PageId } from '../navigation.ts';
import { openStudio } from '../openStudio.ts';
import type { Conditional } from '../usePresent.ts';
import { useCanWriteToUs, writeToUs } from '../writeToUs.ts';

/** What the palette finds and does besides games. */
export interface PaletteEntry extends Conditional {
  id: string;
  icon: IconName;
  title: TextKey;
  subtitle?: TextKey;
  keywords: TextKey;
  /** Where it leads: without that page it isn't there either. */
  page?: PageId;
  run: () => void;
}

/** Texts that lie together as `title`, `subtitle` and `keywords`. */
type Words =
  | `${'league' | 'room' | 'streak' | 'shop' | 'learn'}.palette`
  | `community.palette.${'chat' | 'playground'}`
  | 'mcp.palette'
  | `palette.actions.${'studio' | 'bug' | 'idea' | 'language'}`;
const words = (at: Words) =>
  ({ title: `${at}.title`, subtitle: `${at}.subtitle`, keywords: `${at}.keywords` }) as const;

type Plain = 'start' | 'home' | 'library' | 'analytics' | 'earnings' | 'downloads' | 'settings' | 'profile';
const pageWords = (page: Plain, title: TextKey) =>
  ({ title, subtitle: `palette.nav.${page}.subtitle`, keywords: `palette.nav.${page}.keywords` }) as const;

const useHasRooms = () => useFeatureFlags().rooms;

/** Pages and places in them, in the order in which the palette shows them. */
export const GO_TO: readonly PaletteEntry[] = [
  {
    id: 'nav-start',
    icon: 'navHome',
    page: 'start',
    ...pageWords('start', 'common.nav.home'),
    run: () => goToPage('start'),
  },
  {
    id: 'nav-home',
    icon: 'home',
    page: 'home',
    ...pageWords('home', 'common.nav.store'),
    run: () => goToPage('home'),
  },
  {
    id: 'nav-library',
    icon: 'library',
    page: 'library',
    ...pageWords('library', 'common.nav.library'),
    run: () => goToPage('library'),
  },
  {
    id: 'nav-analytics',
    icon: 'chart',
    page: 'analytics',
    ...pageWords('analytics', 'common.nav.analytics'),
    run: () => goToPage('analytics', { tab: 'overview' }),
  },
  {
    id: 'nav-league',
    icon: 'trophy',
    page: 'progress',
    ...words('league.palette'),
    run: () => goToPage('progress', { tab: 'league' }),
  },
  {
    id: 'nav-room',
    icon: 'palette',
    ...words('room.palette'),
    useIsThere: useHasRooms,
    run: openRoomEditor,
  },
  {
    id: 'nav-rooms',
    icon: 'users',
    title: 'room.palette.browseTitle',
    subtitle: 'room.palette.browseSubtitle',
    keywords: 'room.palette.browseKeywords',
    useIsThere: useHasRooms,
    run: browseRooms,
  },
  {
    id: 'nav-streak',
    icon: 'fire',
    page: 'progress',
    ...words('streak.palette'),
    run: () => goToPage('progress', { tab: 'streak' }),
  },
  { id: 'nav-shop', icon: 'shop', page: 'shop', ...words('shop.palette'), run: () => goToPage('shop') },
  {
    id: 'nav-learn',
    icon: 'academic',
    page: 'learn',
    ...words('learn.palette'),
    run: () => goToPage('learn'),
  },
  {
    id: 'nav-earnings',
    icon: 'diamond',
    page: 'analytics',
    ...pageWords('earnings', 'common.nav.earnings'),
    run: () => goToPage('analytics', { tab: 'earnings' }),
  },
  {
    id: 'nav-downloads',
    icon: 'download',
    page: 'downloads',
    ...pageWords('downloads', 'common.nav.downloads'),
    run: () => goToPage('downloads'),
  },
  {
    id: 'nav-settings',
    icon: 'settings',
    page: 'settings',
    ...pageWords('settings', 'common.nav.settings'),
    run: () => goToPage('settings'),
  },
  {
    id: 'nav-profile',
    icon: 'users',
    page: 'profile',
    ...pageWords('profile', 'common.nav.profile'),
    run: () => goToPage('profile'),
  },
  {
    id: 'nav-community',
    icon: 'users',
    page: 'community',
    ...words('community.palette.chat'),
    run: () => goToPage('community', { tab: 'chat' }),
  },
];

export const ACTIONS: readonly PaletteEntry[] = [
  { id: 'act-studio', icon: 'camera', ...words('palette.actions.studio'), run: () => openStudio() },
  {
    id: 'act-bug',
    icon: 'bug',
    ...words('palette.actions.bug'),
    useIsThere: useCanWriteToUs,
    run: () => writeToUs('ticket'),
  },
  {
    id: 'act-idea',
    icon: 'lightbulb',
    ...words('palette.actions.idea'),
    useIsThere: useCanWriteToUs,
    run: () => writeToUs('idea'),
  },
  {
    id: 'act-check-updates',
    icon: 'refresh',
    page: 'downloads',
    title: 'palette.actions.updates.title',
    keywords: 'palette.actions.updates.keywords',
    run: () => goToPage('downloads'),
  },
  {
    id: 'act-install-dir',
    icon: 'external',
    title: 'palette.actions.installDir.title',
    keywords: 'palette.actions.installDir.keywords',
    run: openInstallFolder,
  },
  {
    id: 'act-language',
    icon: 'globe',
    ...words('palette.actions.language'),
    run: () => goToPage('settings', { section: 'language' }),
  },
  {
    id: 'act-assistants',
    icon: 'sparkles',
    ...words('mcp.palette'),
    run: () => goToPage('settings', { section: 'assistants' }),
  },
  {
    id: 'act-signout',
    icon: 'external',
    title: 'palette.actions.signOut.title',
    keywords: 'palette.actions.signOut.keywords',
    run: () => void signOut(),
  },
  {
    id: 'act-playground-open',
    icon: 'play',
    ...words('community.palette.playground'),
    useIsThere: () => usePlaygroundState() !== null,
    run: openPlayground,
  },
];
