import { useEffect } from 'react';
import { useWallet } from '../data/account/wallet.ts';
import { applyLauncherTheme } from '../styles/launcherThemes.ts';

/**
 * Applies the theme that the streamer has chosen in the shop. Until the wallet has been loaded, the last
 * theme stays.
 */
export function useApplyChosenTheme() {
  const themeId = useWallet().wallet?.wornItems.theme;
  useEffect(() => {
    if (themeId !== undefined) applyLauncherTheme(themeId);
  }, [themeId]);
}
