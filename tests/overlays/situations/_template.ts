import type { WidgetSituation } from '../takeWidgetScreenshots.ts';
import { gift, streak } from '../gifts.ts';

export const situations: readonly WidgetSituation[] = [
  {
    name: 'three viewers bid until the time is up',
    query: { secs: 12, wg: 'ollies-stack', act: 'tnt' },
    width: 420,
    height: 300,
    async playEvents({ sendEvent, advanceTime }) {
      await sendEvent('onTiktokGift', gift({ sender: 'mia', coins: 20 }));
      await advanceTime(700);
      for (const event of streak(6, { sender: 'a_handle_of_twenty_four', coins: 5 })) {
        await sendEvent('onTiktokGift', event);
      }
      await sendEvent('onTiktokGift', gift({ sender: 'لیلی', coins: 25 }));
    },
    screenshotTimesMs: [150, 700, 4000, 11_400, 11_900, 14_000],
  },
];
