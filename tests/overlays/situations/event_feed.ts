/*
 * Plays one mixed sequence of follows, likes and gifts, in which an unfinished streak is followed
 * by newer events. All sends are awaited in turn, because the order of arrival is what the
 * pictures show.
 */
import type { WidgetSituation } from '../takeWidgetScreenshots.ts';
import { gift, streak } from '../gifts.ts';

export const situations: readonly WidgetSituation[] = [
  {
    name: 'a streak continues while newer events arrive',
    query: { likes: 'on' },
    async playEvents({ sendEvent, advanceTime }) {
      const sendFollow = (sender: string) =>
        sendEvent('onTiktokFollow', { sender, nickname: '', profilePicture: '' });
      await sendFollow('mia');
      // Without its last event the streak is still open when the like, the gift and the later
      // follows arrive.
      for (const event of streak(25, { image: 'art/gifts/rose.png' }).slice(0, -1))
        await sendEvent('onTiktokGift', event);
      await sendEvent('onTiktokLike', { sender: 'lou', count: 15, totalLikeCount: 0 });
      await sendEvent('onTiktokGift', gift({ sender: 'لیلی', coins: 99, image: 'art/gifts/lion.png' }));
      await advanceTime(2000);
      await sendFollow('a_handle_of_twenty_four_');
      await sendFollow('kim');
    },
    screenshotTimesMs: [60, 200, 400, 700, 3000],
  },
];
