import type { App } from 'electron';
import type { Handlers } from '../hub/handlers.ts';
import { openInBrowser } from '../windows/openInBrowser.ts';

type ApplicationChannel =
  | 'ping'
  | 'app:get-version'
  | 'app:quit'
  | 'open-external'
  | 'settings:get-launch-on-startup'
  | 'settings:set-launch-on-startup';

/** What pages ask of the application itself. */
export const createApplicationHandlers = (app: App): Pick<Handlers, ApplicationChannel> => ({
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
});
