import { createRoot } from 'react-dom/client';
import './styles/app.css';
import { DEFAULT_LOCALE, getLocale, I18nProvider, loadAllCatalogues, loadCatalogue } from './i18n/index.ts';
import { AppShell } from './shell/AppShell.tsx';
import { detectFirstRunLocale } from './shell/firstRunLocale.ts';
import { forwardLocale } from './shell/forwardLocale.ts';
import { applyStoredTheme } from './styles/launcherThemes.ts';

applyStoredTheme();
detectFirstRunLocale();
forwardLocale();
// The first frame speaks the streamer's language; the other languages come in behind it.
await Promise.all([loadCatalogue(DEFAULT_LOCALE), loadCatalogue(getLocale())]);

const root = document.getElementById('root');
if (root) {
  createRoot(root).render(
    <I18nProvider>
      <AppShell />
    </I18nProvider>,
  );
  requestAnimationFrame(() => setTimeout(() => void loadAllCatalogues()));
}
