import { widgets } from '../../src/shared/widgets/widgets.ts';
import { BACKDROPS, type Screenshot, takeScreenshots } from './takeScreenshots.ts';
import { gift, streak } from './gifts.ts';
import type { WidgetBrowser, WidgetPage } from './openWidgetBrowser.ts';

const GIFT_PICTURE = 'art/hearts/red.png';

export interface Situation {
  name: string;
  query?: Record<string, string | number>;
  /** Of the frame; by default the widget's own */
  width?: number;
  height?: number;
  /** What the room does, one after another */
  playEvents: (widget: WidgetPage) => Promise<void>;
  /** ms from then, at which it is photographed */
  timesMs: readonly number[];
  /** A busy game, unless it says otherwise */
  backdrop?: string;
}

/** What every stream sees. On Studio's canvas a widget shows itself even if it answers to none of it. */
const COMMON_SITUATIONS: readonly Situation[] = [
  {
    name: 'on Studio’s canvas: likes, a follow, viewers',
    query: { frame: 1 },
    async playEvents({ sendEvent }) {
      await sendEvent('onTiktokViewers', { viewers: 1234 });
      await sendEvent('onTiktokFollow', { sender: 'lou', nickname: 'Lou', profilePicture: '' });
      await sendEvent('onTiktokLike', { sender: 'mia', count: 15, totalLikeCount: 4321 });
    },
    timesMs: [0, 300, 1500, 4000],
    backdrop: BACKDROPS.white,
  },
  {
    name: 'a streak of ten roses',
    async playEvents({ sendEvent }) {
      for (const event of streak(10, { image: GIFT_PICTURE })) await sendEvent('onTiktokGift', event);
    },
    timesMs: [150, 450, 2500, 8000],
    backdrop: BACKDROPS.game,
  },
  {
    name: 'a gift of 30,000 diamonds',
    async playEvents({ sendEvent }) {
      const sender = 'the_best_viewer_of_them_all';
      await sendEvent(
        'onTiktokGift',
        gift({ giftId: 6, rawName: 'Universe', coins: 30_000, sender, image: GIFT_PICTURE }),
      );
    },
    timesMs: [300, 800, 5000, 8000],
    backdrop: BACKDROPS.black,
  },
];

/** A widget in each scene, its own ones first, every one on a fresh page. */
export const filmWidget = async (
  widgetBrowser: WidgetBrowser,
  kind: string,
  query: Record<string, string> = {},
  ownSituations: readonly Situation[] = [],
): Promise<Screenshot[][]> => {
  const defaultSize = widgets.get(kind) ?? { width: 640, height: 480 };
  const rows = [];
  for (const situation of [...ownSituations, ...COMMON_SITUATIONS]) {
    const { name, width = defaultSize.width, height = defaultSize.height, playEvents, timesMs, backdrop } = situation;
    const widget = await widgetBrowser.open(kind, {
      isRendered: true,
      width,
      height,
      query: { ...situation.query, ...query },
    });
    await playEvents(widget);
    const screenshots = await takeScreenshots(widget, timesMs, backdrop);
    rows.push(screenshots.map((screenshot) => ({ ...screenshot, label: `${kind}: ${name}, ${screenshot.label}` })));
    if (widget.errors.length > 0) console.error(kind, widget.errors);
    await widget.close();
  }
  return rows;
};
