import type { NewPage } from '../browser/browser.ts';
import { getBrowser } from '../processState.ts';
import type { BrowserWindowOptions } from '../window/options.ts';

/** A page's request for a new window. */
export interface WindowOpenDetails {
  url: string;
  frameName: string;
  features: string;
  disposition: string;
}

export type WindowOpenHandler = (details: WindowOpenDetails) => {
  action: 'deny' | 'allow';
  overrideBrowserWindowOptions?: BrowserWindowOptions;
};

/**
 * Closes a window that the browser has opened for a link. The app decides which windows open, so
 * `WebContents` opens another one if the app allows it. The browser's window must run before it can be
 * closed, because the page that opened it would freeze otherwise. All its requests are blocked.
 */
export const closeBrowserPopup = ({ session, targetId }: NewPage): void => {
  session.post('Fetch.enable', { patterns: [{}] });
  session.post('Runtime.runIfWaitingForDebugger');
  getBrowser().pipe.rootSession.post('Target.closeTarget', { targetId });
};
