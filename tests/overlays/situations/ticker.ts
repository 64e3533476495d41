import type { WidgetSituation } from '../takeWidgetScreenshots.ts';
import type { WidgetPage } from '../openWidgetBrowser.ts';
import type { ThumbnailOptions } from '../createThumbnail.ts';

/** Waits until shortly before the second message appears. */
const waitForFirstChange = ({ advanceTime }: WidgetPage): Promise<void> => advanceTime(1950);
const screenshotTimesMs = [0, 150, 250, 350, 500, 900];

const createSituation = (animation: string, style: Record<string, string> = {}): WidgetSituation => ({
  name: `${animation} ${Object.values(style).join(' ')}`,
  query: { secs: 2, anim: animation, ...style },
  playEvents: waitForFirstChange,
  screenshotTimesMs,
});

export const situations: readonly WidgetSituation[] = [
  createSituation('flip'),
  createSituation('slide'),
  createSituation('pop'),
  createSituation('flip', { style: 'ribbon', color: '#1cb0f6' }),
  createSituation('slide', { style: 'ribbon', icon: 'off' }),
  createSituation('pop', { style: 'ribbon', align: 'left', color: '#ffc45e' }),
];

export const thumbnail: ThumbnailOptions = { screenshotTimeMs: 1500 };
