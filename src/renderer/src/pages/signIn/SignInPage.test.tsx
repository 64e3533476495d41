// @vitest-environment happy-dom
import { act } from 'react';
import { createRoot } from 'react-dom/client';
import { expect, test, vi } from 'vitest';
import { createTranslator, I18nProvider, loadAllTexts, selectLocale } from '../../i18n/index.ts';
import { SignInPage } from './SignInPage.tsx';

vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true);

test('a change of language translates an open message and keeps the typed text', async () => {
  await Promise.all([loadAllTexts('en'), loadAllTexts('pt')]);
  const root = createRoot(document.body.appendChild(document.createElement('div')));
  act(() =>
    root.render(
      <I18nProvider>
        <SignInPage />
      </I18nProvider>,
    ),
  );
  const email = document.querySelector<HTMLInputElement>('[type=email]')!;
  email.value = 'mia@example.com';
  // This test has no accounts service, so the sign-in fails, and the page must say so.
  act(() => void document.querySelector('form')?.dispatchEvent(new Event('submit', { bubbles: true })));
  const getMessage = () => document.querySelector('[role=dialog] p')?.textContent;
  expect(getMessage()).toBe(createTranslator('en')('login.notConfigured'));

  act(() => selectLocale('pt'));
  expect(getMessage()).toBe(createTranslator('pt')('login.notConfigured'));
  expect(getMessage()).not.toBe(createTranslator('en')('login.notConfigured'));
  expect(email.value).toBe('mia@example.com');
  act(() => root.unmount());
});
