import type { SupabaseClient } from '@supabase/supabase-js';
import { explainAccountError } from '../../data/account/accountErrors.ts';
import { createStore, useStore } from '../../data/createStore.ts';
import { supabaseClient } from '../../data/account/supabaseClient.ts';
import { SITE_URL } from '../../data/account/webService.ts';
import { getLocale, type Message } from '../../i18n/index.ts';
import { signInWithGoogle } from './googleSignIn.ts';

/** In bytes, of which a Cyrillic letter has two. What the service says of a longer one it also says of a wrong address. */
const LONGEST_PASSWORD = 72;

interface SignInState {
  /** False while an account is being created. */
  signInMode: boolean;
  busy: boolean;
  /** While the streamer is in the browser: ends the wait. */
  googleWait: AbortController | null;
  message: Message | null;
}

const signIn = createStore<SignInState>({ signInMode: true, busy: false, googleWait: null, message: null });

export const useSignIn = (): SignInState => useStore(signIn);

export const switchMode = () => signIn.change({ signInMode: !signIn.get().signInMode });
/** Who comes back after this has an account. */
export const forgetMode = () => signIn.change({ signInMode: true });
export const closeMessage = () => signIn.change({ message: null });

/** `work` answers what to tell the streamer, or nothing when the launcher takes over. */
async function attempt(work: (client: SupabaseClient) => Promise<Message | null>) {
  if (!supabaseClient) return signIn.change({ message: { key: 'login.notConfigured' } });
  signIn.change({ busy: true });
  let message: Message | null;
  try {
    message = await work(supabaseClient);
  } catch (error) {
    message = explainAccountError(error);
  }
  signIn.change({ message, busy: false });
}

export const submit = (email: string, password: string) =>
  attempt(async ({ auth }) => {
    if (signIn.get().signInMode) {
      const { error } = await auth.signInWithPassword({ email, password });
      return error && explainAccountError(error);
    }
    if (new Blob([password]).size > LONGEST_PASSWORD) return { key: 'login.errors.longPassword' };
    const emailRedirectTo = `${SITE_URL}/checkout/done?state=confirmed&lang=${getLocale()}`;
    const { error, data } = await auth.signUp({ email, password, options: { emailRedirectTo } });
    if (error) return explainAccountError(error);
    if (data.session) return null;
    // Where no email has to be confirmed, nobody is sent to look for one.
    const { error: refusal } = await auth.signInWithPassword({ email, password });
    if (!refusal) return null;
    if (refusal.code === 'email_not_confirmed') return { key: 'login.accountCreated' };
    // The service doesn't tell strangers who has an account: it answers as if it had made one.
    return refusal.code === 'invalid_credentials'
      ? { key: 'login.errors.emailTaken' }
      : explainAccountError(refusal);
  });

export const continueWithGoogle = () =>
  attempt(async (client) => {
    if (!window.api?.startGoogleAuth) return { key: 'login.updateForGoogle' };
    const wait = new AbortController();
    signIn.change({ googleWait: wait });
    return signInWithGoogle(client, wait.signal).finally(() => signIn.change({ googleWait: null }));
  });
