/*
 * Runs races in which likes and gifts of several viewers move the lanes, and also shows idle pages
 * without events. A small helper sends the likes, with a default count of 15. In the longer races
 * viewers join first, then time passes, and then further events decide the order.
 */
import type { WidgetSituation } from '../takeWidgetScreenshots.ts';
import { gift } from '../gifts.ts';
import type { WidgetPage } from '../openWidgetBrowser.ts';

const sendLike = ({ sendEvent }: WidgetPage, sender: string, count = 15) =>
  sendEvent('onTiktokLike', { sender, count, totalLikeCount: 0 });

export const situations: readonly WidgetSituation[] = [
  {
    name: 'a race with three viewers, and the next one',
    query: { wait: 1, lanes: 4, gap: 4, wg: 'ollies-stack', ka: 'tnt' },
    async playEvents(widget) {
      for (const sender of ['mia', 'the_best_viewer_of_them_all_30', 'lou']) await sendLike(widget, sender);
      await widget.sendEvent('onTiktokGift', gift({ sender: 'mia', coins: 20, image: 'art/gifts/rose.png' }));
      await widget.advanceTime(1100);
    },
    screenshotTimesMs: [0, 300, 1100, 2600, 3400],
  },
  {
    name: 'a race up to its end',
    query: { wait: 0, lanes: 5, gap: 4, wg: 'ollies-stack', ka: 'tnt' },
    async playEvents(widget) {
      // Seven viewers for five lanes, so two find none free. '__proto__' is included because a
      // plain object used as a map would treat that key as its prototype.
      for (const sender of ['mia', 'فريق الأزرق', '<b>lou</b>', '__proto__', '🌸🌸🌸', 'kim', 'late'])
        await sendLike(widget, sender);
      await widget.advanceTime(3000);
      // Adds 11 × 16 = 176 likes to mia's first 15, which makes 191; '<b>lou</b>' reaches 15 + 5 ×
      // 30 = 165 below.
      for (let i = 0; i < 11; i++) await sendLike(widget, 'mia', 16);
      for (let i = 0; i < 5; i++) await sendLike(widget, '<b>lou</b>', 30);
      await widget.sendEvent(
        'onTiktokGift',
        gift({ sender: '__proto__', coins: 93, image: 'art/gifts/rose.png' }),
      );
      // 4 × 23 = 92 coins, one less than the 93 of '__proto__', which keeps these two lanes close.
      for (let i = 0; i < 4; i++)
        await widget.sendEvent('onTiktokGift', gift({ sender: 'فريق الأزرق', coins: 23 }));
      await widget.advanceTime(1000);
      // Comes a second after the rest, as a last push for mia.
      await sendLike(widget, 'mia', 60);
    },
    screenshotTimesMs: [100, 400, 900, 1300, 3000, 4600],
  },
  {
    name: 'six lanes in German, with a title by the streamer',
    query: { frame: 1, lanes: 6, lang: 'de', title: 'Das große Rennen der Tiere' },
    playEvents: async () => {},
    screenshotTimesMs: [300],
  },
  {
    name: 'two lanes',
    query: { lanes: 2 },
    playEvents: (widget) => sendLike(widget, 'mia'),
    screenshotTimesMs: [100, 1200],
  },
  {
    name: 'in a tall frame',
    width: 200,
    height: 900,
    query: { frame: 1 },
    playEvents: async () => {},
    screenshotTimesMs: [500],
  },
];
