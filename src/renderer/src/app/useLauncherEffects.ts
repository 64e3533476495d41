import { useEffect } from 'react';
import { pollGiftBoxes } from '../data/account/giftBoxes.ts';
import { keepPollingLauncherStatus } from '../data/launcher/launcherStatus.ts';
import { subscribeToHandleClaimsByOtherAccounts } from '../data/progress/tiktokNameVerification.ts';
import { sendOverlayVolume } from '../data/settings/studioPrefs.ts';
import { useMcpHandlers } from './assistants/useMcpHandlers.ts';
import { showRecapAfterEachStream } from '../pages/progress/recap/streamRecap.ts';
import { handleBrokenImages } from './handleBrokenImages.ts';
import { resetNavigation } from './navigation.ts';
import { useCommunityConnection } from './useCommunityConnection.ts';
import { useGiftDataSync } from './useGiftDataSync.ts';
import { useStreakReminder } from './useStreakReminder.ts';
import { useApplyChosenTheme } from './useApplyChosenTheme.ts';

/**
 * What the launcher does in the background while a streamer is signed in, whatever page is open. When two
 * branches add lines to this file, Git keeps both (see `.gitattributes`).
 */
export function useLauncherEffects() {
  useEffect(keepPollingLauncherStatus, []);
  useEffect(handleBrokenImages, []);
  useGiftDataSync();
  useMcpHandlers();
  // The in-game overlay can be shown without Studio ever having been opened, so the volume is sent from here.
  useEffect(() => sendOverlayVolume(), []);
  useEffect(() => resetNavigation, []);
  useEffect(subscribeToHandleClaimsByOtherAccounts, []);
  useEffect(showRecapAfterEachStream, []);
  useStreakReminder();
  useCommunityConnection();
  useApplyChosenTheme();
  useEffect(pollGiftBoxes, []);
}
