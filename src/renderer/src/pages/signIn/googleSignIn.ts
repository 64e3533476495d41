import type { SupabaseClient } from '@supabase/supabase-js';
import type { GoogleCode } from '../../../../shared/records/launcher.ts';

/** The catcher in the main process waits this long for the browser to come back. */
const CATCHER_MS = 300_000;

export type GoogleOutcome =
  | { ok: true }
  | { ok: false; message: string | null; reason: 'start' | 'cancelled' };

const failed = (reason: 'start' | 'cancelled', message: string | null = null): GoogleOutcome => ({
  ok: false,
  reason,
  message,
});

/** Signs in through the system browser; the main process catches the browser's answer on this computer. */
export async function signInWithGoogle(client: SupabaseClient, signal: AbortSignal): Promise<GoogleOutcome> {
  const api = window.api;
  if (!api) return failed('start');
  const answer = await api.startGoogleAuth();
  if (!answer?.port) return failed('start', answer?.error ?? null);

  let finish = (_result: GoogleCode) => {};
  const caught = new Promise<GoogleCode>((resolve) => (finish = resolve));
  const stopListening = api.onGoogleAuthCode(finish);
  // Nobody tells when the streamer closes the browser instead.
  const giveUp = () => finish({ code: null, error: null });
  const timer = setTimeout(giveUp, CATCHER_MS);
  signal.addEventListener('abort', giveUp);
  try {
    const { data, error } = await client.auth.signInWithOAuth({
      provider: 'google',
      options: { redirectTo: `http://127.0.0.1:${answer.port}`, skipBrowserRedirect: true },
    });
    if (error || !data.url) return failed('start', error?.message ?? null);
    if (signal.aborted) return failed('cancelled');
    api.openExternal(data.url);

    const { code, error: refusal } = await caught;
    if (refusal || !code) return failed('cancelled', refusal);
    const exchange = await client.auth.exchangeCodeForSession(code);
    return exchange.error ? failed('cancelled', exchange.error.message) : { ok: true };
  } finally {
    clearTimeout(timer);
    stopListening();
  }
}
