import type { Session } from '@supabase/supabase-js';
import { forgetAccountRecords } from './accountRecord.ts';
import { createStore, useStore } from '../createStore.ts';
import { supabaseClient } from './supabaseClient.ts';

const RESEND_MS = 600_000;

/** Who is signed in, as pages show it. */
export interface Streamer {
  userId: string;
  /** What the web service asks for. */
  token: string;
  email: string;
  displayName: string;
  tiktokUsername: string;
  bio: string;
  /** The display name, or what stands before the @ of the email address. */
  shownName: string;
}

export interface Account {
  session: Session | null;
  streamer: Streamer;
  /** Until the first look at the stored session has ended. */
  isLoading: boolean;
}

/** Letters without a shape of their own that turn the words around a name, or all after it, the other way. */
const DIRECTIONS = /[\u202A-\u202E\u2066-\u2069]/g;

const asText = (value: unknown) => (typeof value === 'string' ? value : '');

function readStreamer(session: Session | null): Streamer {
  const { id = '', email = '', user_metadata: profile = {} } = session?.user ?? {};
  const displayName = asText(profile.display_name);
  return {
    userId: id,
    token: session?.access_token ?? '',
    email,
    displayName,
    tiktokUsername: asText(profile.tiktok_username),
    bio: asText(profile.bio),
    shownName: displayName.replace(DIRECTIONS, '').trim() || (email.split('@')[0] ?? ''),
  };
}

const account = createStore<Account>(
  { session: null, streamer: readStreamer(null), isLoading: supabaseClient !== null },
  follow,
);

/** Follows the account, and keeps the main process in possession of a token that servers accept. */
export const useAccountSession = (): Account => useStore(account);

/** Empty texts while nobody is signed in. */
export const useStreamer = (): Streamer => useStore(account, ({ streamer }) => streamer);
export const getStreamer = () => account.get().streamer;

const sendToken = (session: Session | null) =>
  window.desktop?.ipc.send('live:auth', session?.access_token || null);

function take(session: Session | null) {
  if (session?.user.id !== account.get().session?.user.id) forgetAccountRecords();
  account.set({ session, streamer: readStreamer(session), isLoading: false });
  sendToken(session);
}

function follow() {
  if (!supabaseClient) return () => {};
  const { auth } = supabaseClient;
  const resend = async () => {
    const { data, error } = await auth.getSession();
    if (!error) sendToken(data.session);
  };
  /** A computer whose clock was set back takes a token for good that servers refuse. */
  const renew = async () => {
    const refused = account.get().session?.access_token;
    const { data } = await auth.getSession();
    if (refused && data.session?.access_token === refused) await auth.refreshSession();
    else await resend();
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
  const stopListening = window.desktop?.ipc.on('live:token-refresh', () => void renew().catch(ignore));
  return () => {
    data.subscription.unsubscribe();
    clearInterval(timer);
    stopListening?.();
  };
}
