import type { Situation } from '../filmWidget.ts';
import type { WidgetPage } from '../openWidgetBrowser.ts';
import type { Thumbnail } from '../createThumbnail.ts';

/** Waits until shortly before the second message appears. */
const waitForFirstChange = ({ advanceTime }: WidgetPage): Promise<void> => advanceTime(1950);
const screenshotTimes = [0, 150, 250, 350, 500, 900];

const createSituation = (anim: string, style: Record<string, string> = {}): Situation => ({
  name: `${anim} ${Object.values(style).join(' ')}`,
  query: { secs: 2, anim, ...style },
  playEvents: waitForFirstChange,
  screenshotTimes,
});

export const situations: readonly Situation[] = [
  createSituation('flip'),
  createSituation('slide'),
  createSituation('pop'),
  createSituation('flip', { style: 'ribbon', color: '#1cb0f6' }),
  createSituation('slide', { style: 'ribbon', icon: 'off' }),
  createSituation('pop', { style: 'ribbon', align: 'left', color: '#ffc45e' }),
];

export const thumbnail: Thumbnail = { screenshotTime: 1500 };
