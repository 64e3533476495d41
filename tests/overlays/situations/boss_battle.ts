/*
 * Lets viewers hit a boss with gifts or likes, and captures its entrance, its reactions and its
 * defeat. Each script first waits 1200 ms, so that the hits come after the entrance has begun. The
 * amounts are chosen to fit the `hp` of the situation, so both must be changed together.
 */
import type { WidgetSituation } from '../takeWidgetScreenshots.ts';
import { confirmFireRequests } from '../confirmFireRequests.ts';
import { createCrowdGifts } from '../createCrowdGifts.ts';
import { gift } from '../gifts.ts';
import type { WidgetPage } from '../openWidgetBrowser.ts';
import type { ThumbnailOptions } from '../createThumbnail.ts';

const ACTION_SETTINGS = { wg: 'ollies-stack', ka: 'tnt' };

const sendHits = async (
  { sendEvent }: WidgetPage,
  hits: readonly (readonly [sender: string, coins: number])[],
) => {
  // Sends the hits one by one, because their order decides who lands the last one.
  for (const [sender, coins] of hits) await sendEvent('onTiktokGift', gift({ sender, coins }));
};

export const situations: readonly WidgetSituation[] = [
  {
    name: 'a boss enters, is hit, and is dazed',
    async playEvents(widget) {
      await widget.advanceTime(1200);
      await sendHits(widget, [
        ['mia', 5],
        ['lou', 30],
      ]);
      await widget.advanceTime(600);
      await sendHits(widget, [['kim', 700]]);
    },
    screenshotTimesMs: [20, 150, 220, 320, 500, 900, 1500],
  },
  {
    name: 'a boss is knocked out, and the next one enters',
    query: { ...ACTION_SETTINGS, hp: 300 },
    async playEvents(widget) {
      await widget.advanceTime(1200);
      // The first three hits add up to 230 of 300 `hp`. The fourth brings the sum to 430 and
      // knocks the boss out, so 'Lou 🦖' lands the final hit.
      await sendHits(widget, [
        ['mia', 60],
        ['a_handle_of_twenty_four_', 120],
        ['لیلی', 50],
        ['Lou 🦖', 200],
      ]);
      // Comes after the hits, because the knockout is what requests the action in
      // `ACTION_SETTINGS`.
      await confirmFireRequests(widget);
    },
    screenshotTimesMs: [60, 250, 500, 700, 1000, 1400, 1800, 2500, 3250, 3700, 3950, 4200, 5600],
  },
  {
    name: 'likes hit the boss too, in German',
    query: { likes: 50, hp: 300, lang: 'de', boss: 'robot', color: '#ffd21f' },
    async playEvents({ sendEvent, advanceTime }) {
      await advanceTime(1200);
      // Three events with 200 likes each make 600 likes, twelve times the `likes: 50` of the
      // query.
      for (const sender of ['mia', 'lou', ''])
        await sendEvent('onTiktokLike', { sender, count: 200, totalLikeCount: 0 });
    },
    screenshotTimesMs: [200, 500, 1900, 2600],
    backdrop: '#fff',
  },
  {
    name: 'in a narrow frame',
    query: { name: 'Der unbesiegbare Endgegner des Abends', hp: 123_456_789, grow: 300 },
    width: 200,
    height: 900,
    async playEvents(widget) {
      await widget.advanceTime(1200);
      // Leaves 24,000,000 of 123,456,789 `hp`, so that the narrow frame has to fit long numbers as
      // well as a long name.
      await sendHits(widget, [['mia', 99_456_789]]);
    },
    screenshotTimesMs: [300, 1500],
  },
];

export const thumbnail: ThumbnailOptions = {
  async playEvents({ sendEvent }) {
    for (const [i, event] of createCrowdGifts(3).entries())
      await sendEvent('onTiktokGift', { ...event, coins: [8, 150, 25][i] ?? 1 });
  },
  screenshotTimeMs: 480,
};
