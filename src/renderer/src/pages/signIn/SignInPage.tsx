import { useState, type FormEvent } from 'react';
import { useTranslator } from '../../i18n/index.ts';
import { Button } from '../../ui/Button.tsx';
import { Modal } from '../../ui/Modal.tsx';
import { TextInput } from '../../ui/TextInput.tsx';
import { GoogleMark } from './GoogleMark.tsx';
import { signInWithGoogle } from './googleSignIn.ts';
import { openSitePage } from '../../data/openSitePage.ts';
import { SITE_URL, supabaseClient } from '../../data/supabaseClient.ts';

export function SignInPage() {
  const t = useTranslator();
  const [signInMode, setSignInMode] = useState(true);
  const [busy, setBusy] = useState(false);
  const [email, setEmail] = useState('');
  const [password, setPassword] = useState('');
  /** While the streamer is in the browser: ends the wait. */
  const [googleWait, setGoogleWait] = useState<AbortController | null>(null);
  const [message, setMessage] = useState<string | null>(null);

  /** Answers what to tell the streamer, or nothing when the launcher takes over. */
  const attempt = async (work: (client: NonNullable<typeof supabaseClient>) => Promise<string | null>) => {
    if (!supabaseClient) return setMessage(t('login.notConfigured'));
    setBusy(true);
    try {
      setMessage(await work(supabaseClient));
    } catch (error) {
      setMessage((error as Error).message || t('login.unexpected'));
    }
    setBusy(false);
  };

  const submit = (event: FormEvent) => {
    event.preventDefault();
    void attempt(async ({ auth }) => {
      if (signInMode) return (await auth.signInWithPassword({ email, password })).error?.message ?? null;
      const emailRedirectTo = `${SITE_URL}/checkout/done?state=confirmed&lang=${t.locale}`;
      const { error, data } = await auth.signUp({ email, password, options: { emailRedirectTo } });
      if (error) return error.message;
      // With a session at once there is nothing to confirm, and the launcher opens.
      return data.session ? null : t('login.accountCreated');
    });
  };

  const google = () =>
    attempt(async (client) => {
      if (!window.api?.startGoogleAuth) return t('login.updateForGoogle');
      const wait = new AbortController();
      setGoogleWait(wait);
      const outcome = await signInWithGoogle(client, wait.signal).finally(() => setGoogleWait(null));
      if (outcome.ok || wait.signal.aborted) return null;
      return (
        outcome.message ?? t(outcome.reason === 'start' ? 'login.googleStartFailed' : 'login.googleCancelled')
      );
    });

  const link = 'focus-ring rounded text-gray-400 underline-offset-4 hover:text-white hover:underline';
  return (
    <main className="flex min-h-0 flex-1 flex-col items-center justify-center overflow-y-auto p-8">
      <div className="flex w-full max-w-[360px] animate-rise-in flex-col gap-4 text-xs">
        <h1 className="mb-2 text-center font-display text-2xl font-bold text-white">
          {t(signInMode ? 'login.title' : 'login.createTitle')}
        </h1>
        <form onSubmit={submit} className="flex flex-col gap-3">
          <TextInput
            type="email"
            required
            autoComplete="email"
            placeholder={t('login.emailPlaceholder')}
            aria-label={t('login.emailPlaceholder')}
            value={email}
            onChange={(event) => setEmail(event.target.value)}
          />
          <TextInput
            type="password"
            required
            autoComplete={signInMode ? 'current-password' : 'new-password'}
            placeholder={t('login.passwordPlaceholder')}
            aria-label={t('login.passwordPlaceholder')}
            value={password}
            onChange={(event) => setPassword(event.target.value)}
          />
          <Button type="submit" variant="primary" disabled={busy} className="mt-1 w-full">
            {t(busy ? 'login.processing' : signInMode ? 'login.signIn' : 'login.signUp')}
          </Button>
        </form>
        <div className="flex items-center gap-3 text-gray-500">
          <span className="h-px flex-1 bg-white/10" />
          {t('login.or')}
          <span className="h-px flex-1 bg-white/10" />
        </div>
        <Button disabled={busy} onClick={() => void google()} className="w-full">
          <GoogleMark />
          {t(signInMode ? 'login.googleSignIn' : 'login.googleSignUp')}
        </Button>
        <div className="mt-1 flex flex-col items-center gap-2">
          {googleWait ? (
            <button type="button" className={link} onClick={() => googleWait.abort()}>
              {t('live.connect.cancel')}
            </button>
          ) : (
            <button type="button" className={link} onClick={() => setSignInMode(!signInMode)}>
              {t(signInMode ? 'login.toSignUp' : 'login.toSignIn')}
            </button>
          )}
          <button type="button" className={link} onClick={() => openSitePage('auth?view=forgot_password')}>
            {t('login.forgot')}
          </button>
        </div>
        <p className="mt-4 text-center text-[11px] leading-relaxed text-gray-500">
          {t('login.legalNotice')}
          <br />
          <button type="button" className={link} onClick={() => openSitePage('terms')}>
            {t('login.termsLink')}
          </button>
          {' · '}
          <button type="button" className={link} onClick={() => openSitePage('privacy')}>
            {t('login.privacyLink')}
          </button>
        </p>
      </div>
      <Modal
        open={message !== null}
        onClose={() => setMessage(null)}
        title="Zanderloop"
        maxWidth="max-w-sm"
        footer={
          // Takes the focus: Enter would otherwise submit the form behind the message once more.
          <Button variant="primary" autoFocus onClick={() => setMessage(null)} className="min-w-20">
            OK
          </Button>
        }
      >
        <p className="p-4 text-sm leading-relaxed text-gray-200">{message}</p>
      </Modal>
    </main>
  );
}
