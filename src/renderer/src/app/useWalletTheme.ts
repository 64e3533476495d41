import { useEffect } from 'react';
import { useWallet } from '../data/account/wallet.ts';
import { applyLauncherTheme } from '../styles/launcherThemes.ts';

/** Tints the launcher as the streamer has chosen in the shop. While there is no wallet, the last theme stays. */
export function useWornTheme() {
  const theme = useWallet().wallet?.wornItems.theme;
  useEffect(() => {
    if (theme !== undefined) applyLauncherTheme(theme);
  }, [theme]);
}
