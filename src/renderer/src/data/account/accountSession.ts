import { isAuthRetryableFetchError, type Session } from '@supabase/supabase-js';
import { createStore, useStore } from '../createStore.ts';
import { forgetAccount } from './forgetWithAccount.ts';
import { signOut, supabaseClient } from './supabaseClient.ts';

const RESEND_MS = 600_000;
/** A service that refuses every token would be asked for the next one without a pause. */
const RENEWAL_PAUSE_MS = 2000;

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
  if (session?.user.id !== account.get().session?.user.id) forgetAccount();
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

export type Renewal = 'renewed' | 'offline' | 'ended';

let renewal: Promise<Renewal> | undefined;
let renewedAt = -RENEWAL_PAUSE_MS;

/**
 * Once for all whose requests were refused with this token. Whoever is only offline, or has asked too often, stays
 * signed in.
 */
export function renewSession(refused: string): Promise<Renewal> {
  return (renewal ??= renewOnce(refused).finally(() => (renewal = undefined)));
}

async function renewOnce(refused: string): Promise<Renewal> {
  const stored = await supabaseClient?.auth.getSession();
  const token = stored?.data.session?.access_token;
  if (token && token !== refused) return 'renewed';
  const pause = renewedAt + RENEWAL_PAUSE_MS - performance.now();
  await new Promise((done) => setTimeout(done, pause));
  renewedAt = performance.now();
  const answer = await supabaseClient?.auth.refreshSession();
  if (answer?.data.session) return 'renewed';
  const { error } = answer ?? {};
  if (error && (isAuthRetryableFetchError(error) || error.status === 429)) return 'offline';
  await signOut();
  return 'ended';
}
