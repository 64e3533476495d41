import type { Scene } from '../filmWidget.ts';
import type { WidgetPage } from '../openOverlays.ts';
import type { Thumb } from '../photographWidget.ts';

/** Up to the first turnover */
const wait = ({ pass }: WidgetPage): Promise<void> => pass(1950);
const moments = [0, 150, 250, 350, 500, 900];

const scene = (anim: string, look: Record<string, string> = {}): Scene => ({
  name: `${anim} ${Object.values(look).join(' ')}`,
  query: { secs: 2, anim, ...look },
  play: wait,
  moments,
});

export const scenes: readonly Scene[] = [
  scene('flip'),
  scene('slide'),
  scene('pop'),
  scene('flip', { style: 'ribbon', color: '#1cb0f6' }),
  scene('slide', { style: 'ribbon', icon: 'off' }),
  scene('pop', { style: 'ribbon', align: 'left', color: '#ffc45e' }),
];

export const thumb: Thumb = { moment: 1500 };
