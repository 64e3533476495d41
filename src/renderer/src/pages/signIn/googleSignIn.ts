import type { SupabaseClient } from '@supabase/supabase-js';
import type { GoogleSignInResult } from '../../../../shared/records/launcher.ts';
import { explainAccountError } from '../../data/account/accountErrors.ts';
import type { Message } from '../../i18n/index.ts';

/** How long the main process waits for the browser's response, in ms. */
const BROWSER_TIMEOUT_MS = 300_000;

/** Logs the reason and returns the message for the streamer. */
function reportFailure(key: 'login.googleStartFailed' | 'login.googleCancelled', reason?: unknown): Message {
  if (reason) console.error('The sign-in with Google ended early', reason);
  return { key };
}

/**
 * Signs in with Google in the system browser. Google then redirects the browser to a local port, where the
 * main process receives the code for the new session. Returns the error message, or null if the streamer is
 * signed in or has cancelled.
 */
export async function signInWithGoogle(client: SupabaseClient, signal: AbortSignal): Promise<Message | null> {
  const api = window.api;
  const localServer = await api?.startGoogleAuth();
  if (!api || !localServer?.port) return reportFailure('login.googleStartFailed', localServer?.error);

  let finish = (_result: GoogleSignInResult) => {};
  const browserResult = new Promise<GoogleSignInResult>((resolve) => (finish = resolve));
  const stopListening = api.onGoogleAuthCode(finish);
  // The launcher isn't notified if the streamer closes the browser without signing in. So stop waiting after
  // a while, or when the streamer cancels.
  const giveUp = () => finish({ code: null, error: null });
  const timer = setTimeout(giveUp, BROWSER_TIMEOUT_MS);
  signal.addEventListener('abort', giveUp);
  try {
    const { data, error } = await client.auth.signInWithOAuth({
      provider: 'google',
      options: { redirectTo: `http://127.0.0.1:${localServer.port}`, skipBrowserRedirect: true },
    });
    if (error || !data.url) return reportFailure('login.googleStartFailed', error);
    if (signal.aborted) return null;
    api.openExternal(data.url);

    const { code, error: browserError } = await browserResult;
    if (signal.aborted) return null;
    if (browserError || !code) return reportFailure('login.googleCancelled', browserError);
    const exchange = await client.auth.exchangeCodeForSession(code);
    return exchange.error && explainAccountError(exchange.error);
  } finally {
    clearTimeout(timer);
    stopListening();
  }
}
