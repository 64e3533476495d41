import type { WidgetPage } from './openWidgetBrowser.ts';

/** The game has run whatever the widget has asked for so far. */
export const confirmFireRequests = async ({ getFireRequests, sendEvent }: WidgetPage): Promise<void> => {
  for (const { key = '' } of await getFireRequests()) await sendEvent('onWidgetFired', { key, ok: true, reason: '' });
};
