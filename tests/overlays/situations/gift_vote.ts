/*
 * Casts votes through gifts and pictures the poll while it runs, at its result and after the
 * game's answer. Two situations and the thumbnail first send the gift images to the page; the
 * votes come after them. One situation also answers the widget's own requests, and the last one
 * sends nothing.
 */
import type { WidgetSituation } from '../takeWidgetScreenshots.ts';
import { gift, streak } from '../gifts.ts';
import type { ThumbnailOptions } from '../createThumbnail.ts';
import { sendGiftImages } from '../sendGiftImages.ts';

export const situations: readonly WidgetSituation[] = [
  {
    name: 'a poll of ten seconds, its result, and the next poll',
    query: { n: 3, secs: 10, gap: 6, wg: 'ollies-stack', a1: 'tnt', a2: 'tnt', a3: 'tnt' },
    async playEvents(widget) {
      await sendGiftImages(widget);
      // The whole streak is sent here, including its last event.
      for (const event of streak(7)) await widget.sendEvent('onTiktokGift', event);
      await widget.sendEvent('onTiktokGift', gift({ giftId: 5269, sender: 'mia', coins: 5 }));
      await widget.advanceTime(600);
      await widget.sendEvent('onTiktokGift', gift({ giftId: 5487, sender: 'lou', coins: 30 }));
      await widget.advanceTime(200);
    },
    screenshotTimesMs: [200, 700, 6500, 9350, 9700, 11_000, 15_600],
  },
  {
    name: 'four options with long texts, without a time limit',
    query: {
      n: 4,
      secs: 0,
      mode: 'count',
      q: 'Soll ich als Nächstes wirklich den ganzen Turm in die Luft jagen? 💥',
      o1: '<b>Ja, unbedingt, und zwar sofort!</b>',
      o2: 'لا، من فضلك لا تفعل ذلك',
      o3: '__proto__',
      o4: '🌸🌸🌸 vielleicht nach dem Abendessen 🌸🌸🌸',
    },
    async playEvents({ sendEvent }) {
      // One id occurs twice and the other two once, so the votes split 2, 1 and 1.
      for (const giftId of [5655, 5269, 5269, 5487]) await sendEvent('onTiktokGift', gift({ giftId }));
    },
    screenshotTimesMs: [100, 900],
  },
  {
    name: 'the game has run the winner’s action',
    query: { lang: 'de', secs: 5, wg: 'ollies-stack', a1: 'tnt', g1: 5879 },
    async playEvents(widget) {
      await sendGiftImages(widget);
      // The gift has the id that g1 sets, so it counts for the first option, whose action a1 is.
      await widget.sendEvent('onTiktokGift', gift({ giftId: 5879, coins: 123_456 }));
      // Must exceed the 5 seconds of the poll: at 5100 ms it has ended, and its action has been
      // requested before the requests are read.
      await widget.advanceTime(5100);
      // Plays the part of the game and reports success for each request under its own key. A
      // request without a key is answered with an empty one.
      for (const { key = '' } of await widget.getActionRequests())
        await widget.sendEvent('onWidgetFired', { key, ok: true, reason: '' });
    },
    screenshotTimesMs: [1500],
  },
  {
    name: 'in a tall frame',
    width: 200,
    height: 900,
    query: { frame: 1, n: 4 },
    playEvents: async () => {},
    screenshotTimesMs: [500],
  },
];

export const thumbnail: ThumbnailOptions = {
  query: { n: 3 },
  playEvents: sendGiftImages,
  screenshotTimeMs: 3200,
};
