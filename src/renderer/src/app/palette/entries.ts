import { signOut } from '../../data/account/supabaseClient.ts';
import { openInstallFolder } from '../../data/games/installFolder.ts';
import { useFeatureFlags } from '../../data/launcher/launcherStatus.ts';
import type { IconName } from '../../icons/Icon.tsx';
import type { TextKey } from '../../i18n/index.ts';
import { openRoomBrowser, openRoomEditor } from '../../pages/room/roomDialogs.ts';
import { openPlayground, usePlaygroundButtonState } from '../launchGame.ts';
import { goToPage, type PageId } from '../navigation.ts';
import { openStudio } from '../openStudio.ts';
import type { ConditionalMenuEntry } from '../useAvailableMenuEntries.ts';
import { useCanSendFeedback, openFeedbackForm } from '../openFeedbackForm.ts';

/**
 * An entry of the command palette that opens a page or runs an action. `usePaletteCommands` translates its
 * texts, and adds the entries for games.
 */
export interface CommandPaletteEntry extends ConditionalMenuEntry {
  id: string;
  icon: IconName;
  title: TextKey;
  subtitle?: TextKey;
  keywords: TextKey;
  /** The page that the entry opens. While that page isn't available, the entry is hidden. */
  page?: PageId;
  run: () => void;
}

/** The first part of a text key, to which `.title`, `.subtitle` or `.keywords` is added. */
type TextPrefix =
  | `${'league' | 'room' | 'streak' | 'shop' | 'learn'}.palette`
  | `community.palette.${'chat' | 'playground'}`
  | 'mcp.palette'
  | `palette.actions.${'studio' | 'bug' | 'idea' | 'language'}`;
const getTexts = (prefix: TextPrefix) =>
  ({ title: `${prefix}.title`, subtitle: `${prefix}.subtitle`, keywords: `${prefix}.keywords` }) as const;

type PageWithTexts =
  | 'start'
  | 'home'
  | 'library'
  | 'analytics'
  | 'earnings'
  | 'downloads'
  | 'settings'
  | 'profile';
const getPageTexts = (page: PageWithTexts, title: TextKey) =>
  ({ title, subtitle: `palette.nav.${page}.subtitle`, keywords: `palette.nav.${page}.keywords` }) as const;

const useHasRooms = () => useFeatureFlags().rooms;

/** Entries that open a page or a part of it, in the order in which the palette shows them. */
export const NAVIGATION_ENTRIES: readonly CommandPaletteEntry[] = [
  {
    id: 'nav-start',
    icon: 'navHome',
    page: 'start',
    ...getPageTexts('start', 'common.nav.home'),
    run: () => goToPage('start'),
  },
  {
    id: 'nav-home',
    icon: 'home',
    page: 'home',
    ...getPageTexts('home', 'common.nav.store'),
    run: () => goToPage('home'),
  },
  {
    id: 'nav-library',
    icon: 'library',
    page: 'library',
    ...getPageTexts('library', 'common.nav.library'),
    run: () => goToPage('library'),
  },
  {
    id: 'nav-analytics',
    icon: 'chart',
    page: 'analytics',
    ...getPageTexts('analytics', 'common.nav.analytics'),
    run: () => goToPage('analytics', { tab: 'overview' }),
  },
  {
    id: 'nav-league',
    icon: 'trophy',
    page: 'progress',
    ...getTexts('league.palette'),
    run: () => goToPage('progress', { tab: 'league' }),
  },
  {
    id: 'nav-room',
    icon: 'palette',
    ...getTexts('room.palette'),
    useIsAvailable: useHasRooms,
    run: openRoomEditor,
  },
  {
    id: 'nav-rooms',
    icon: 'users',
    title: 'room.palette.browseTitle',
    subtitle: 'room.palette.browseSubtitle',
    keywords: 'room.palette.browseKeywords',
    useIsAvailable: useHasRooms,
    run: openRoomBrowser,
  },
  {
    id: 'nav-streak',
    icon: 'fire',
    page: 'progress',
    ...getTexts('streak.palette'),
    run: () => goToPage('progress', { tab: 'streak' }),
  },
  { id: 'nav-shop', icon: 'shop', page: 'shop', ...getTexts('shop.palette'), run: () => goToPage('shop') },
  {
    id: 'nav-learn',
    icon: 'academic',
    page: 'learn',
    ...getTexts('learn.palette'),
    run: () => goToPage('learn'),
  },
  {
    id: 'nav-earnings',
    icon: 'diamond',
    page: 'analytics',
    ...getPageTexts('earnings', 'common.nav.earnings'),
    run: () => goToPage('analytics', { tab: 'earnings' }),
  },
  {
    id: 'nav-downloads',
    icon: 'download',
    page: 'downloads',
    ...getPageTexts('downloads', 'common.nav.downloads'),
    run: () => goToPage('downloads'),
  },
  {
    id: 'nav-settings',
    icon: 'settings',
    page: 'settings',
    ...getPageTexts('settings', 'common.nav.settings'),
    run: () => goToPage('settings'),
  },
  {
    id: 'nav-profile',
    icon: 'users',
    page: 'profile',
    ...getPageTexts('profile', 'common.nav.profile'),
    run: () => goToPage('profile'),
  },
  {
    id: 'nav-community',
    icon: 'users',
    page: 'community',
    ...getTexts('community.palette.chat'),
    run: () => goToPage('community', { tab: 'chat' }),
  },
];

export const ACTION_ENTRIES: readonly CommandPaletteEntry[] = [
  { id: 'act-studio', icon: 'camera', ...getTexts('palette.actions.studio'), run: () => openStudio() },
  {
    id: 'act-bug',
    icon: 'bug',
    ...getTexts('palette.actions.bug'),
    useIsAvailable: useCanSendFeedback,
    run: () => openFeedbackForm('ticket'),
  },
  {
    id: 'act-idea',
    icon: 'lightbulb',
    ...getTexts('palette.actions.idea'),
    useIsAvailable: useCanSendFeedback,
    run: () => openFeedbackForm('idea'),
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
    ...getTexts('palette.actions.language'),
    run: () => goToPage('settings', { section: 'language' }),
  },
  {
    id: 'act-assistants',
    icon: 'sparkles',
    ...getTexts('mcp.palette'),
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
    ...getTexts('community.palette.playground'),
    useIsAvailable: () => usePlaygroundButtonState() !== null,
    run: openPlayground,
  },
];
