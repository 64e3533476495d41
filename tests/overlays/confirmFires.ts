import type { WidgetPage } from './openOverlays.ts';

/** The game has run whatever the widget has asked for so far. */
export const confirmFires = async ({ fires, say }: WidgetPage): Promise<void> => {
  for (const { key = '' } of await fires()) await say('onWidgetFired', { key, ok: true, reason: '' });
};
