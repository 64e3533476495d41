import { createSoundSettings } from './soundSettings.ts';
import { defineWidget } from './widget.ts';

export const tugWar = defineWidget({
  kind: 'tug_war',
  width: 760,
  height: 300,
  accent: '#ff4b4b',
  library: {
    order: 24,
    group: 'play',
    name: 'Gift Tug of War',
    desc: 'Two teams pull a rope with their gift. The side ahead at the buzzer wins and fires its in-game action.',
  },
  settings: {
    /** The gifts that pull for the first and for the second team. */
    ga: { type: 'gift', def: 5655 },
    gb: { type: 'gift', def: 5269 },
    na: { type: 'text', short: true, def: '', okey: 'common.red' },
    ca: { type: 'color', def: '#ff4b4b' },
    nb: { type: 'text', short: true, def: '', okey: 'common.blue' },
    cb: { type: 'color', def: '#1cb0f6' },
    /**
     * `time`: the leading team wins when the time is up. `goal`: a team wins when it is `goal` diamonds
     * ahead.
     */
    mode: { type: 'choice', def: 'time', options: ['time', 'goal'] },
    /** How long a round lasts, in seconds. */
    secs: { type: 'number', def: 60, min: 5, max: 3600 },
    goal: { type: 'number', def: 300, min: 1, max: 100000000 },
    wg: { type: 'game', label: 'common.game' },
    /** The game runs `aa` when the first team wins, and `ab` when the second team wins. */
    aa: { type: 'action', short: true },
    ab: { type: 'action', short: true },
    /** How long the result is shown, in ms. */
    restart: { type: 'number', def: 6000, min: 1500, max: 600000 },
    /** Names the viewer who has given most to each team. */
    who: { type: 'switch', def: true },
    ...createSoundSettings(true),
  },
});
