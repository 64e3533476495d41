import type { ComponentType } from 'react';
import { AccountMenu } from '../pages/profile/AccountMenu.tsx';
import { LeagueResultModal } from '../pages/progress/league/LeagueResultModal.tsx';
import { ProgressChips } from '../pages/progress/ProgressChips.tsx';
import { StreakRecapHost } from '../pages/progress/recap/StreakRecapHost.tsx';
import { LauncherCoachCue } from './CoachCueToast.tsx';
import { RoomDialogs } from '../pages/room/RoomDialogs.tsx';
import { GameFailureBanners } from './GameFailureBanners.tsx';
import { PlaygroundSidebarItem } from './PlaygroundSidebarItem.tsx';
import { LauncherUpdateBanner } from './LauncherUpdateBanner.tsx';
import { LauncherUpdateToast } from './LauncherUpdateToast.tsx';
import { NoticeBanner } from './NoticeBanner.tsx';
import { NotificationBell } from './NotificationBell.tsx';
import { UnsavedSettingsBanner } from './UnsavedSettingsBanner.tsx';
import { StudioSidebarItem } from './StudioSidebarItem.tsx';
import { TokenBalance } from './TokenBalance.tsx';
import { TokenEarnedToast } from './TokenEarnedToast.tsx';
import { GiftBoxButton } from './giftBoxes/GiftBoxButton.tsx';
import { GiftBoxDialog } from './giftBoxes/GiftBoxDialog.tsx';
import { SetupTourCard } from './onboarding/SetupTourCard.tsx';
import { TourPickDialog } from './onboarding/TourPickDialog.tsx';
import { WelcomeDialog } from './onboarding/WelcomeDialog.tsx';
import { CommandPaletteHost } from './palette/CommandPaletteHost.tsx';
import { CommandPaletteButton } from './palette/CommandPaletteButton.tsx';

/* The components around the pages, in the order in which they are shown. When two branches add lines to
   this file, Git keeps both (see `.gitattributes`). */

type Components = Readonly<Record<string, ComponentType>>;

/** Messages below the title bar, across the whole window. Each component renders a `Banner`. */
export const BANNERS: Components = {
  UnsavedSettingsBanner,
  LauncherUpdateBanner,
  GameFailureBanners,
  NoticeBanner,
};

/**
 * Tips at the top right of the page, shown while the streamer is live. Each component renders a `CornerCard`.
 */
export const TIPS: Components = {
  LauncherCoachCue,
};

/** Cards and toasts at the bottom right. Each component renders a `CornerCard`. */
export const CORNER_CARDS: Components = {
  SetupTourCard,
  LauncherUpdateToast,
  TokenEarnedToast,
  GiftBoxButton,
};

/** Below the pages' entries in the sidebar. */
export const SIDEBAR_BOTTOM: Components = {
  StudioSidebarItem,
  PlaygroundSidebarItem,
};

/** At the right of the top bar, before the pages' buttons. */
export const TOP_BAR_BEFORE_PAGES: Components = {
  CommandPaletteButton,
  ProgressChips,
  TokenBalance,
};
/** At the right of the top bar, after the pages' buttons. */
export const TOP_BAR_AFTER_PAGES: Components = {
  NotificationBell,
  AccountMenu,
};

/** Dialogs. They render nothing while closed. Dialogs that open by themselves use `useIsDialogsTurn`. */
export const DIALOGS: Components = {
  CommandPaletteHost,
  StreakRecapHost,
  LeagueResultModal,
  GiftBoxDialog,
  WelcomeDialog,
  TourPickDialog,
  RoomDialogs,
};
