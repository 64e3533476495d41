import type { NewPage } from '../browser/browser.ts';
import { runningBrowser } from '../desktop.ts';
import type { BrowserWindowOptions } from '../window/options.ts';

/** What a page asks for when it wants a window of its own. */
export interface WindowOpen {
  url: string;
  frameName: string;
  features: string;
  disposition: string;
}

export type WindowOpenHandler = (wanted: WindowOpen) => {
  action: 'deny' | 'allow';
  overrideBrowserWindowOptions?: BrowserWindowOptions;
};

/**
 * The window that the browser has already made for a link: the app decides about windows, so this one goes. It
 * must run first, or the page that opened it would stand still; nothing it wants is fetched.
 */
export const dropPopup = ({ session, targetId }: NewPage): void => {
  session.post('Fetch.enable', { patterns: [{}] });
  session.post('Runtime.runIfWaitingForDebugger');
  runningBrowser().pipe.root.post('Target.closeTarget', { targetId });
};
