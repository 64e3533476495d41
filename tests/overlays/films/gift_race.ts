import type { Scene } from '../filmWidget.ts';
import { gift } from '../gifts.ts';
import type { WidgetPage } from '../openOverlays.ts';

const like = ({ say }: WidgetPage, sender: string, count = 15) =>
  say('onTiktokLike', { sender, count, totalLikeCount: 0 });

export const scenes: readonly Scene[] = [
  {
    name: 'a race of three, and the next',
    query: { wait: 1, lanes: 4, gap: 4, wg: 'ollies-stack', ka: 'tnt' },
    async play(widget) {
      for (const who of ['mia', 'the_best_viewer_of_them_all_30', 'lou']) await like(widget, who);
      await widget.say('onTiktokGift', gift({ sender: 'mia', coins: 20, image: 'art/gifts/rose.png' }));
      await widget.pass(1100);
    },
    moments: [0, 300, 1100, 2600, 3400],
  },
  {
    name: 'to the flag',
    query: { wait: 0, lanes: 5, gap: 4, wg: 'ollies-stack', ka: 'tnt' },
    async play(widget) {
      for (const who of ['mia', 'فريق الأزرق', '<b>lou</b>', '__proto__', '🌸🌸🌸', 'kim', 'late'])
        await like(widget, who);
      await widget.pass(3000);
      for (let i = 0; i < 11; i++) await like(widget, 'mia', 16);
      for (let i = 0; i < 5; i++) await like(widget, '<b>lou</b>', 30);
      await widget.say('onTiktokGift', gift({ sender: '__proto__', coins: 93, image: 'art/gifts/rose.png' }));
      for (let i = 0; i < 4; i++) await widget.say('onTiktokGift', gift({ sender: 'فريق الأزرق', coins: 23 }));
      await widget.pass(1000);
      await like(widget, 'mia', 60);
    },
    moments: [100, 400, 900, 1300, 3000, 4600],
  },
  {
    name: 'six lanes in German, and a title of one’s own',
    query: { frame: 1, lanes: 6, lang: 'de', title: 'Das große Rennen der Tiere' },
    play: async () => {},
    moments: [300],
  },
  { name: 'two lanes', query: { lanes: 2 }, play: (widget) => like(widget, 'mia'), moments: [100, 1200] },
  { name: 'tall', width: 200, height: 900, query: { frame: 1 }, play: async () => {}, moments: [500] },
];
