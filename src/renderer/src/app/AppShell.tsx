import { lazy, Suspense, useEffect } from 'react';
import { SignInPage } from '../pages/signIn/SignInPage.tsx';
import { useAccount } from '../data/account/accountSession.ts';
import { startSettingsSync, stopSettingsSync, useAreSettingsReady } from '../data/settings/settingsSync.ts';
import logo from '../assets/logo.webp';
import { useTranslator } from '../i18n/index.ts';
import { protectStreamerInput } from '../ui/protectStreamerInput.ts';
import { TitleBar } from '../ui/TitleBar.tsx';
import { installMcpBridge, SIGNED_OUT_MCP_HANDLERS } from './assistants/mcpBridge.ts';
import { keepHoverAfterTap } from './keepHoverAfterTap.ts';
import { LoadingScreen } from './LoadingScreen.tsx';
import { preventEnterRepeat } from './preventEnterRepeat.ts';
import { DownloadedUpdateBanner } from './DownloadedUpdateBanner.tsx';
import { readWindowRoute } from './windowRoute.ts';

const isStudio = readWindowRoute(location.hash).window === 'studio';

/**
 * The page of this window: Studio or the launcher. It starts to load while the account is still being
 * checked.
 */
const windowPage = isStudio
  ? import('../pages/studio/StudioWindow.tsx').then(({ StudioWindow }) => ({
      default: StudioWindow,
    }))
  : import('./LauncherApp.tsx').then(({ LauncherApp }) => ({ default: LauncherApp }));
const WindowPage = lazy(() => windowPage);

/** The root component of the launcher's main window and of Studio's window. */
export function AppShell() {
  const t = useTranslator();
  const { session, isLoading: isSessionLoading, isUnreachable } = useAccount();
  const userId = session?.user.id;
  const areSettingsReady = useAreSettingsReady(userId);
  useEffect(() => {
    if (!userId || isStudio) return;
    void startSettingsSync(userId);
    return stopSettingsSync;
  }, [userId]);
  useEffect(protectStreamerInput, []);
  useEffect(keepHoverAfterTap, []);
  useEffect(preventEnterRepeat, []);
  const isSignedOut = !isStudio && !isSessionLoading && !session;
  useEffect(() => (isSignedOut ? installMcpBridge(SIGNED_OUT_MCP_HANDLERS) : undefined), [isSignedOut]);
  return (
    <div className="flex h-screen flex-col bg-zl-stage text-gray-100">
      <TitleBar />
      <Suspense fallback={<LoadingScreen logo={logo} />}>
        {(isSessionLoading && !(isStudio && isUnreachable)) || (userId && !isStudio && !areSettingsReady) ? (
          <LoadingScreen logo={logo} note={isUnreachable && t('store.error.connecting')} />
        ) : isStudio || session ? (
          <WindowPage key={isStudio ? 'studio' : userId} />
        ) : (
          <>
            <DownloadedUpdateBanner />
            <SignInPage />
          </>
        )}
      </Suspense>
    </div>
  );
}
