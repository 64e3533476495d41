import { useEffect } from 'react';
import { SignInPage } from '../pages/signIn/SignInPage.tsx';
import { useAccountSession } from '../data/accountSession.ts';
import { startSettingsSync, stopSettingsSync } from '../data/settingsSync.ts';
import logo from '../assets/logo.webp';
import { TitleBar } from '../ui/TitleBar.tsx';
import { LauncherApp } from './LauncherApp.tsx';
import { LoadingScreen } from './LoadingScreen.tsx';

/** The root of every window that shows the launcher page. */
export function AppShell() {
  const { session, isLoading } = useAccountSession();
  const userId = session?.user.id;
  useEffect(() => {
    if (!userId) return;
    startSettingsSync(userId);
    return stopSettingsSync;
  }, [userId]);
  return (
    <div className="flex h-screen flex-col bg-zl-stage text-gray-100">
      <TitleBar />
      {isLoading ? <LoadingScreen logo={logo} /> : session ? <LauncherApp key={userId} /> : <SignInPage />}
    </div>
  );
}
