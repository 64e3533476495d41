import { SignInPage } from '../account/SignInPage.tsx';
import { useAccountSession } from '../account/useAccountSession.ts';
import { TitleBar } from '../ui/TitleBar.tsx';
import { LauncherApp } from './LauncherApp.tsx';

/** The root of every window that shows the launcher page. */
export function AppShell() {
  const { session, isLoading } = useAccountSession();
  return (
    <div className="flex h-screen flex-col bg-zl-stage text-gray-100">
      <TitleBar />
      {isLoading ? null : session ? <LauncherApp session={session} /> : <SignInPage />}
    </div>
  );
}
