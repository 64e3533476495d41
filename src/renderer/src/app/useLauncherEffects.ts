import { useEffect } from 'react';
import { pollGiftBoxes } from '../data/account/giftBoxes.ts';
import { keepLauncherStatusFresh } from '../data/launcher/launcherStatus.ts';
import { subscribeToHandleClaims } from '../data/progress/handleVerification.ts';
import { sendOverlayVolume } from '../data/settings/studioPrefs.ts';
import { useMcpHandlers } from './assistants/useMcpHandlers.ts';
import { followStreams } from '../pages/progress/recap/streamRecap.ts';
import { coverLostPictures } from './coverLostPictures.ts';
import { forgetPlace } from './navigation.ts';
import { useCommunityHold } from './useCommunityHold.ts';
import { useGiftData } from './useGiftData.ts';
import { useStreakReminder } from './useStreakReminder.ts';
import { useWornTheme } from './useWornTheme.ts';

/**
 * What the signed-in launcher does for as long as it is open, whatever it shows; one line each. Git keeps the lines
 * that two branches add.
 */
export function useLauncherEffects() {
  useEffect(keepLauncherStatusFresh, []);
  useEffect(coverLostPictures, []);
  useGiftData();
  useMcpHandlers();
  // A game can bring its overlay along without Studio ever being opened.
  useEffect(() => sendOverlayVolume(), []);
  useEffect(() => forgetPlace, []);
  useEffect(subscribeToHandleClaims, []);
  useEffect(followStreams, []);
  useStreakReminder();
  useCommunityHold();
  useWornTheme();
  useEffect(pollGiftBoxes, []);
}
