/*
 * Sends one default gift to the kit's page, so that two screenshots can catch the effects in
 * flight.
 */
import type { WidgetSituation } from '../takeWidgetScreenshots.ts';
import { gift } from '../gifts.ts';

export const situations: readonly WidgetSituation[] = [
  {
    name: 'all CSS classes and flying effects of the kit',
    width: 900,
    height: 520,
    playEvents: ({ sendEvent }) => sendEvent('onTiktokGift', gift()),
    screenshotTimesMs: [120, 500],
  },
];
