/*
 * Builds eight situations from one template, in which a host appears, waits briefly and then
 * speaks. An emote, a gesture and a text are all that varies; the order of events and the picture
 * times are the same for all.
 */
import type { HostLine } from '../../../src/shared/records/cohost.ts';
import type { WidgetSituation } from '../takeWidgetScreenshots.ts';

/**
 * The id joins emote and gesture, as in 'happywave', so it stays unique while no pair is used
 * twice. The duration is a fixed 2000 ms, whatever the length of the text.
 */
const createLine = (emote: string, gesture: string, text: string): HostLine => ({
  id: emote + gesture,
  text,
  emote,
  gesture,
  durMs: 2_000,
  about: { kind: 'gift', user: { name: 'mia.plays' } },
});

/**
 * Creates a situation in which the co-host says a text without a recorded voice. The text alone then moves
 * the lips.
 */
const createSituation = (emote: string, gesture: string, text: string): WidgetSituation => ({
  name: `${emote}, ${gesture}`,
  async playEvents({ sendEvent, advanceTime }) {
    // The host is switched on 400 ms before it gets its line.
    await sendEvent('onHostState', { on: true });
    await advanceTime(400);
    await sendEvent('onHostLine', createLine(emote, gesture, text));
  },
  screenshotTimesMs: [150, 350, 600, 800, 1000, 1300, 1700, 2400],
});

export const situations: readonly WidgetSituation[] = [
  createSituation('happy', 'wave', 'Hello everybody, good to see you!'),
  createSituation('excited', 'cheer', 'Five roses from Mia! You are a legend!'),
  createSituation('laugh', 'clap', 'That was the worst throw of the evening.'),
  createSituation('surprised', 'point', 'Wait, who put a lion in here?'),
  createSituation('love', 'dance', 'Thank you so much for being here tonight.'),
  createSituation('thinking', 'shrug', 'Hmm, I would not take that door.'),
  createSituation('sad', 'nod', 'Oh no, the tower is gone.'),
  createSituation('cool', 'none', 'I meant to do that.'),
];
