import { widgets } from '../../src/shared/widgets/widgets.ts';
import { BACKDROPS, type Screenshot, takeScreenshots } from './takeScreenshots.ts';
import { gift, streak } from './gifts.ts';
import type { WidgetBrowser, WidgetPage } from './openWidgetBrowser.ts';

const GIFT_PICTURE = 'art/hearts/red.png';

/** A situation in which screenshots of a widget are taken. */
export interface WidgetSituation {
  name: string;
  query?: Record<string, string | number>;
  /** The size of the widget's frame in px. The default is the widget's usual size. */
  width?: number;
  height?: number;
  /** Sends the events that lead to the situation, such as gifts that fill a goal. */
  playEvents: (widget: WidgetPage) => Promise<void>;
  /** When to take screenshots, in ms after `playEvents`. */
  screenshotTimesMs: readonly number[];
  /** The CSS background. The default is a pattern of bright colors, like a busy game. */
  backdrop?: string;
}

/**
 * The situations in which every widget is shown. Some widgets ignore all of their events. So the first
 * situation is a preview on Studio's canvas, where each widget shows something.
 */
const COMMON_SITUATIONS: readonly WidgetSituation[] = [
  {
    name: 'on Studio’s canvas: likes, a follow, viewers',
    query: { frame: 1 },
    async playEvents({ sendEvent }) {
      await sendEvent('onTiktokViewers', { viewers: 1234 });
      await sendEvent('onTiktokFollow', { sender: 'lou', nickname: 'Lou', profilePicture: '' });
      await sendEvent('onTiktokLike', { sender: 'mia', count: 15, totalLikeCount: 4321 });
    },
    screenshotTimesMs: [0, 300, 1500, 4000],
    backdrop: BACKDROPS.white,
  },
  {
    name: 'a streak of ten roses',
    async playEvents({ sendEvent }) {
      for (const event of streak(10, { image: GIFT_PICTURE })) await sendEvent('onTiktokGift', event);
    },
    screenshotTimesMs: [150, 450, 2500, 8000],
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
    screenshotTimesMs: [300, 800, 5000, 8000],
    backdrop: BACKDROPS.black,
  },
];

/**
 * Takes screenshots of a widget, first in its own situations and then in those for all widgets. Returns a row
 * of screenshots for each situation.
 */
export const takeWidgetScreenshots = async (
  widgetBrowser: WidgetBrowser,
  widgetKind: string,
  query: Record<string, string> = {},
  widgetSituations: readonly WidgetSituation[] = [],
): Promise<Screenshot[][]> => {
  const defaultSize = widgets.get(widgetKind) ?? { width: 640, height: 480 };
  const screenshotRows = [];
  for (const situation of [...widgetSituations, ...COMMON_SITUATIONS]) {
    const {
      name,
      width = defaultSize.width,
      height = defaultSize.height,
      playEvents,
      screenshotTimesMs,
      backdrop,
    } = situation;
    const widget = await widgetBrowser.open(widgetKind, {
      needsPictureAndSound: true,
      width,
      height,
      query: { ...situation.query, ...query },
    });
    await playEvents(widget);
    const screenshots = await takeScreenshots(widget, screenshotTimesMs, backdrop);
    screenshotRows.push(
      screenshots.map((screenshot) => ({
        ...screenshot,
        label: `${widgetKind}: ${name}, ${screenshot.label}`,
      })),
    );
    if (widget.errors.length > 0) console.error(widgetKind, widget.errors);
    await widget.close();
  }
  return screenshotRows;
};
