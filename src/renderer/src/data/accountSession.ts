import type { Session } from '@supabase/supabase-js';
import { forgetAccountRecords } from './accountRecord.ts';
import { createStore, useStore } from './createStore.ts';
import { supabaseClient } from './supabaseClient.ts';

const RESEND_MS = 600_000;

export interface Account {
  session: Session | null;
  /** Until the first look at the stored session has ended. */
  isLoading: boolean;
}

const account = createStore<Account>({ session: null, isLoading: supabaseClient !== null }, follow);

/** Follows the account, and keeps the main process in possession of a token that servers accept. */
export const useAccountSession = (): Account => useStore(account);

const sendToken = (session: Session | null) =>
  window.desktop?.ipc.send('live:auth', session?.access_token || null);

function take(session: Session | null) {
  if (session?.user.id !== account.get().session?.user.id) forgetAccountRecords();
  account.set({ session, isLoading: false });
  sendToken(session);
}

function follow() {
  if (!supabaseClient) return () => {};
  const { auth } = supabaseClient;
  const resend = async () => {
    const { data, error } = await auth.getSession();
    if (!error) sendToken(data.session);
  };
  const ignore = () => {
    // The main process keeps the token it has until the next time.
  };

  auth.getSession().then(
    ({ data }) => take(data.session),
    () => take(null),
  );
  const { data } = auth.onAuthStateChange((event, session) => take(event === 'SIGNED_OUT' ? null : session));
  const timer = setInterval(() => void resend().catch(ignore), RESEND_MS);
  const stopListening = window.desktop?.ipc.on('live:token-refresh', () => void resend().catch(ignore));
  return () => {
    data.subscription.unsubscribe();
    clearInterval(timer);
    stopListening?.();
  };
}

/** The account's own end of the session; everything else follows from it. */
export const signOut = () => void supabaseClient?.auth.signOut();
