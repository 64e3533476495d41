import { useEffect } from 'react';
import { SignInPage } from '../pages/signIn/SignInPage.tsx';
import { StudioPage } from '../pages/studio/StudioPage.tsx';
import { useAccountSession } from '../data/accountSession.ts';
import { startSettingsSync, stopSettingsSync } from '../data/settingsSync.ts';
import logo from '../assets/logo.webp';
import { TitleBar } from '../ui/TitleBar.tsx';
import { LauncherApp } from './LauncherApp.tsx';
import { LoadingScreen } from './LoadingScreen.tsx';
import { readWindowRoute } from './windowRoute.ts';

const isStudio = readWindowRoute(location.hash).window === 'studio';

/** The root of the launcher's own window and of Studio's. */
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
      {isLoading ? (
        <LoadingScreen logo={logo} />
      ) : isStudio ? (
        <StudioPage />
      ) : session ? (
        <LauncherApp key={userId} />
      ) : (
        <SignInPage />
      )}
    </div>
  );
}
