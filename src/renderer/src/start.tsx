import { createRoot } from 'react-dom/client';
import './styles/app.css';
import {
  DEFAULT_LOCALE,
  getLocale,
  I18nProvider,
  loadStartupTexts,
  loadGameTexts,
  localeInfo,
  subscribeLocale,
} from './i18n/index.ts';
import { AppShell } from './app/AppShell.tsx';
import { detectFirstRunLocale } from './app/firstRunLocale.ts';
import { forwardLocale } from './app/forwardLocale.ts';
import { readWindowRoute } from './app/windowRoute.ts';
import { pauseAnimationsWhileHidden } from './data/launcher/isLauncherHidden.ts';
import { answerSettingsChecks } from './data/settings/settingsSync.ts';
import { CapturePage } from './pages/capture/CapturePage.tsx';
import { followStoredTheme } from './styles/launcherThemes.ts';

/** At the latest: a page that is never idle. */
const GAME_TEXTS_MS = 2000;

const isCapture = readWindowRoute(location.hash).window === 'capture';
// The capture window is told its language.
if (!isCapture) {
  followStoredTheme();
  detectFirstRunLocale();
  forwardLocale();
  pauseAnimationsWhileHidden();
  answerSettingsChecks();
}
// The first frame speaks the streamer's language in the faces that stay; what tells of single games comes in behind it.
// Turkish names itself without the letters that lie in a file of their own.
// What can't be read leaves keys or a plainer face, never an empty window.
const letters = `Zanderloop ${localeInfo(getLocale()).label}${getLocale() === 'tr' ? 'ş' : ''}`;
await Promise.allSettled([
  loadStartupTexts(DEFAULT_LOCALE),
  loadStartupTexts(getLocale()),
  document.fonts.load('1em Inter', letters),
  document.fonts.load('1em Fredoka', letters),
]);

const root = document.getElementById('root');
if (root) {
  const app = (
    <I18nProvider>
      <AppShell />
    </I18nProvider>
  );
  createRoot(root).render(isCapture ? <CapturePage /> : app);
  if (!isCapture) {
    // Where a language can't be read, the page goes on in the one before it.
    const bringTexts = () => void loadGameTexts(getLocale()).catch(() => {});
    requestIdleCallback(bringTexts, { timeout: GAME_TEXTS_MS });
    subscribeLocale(bringTexts);
  }
}
