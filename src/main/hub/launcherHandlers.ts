import type { App } from 'electron';
import type { Games } from '../games/games.ts';
import type { Launcher } from '../launcher.ts';
import type { UiLocale } from '../locale/uiLocale.ts';
import { openInBrowser } from '../windows/openInBrowser.ts';
import type { Handlers } from './handlers.ts';

type LauncherChannel =
  | 'ping'
  | 'app:get-version'
  | 'app:quit'
  | 'open-external'
  | 'settings:get-launch-on-startup'
  | 'settings:set-launch-on-startup'
  | 'bindings:get-images'
  | 'i18n:set-locale'
  | 'live:auth'
  | 'lightning:strike'
  | 'inventory:use';

/** The small requests that belong to no other concern. */
export const createLauncherHandlers = (
  app: App,
  { session, surfaces }: Launcher,
  locale: UiLocale,
  games: Games,
): Pick<Handlers, LauncherChannel> => ({
  ping() {},
  'app:get-version': () => app.getVersion(),
  'app:quit': () => app.quit(),
  'open-external': (_sender, address) => openInBrowser(address),
  'settings:get-launch-on-startup'() {
    try {
      return app.getLoginItemSettings().openAtLogin;
    } catch {
      return false;
    }
  },
  'settings:set-launch-on-startup'(_sender, on) {
    try {
      app.setLoginItemSettings({ openAtLogin: Boolean(on) });
      return Boolean(on);
    } catch {
      return false;
    }
  },
  'bindings:get-images': () => ({}),
  'i18n:set-locale'(_sender, tag) {
    if (locale.setUiLocale(tag)) games.sendToGame('i18n:locale', locale.code);
  },
  'live:auth'(_sender, token) {
    session.setToken(token);
    if (session.token !== null) games.shareSessionToken(session.token);
  },
  'lightning:strike'() {
    games.sendToGame('lightning:strike');
    surfaces.toCapture('studio:forward', 'lightning:strike', null);
  },
  'inventory:use': (_sender, item) => games.sendToGame('inventory:use', item),
});
