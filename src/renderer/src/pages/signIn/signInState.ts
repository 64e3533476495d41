import type { SupabaseClient } from '@supabase/supabase-js';
import { explainAccountError } from '../../data/account/accountErrors.ts';
import { createStore, useStore } from '../../data/createStore.ts';
import { supabaseClient } from '../../data/account/supabaseClient.ts';
import { SITE_URL } from '../../data/account/webService.ts';
import { getLocale, type Message } from '../../i18n/index.ts';
import { signInWithGoogle } from './googleSignIn.ts';

/**
 * In bytes: a Cyrillic letter has two. For a longer password, the accounts service returns the same error as
 * for an invalid email address, so the length is checked here.
 */
const MAX_PASSWORD_BYTES = 72;

interface SignInState {
  /** Whether the form signs in. Otherwise it creates an account. */
  signInMode: boolean;
  busy: boolean;
  /** Cancels the sign-in with Google. Null unless the streamer is in the browser for it. */
  googleSignInAbort: AbortController | null;
  message: Message | null;
}

const signInStore = createStore<SignInState>({
  signInMode: true,
  busy: false,
  googleSignInAbort: null,
  message: null,
});

export const useSignIn = (): SignInState => useStore(signInStore);

export const toggleSignUpForm = () => signInStore.change({ signInMode: !signInStore.get().signInMode });
/** A streamer who returns to this page later has an account, so show the form for signing in again. */
export const showSignInForm = () => signInStore.change({ signInMode: true });
export const closeSignInMessage = () => signInStore.change({ message: null });

/** Runs an attempt to sign in. `signInWith` returns an error message, or null on success. */
async function runSignIn(signInWith: (client: SupabaseClient) => Promise<Message | null>) {
  if (!supabaseClient) return signInStore.change({ message: { key: 'login.notConfigured' } });
  signInStore.change({ busy: true, message: null });
  let message: Message | null;
  try {
    message = await signInWith(supabaseClient);
  } catch (error) {
    message = explainAccountError(error);
  }
  signInStore.change({ message, busy: false });
}

export const signInOrCreateAccount = (email: string, password: string) =>
  runSignIn(async ({ auth }) => {
    if (signInStore.get().signInMode) {
      const { error } = await auth.signInWithPassword({ email, password });
      return error && explainAccountError(error);
    }
    if (new Blob([password]).size > MAX_PASSWORD_BYTES) return { key: 'login.errors.longPassword' };
    const emailRedirectTo = `${SITE_URL}/checkout/done?state=confirmed&lang=${getLocale()}`;
    const { error, data } = await auth.signUp({ email, password, options: { emailRedirectTo } });
    if (error) return explainAccountError(error);
    if (data.session) return null;
    // If no email confirmation is required, this signs the streamer in at once. Otherwise it fails, and the
    // streamer is asked to open the link in the email.
    const { error: signInError } = await auth.signInWithPassword({ email, password });
    if (!signInError) return null;
    if (signInError.code === 'email_not_confirmed') return { key: 'login.accountCreated' };
    // The email address already has an account, and its password is another one. `signUp` doesn't reveal
    // this: it responds as if it had created an account, so that strangers can't find out who has one.
    return signInError.code === 'invalid_credentials'
      ? { key: 'login.errors.emailTaken' }
      : explainAccountError(signInError);
  });

export const continueWithGoogle = () =>
  runSignIn(async (client) => {
    if (!window.api?.startGoogleAuth) return { key: 'login.updateForGoogle' };
    const abortController = new AbortController();
    signInStore.change({ googleSignInAbort: abortController });
    return signInWithGoogle(client, abortController.signal).finally(() =>
      signInStore.change({ googleSignInAbort: null }),
    );
  });
