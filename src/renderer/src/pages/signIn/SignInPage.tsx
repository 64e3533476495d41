import { useEffect, type FormEvent } from 'react';
import { useAccount } from '../../data/account/accountSession.ts';
import { openSitePage } from '../../data/account/webService.ts';
import { translateMessage, useTranslator } from '../../i18n/index.ts';
import logo from '../../assets/logo.webp';
import { Button } from '../../ui/Button.tsx';
import { Modal } from '../../ui/Modal.tsx';
import { TextInput } from '../../ui/TextInput.tsx';
import { GoogleMark } from './GoogleMark.tsx';
import { SignInBackdrop } from './SignInBackdrop.tsx';
import {
  closeSignInMessage,
  continueWithGoogle,
  showSignInForm,
  signInOrCreateAccount,
  toggleSignUpForm,
  useSignIn,
} from './signInState.ts';

export function SignInPage() {
  const t = useTranslator();
  const { signInMode: isForExistingAccount, busy, googleSignInAbort, message } = useSignIn();
  const { wasSignedOutRemotely } = useAccount();
  useEffect(() => showSignInForm, []);

  const handleSubmit = (event: FormEvent<HTMLFormElement>) => {
    event.preventDefault();
    const fields = Object.fromEntries(new FormData(event.currentTarget)) as Record<string, string>;
    void signInOrCreateAccount(fields.email ?? '', fields.password ?? '');
  };

  const linkClasses = 'focus-ring rounded underline-offset-4 hover:text-white hover:underline';
  const greyLinkClasses = `${linkClasses} text-gray-400`;
  return (
    <main className="relative min-h-0 flex-1">
      <SignInBackdrop />
      <div className="absolute inset-0 flex overflow-y-auto p-6">
        <div className="m-auto flex w-full max-w-[424px] animate-rise-in flex-col gap-4 rounded-3xl border border-white/10 bg-zl-stage p-8 text-xs shadow-2xl shadow-black">
          <img src={logo} alt="" draggable={false} className="mx-auto -mt-1 size-18" />
          <h1 className="mb-2 text-center font-display text-[28px] leading-tight font-bold text-white">
            {t(isForExistingAccount ? 'login.title' : 'login.createTitle')}
          </h1>
          {wasSignedOutRemotely && (
            <p role="status" className="-mt-2 mb-1 text-center text-sm leading-snug text-gray-300">
              {t('login.ended')}
            </p>
          )}
          <form onSubmit={handleSubmit} className="flex flex-col gap-3">
            <TextInput
              name="email"
              type="email"
              required
              autoComplete="email"
              placeholder={t('login.emailPlaceholder')}
              aria-label={t('login.emailPlaceholder')}
            />
            <TextInput
              name="password"
              type="password"
              required
              autoComplete={isForExistingAccount ? 'current-password' : 'new-password'}
              placeholder={t('login.passwordPlaceholder')}
              aria-label={t('login.passwordPlaceholder')}
            />
            <Button type="submit" variant="primary" disabled={busy} className="mt-1 w-full">
              {t(busy ? 'login.processing' : isForExistingAccount ? 'login.signIn' : 'login.signUp')}
            </Button>
          </form>
          <div className="flex items-center gap-3 text-gray-500">
            <span className="h-px flex-1 bg-white/10" />
            {t('login.or')}
            <span className="h-px flex-1 bg-white/10" />
          </div>
          <Button disabled={busy} onClick={() => void continueWithGoogle()} className="w-full">
            <GoogleMark />
            {t(isForExistingAccount ? 'login.googleSignIn' : 'login.googleSignUp')}
          </Button>
          <div className="mt-1 flex flex-col items-center gap-2">
            {googleSignInAbort ? (
              <button type="button" className={greyLinkClasses} onClick={() => googleSignInAbort.abort()}>
                {t('live.connect.cancel')}
              </button>
            ) : (
              // Brighter than the other links, because new streamers look for this one first.
              <button
                type="button"
                className={`${linkClasses} font-semibold text-gray-100`}
                onClick={toggleSignUpForm}
              >
                {t(isForExistingAccount ? 'login.toSignUp' : 'login.toSignIn')}
              </button>
            )}
            <button
              type="button"
              className={greyLinkClasses}
              onClick={() => openSitePage('auth?view=forgot_password')}
            >
              {t('login.forgot')}
            </button>
          </div>
          <p className="mt-4 text-center text-[11px] leading-relaxed text-gray-500">
            {t('login.legalNotice')}
            <br />
            <button type="button" className={greyLinkClasses} onClick={() => openSitePage('terms')}>
              {t('login.termsLink')}
            </button>
            {' · '}
            <button type="button" className={greyLinkClasses} onClick={() => openSitePage('privacy')}>
              {t('login.privacyLink')}
            </button>
          </p>
        </div>
      </div>
      <Modal
        open={message !== null}
        onClose={closeSignInMessage}
        title="Zanderloop"
        maxWidth="max-w-sm"
        footer={
          // This button has the focus. Otherwise, Enter would submit the form behind the message again.
          <Button variant="primary" autoFocus onClick={closeSignInMessage} className="min-w-20">
            {t('common.action.ok')}
          </Button>
        }
      >
        <p className="p-4 text-sm leading-relaxed text-gray-200">{message && translateMessage(t, message)}</p>
      </Modal>
    </main>
  );
}
