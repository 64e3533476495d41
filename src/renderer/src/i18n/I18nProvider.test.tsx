// @vitest-environment happy-dom
import { act } from 'react';
import { createRoot } from 'react-dom/client';
import { afterEach, expect, test, vi } from 'vitest';

let resolveGerman: (script: { default: object }) => void = () => {};
vi.mock('virtual:catalogue', () => ({
  CATALOGUE_SCRIPTS: {
    en: () =>
      Promise.resolve({
        default: { login: '{"signIn":"Sign in"}', actions: '{"panel":{}}' },
        games: () =>
          Promise.resolve({
            default: { actions: '{"games":{"kite-loop":{"train":{"label":"Steam Train"}}}}' },
          }),
      }),
    pt: () => Promise.resolve({ default: { login: '{"signIn":"Entrar"}' } }),
    de: () => new Promise((resolve) => (resolveGerman = resolve)),
  },
}));

const { I18nProvider, loadAllTexts, loadStartupTexts, selectLocale, useTranslator } =
  await import('./index.ts');
vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true);
afterEach(() => localStorage.clear());

const Button = () => <button>{useTranslator()('login.signIn')}</button>;

test('the texts of single games are loaded after the first frame', async () => {
  await loadStartupTexts('en');
  const Both = () => {
    const t = useTranslator();
    return `${t('login.signIn')}: ${t('actions.games.kite-loop.train.label')}`;
  };
  const container = document.createElement('div');
  act(() => createRoot(container).render(<I18nProvider>{<Both />}</I18nProvider>));
  expect(container.textContent).toBe('Sign in: actions.games.kite-loop.train.label');
  await act(() => loadAllTexts('en'));
  expect(container.textContent).toBe('Sign in: Steam Train');
});

test('an open page changes to the new language as soon as its texts are loaded', async () => {
  await Promise.all([loadAllTexts('en'), loadAllTexts('pt')]);
  const container = document.createElement('div');
  const root = createRoot(container);
  act(() => root.render(<I18nProvider>{<Button />}</I18nProvider>));
  const button = container.querySelector('button');
  expect(button?.textContent).toBe('Sign in');

  act(() => selectLocale('pt'));
  expect(button?.textContent).toBe('Entrar');
  expect([localStorage.getItem('zl-locale'), localStorage.getItem('zl-locale-set')]).toEqual(['pt', '1']);

  const germanLoaded = loadAllTexts('de');
  act(() => selectLocale('de'));
  expect(button?.textContent).toBe('Entrar');
  await act(async () => {
    resolveGerman({ default: { login: '{"signIn":"Anmelden"}' } });
    await germanLoaded;
  });
  expect(button?.textContent).toBe('Anmelden');
  expect(container.querySelector('button')).toBe(button);
});
