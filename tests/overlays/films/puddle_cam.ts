import type { HostLine } from '../../../src/shared/records/cohost.ts';
import type { Scene } from '../filmWidget.ts';

const line = (emote: string, gesture: string, text: string): HostLine => ({
  id: emote + gesture,
  text,
  emote,
  gesture,
  durMs: 2_000,
  about: { kind: 'gift', user: { name: 'mia.plays' } },
});

/** Silent lines: the lips speak by the words. */
const scene = (emote: string, gesture: string, text: string): Scene => ({
  name: `${emote}, ${gesture}`,
  async play({ say, pass }) {
    await say('onHostState', { on: true });
    await pass(400);
    await say('onHostLine', line(emote, gesture, text));
  },
  moments: [150, 350, 600, 800, 1000, 1300, 1700, 2400],
});

export const scenes: readonly Scene[] = [
  scene('happy', 'wave', 'Hello everybody, good to see you!'),
  scene('excited', 'cheer', 'Five roses from Mia! You are a legend!'),
  scene('laugh', 'clap', 'That was the worst throw of the evening.'),
  scene('surprised', 'point', 'Wait, who put a lion in here?'),
  scene('love', 'dance', 'Thank you so much for being here tonight.'),
  scene('thinking', 'shrug', 'Hmm, I would not take that door.'),
  scene('sad', 'nod', 'Oh no, the tower is gone.'),
  scene('cool', 'none', 'I meant to do that.'),
];
