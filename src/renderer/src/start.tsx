import { createRoot } from 'react-dom/client';
import './styles/app.css';
import {
  DEFAULT_LOCALE,
  getLocale,
  I18nProvider,
  loadStartupTexts,
  loadAllTextsWithFallback,
  localeInfo,
  subscribeLocale,
} from './i18n/index.ts';
import { AppShell } from './app/AppShell.tsx';
import { detectFirstRunLocale } from './app/detectFirstRunLocale.ts';
import { keepLanguageInSync } from './app/keepLanguageInSync.ts';
import { readWindowRoute } from './app/windowRoute.ts';
import { pauseAnimationsWhileHidden } from './data/launcher/isLauncherHidden.ts';
import { syncSettingsWhenStreamerReturns } from './data/settings/settingsSync.ts';
import { CaptureWindowPage } from './pages/capture/CaptureWindowPage.tsx';
import { syncStoredTheme } from './styles/launcherThemes.ts';

/** The texts about games are loaded once the page is idle, but at the latest after this time, in ms. */
const GAME_TEXTS_DELAY_MS = 2000;

const isCapture = readWindowRoute(location.hash).window === 'capture';
// The capture window gets its language from the main process.
if (!isCapture) {
  syncStoredTheme();
  detectFirstRunLocale();
  keepLanguageInSync();
  pauseAnimationsWhileHidden();
  syncSettingsWhenStreamerReturns();
}
// Load the startup texts and the fonts before the first render, so that neither changes later. The texts
// about games follow afterwards. If something can't be loaded, the page shows text keys or another font
// instead of an empty window. `sampleText` must contain a letter from each font file that the first frame
// needs. The name of the Turkish language contains none from the file with "ş".
const sampleText = `Zanderloop ${localeInfo(getLocale()).label}${getLocale() === 'tr' ? 'ş' : ''}`;
await Promise.allSettled([
  loadStartupTexts(DEFAULT_LOCALE),
  loadStartupTexts(getLocale()),
  document.fonts.load('1em Inter', sampleText),
  document.fonts.load('1em Fredoka', sampleText),
]);

const root = document.getElementById('root');
if (root) {
  const app = (
    <I18nProvider>
      <AppShell />
    </I18nProvider>
  );
  createRoot(root).render(isCapture ? <CaptureWindowPage /> : app);
  if (!isCapture) {
    // If the texts can't be loaded, the page keeps those of the previous language.
    const loadTexts = () => void loadAllTextsWithFallback(getLocale()).catch(() => {});
    requestIdleCallback(loadTexts, { timeout: GAME_TEXTS_DELAY_MS });
    subscribeLocale(loadTexts);
  }
}
