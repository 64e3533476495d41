import type { WidgetPage } from './openWidgetBrowser.ts';

/** Tells the widget that the game has run all actions that it has requested so far. */
export const confirmFireRequests = async ({ getActionRequests, sendEvent }: WidgetPage): Promise<void> => {
  for (const { key = '' } of await getActionRequests())
    await sendEvent('onWidgetFired', { key, ok: true, reason: '' });
};
