import { createSoundSettings } from './soundSettings.ts';
import { defineWidget } from './widget.ts';

export const subTimer = defineWidget({
  kind: 'sub_timer',
  width: 520,
  height: 200,
  accent: '#4fd8f5',
  library: {
    order: 22,
    group: 'goals',
    name: 'Subathon Timer',
    desc: 'A flip-clock countdown viewers keep alive: gifts, follows and likes add time, and TIME’S UP can fire an action.',
  },
  settings: {
    /** The time at the start, in seconds. */
    start: { type: 'number', def: 600, min: 1, max: 359999 },
    /** How many seconds a gift adds for each of its diamonds. */
    coin: { type: 'number', def: 2, min: 0, max: 3600, decimals: true },
    /** How many seconds a new follower adds. */
    follow: { type: 'number', def: 15, min: 0, max: 86400, decimals: true },
    /** How many seconds 100 likes add. */
    likes: { type: 'number', def: 5, min: 0, max: 86400, decimals: true },
    /** The timer never shows more than this number of seconds; 0 for no limit. */
    max: { type: 'number', def: 0, min: 0, max: 359999 },
    label: { type: 'text', def: '', okey: 'sub_timer.label', clearable: true },
    /** The text at the end. */
    end: { type: 'text', def: '', okey: 'sub_timer.end' },
    wg: { type: 'game', label: 'common.game' },
    /** The game runs this action when the time is up. */
    ea: { type: 'action' },
    /** Whether the clock shows hours. With `auto`, only if at least one remains. */
    hours: { type: 'choice', def: 'auto', options: ['auto', 'on', 'off'] },
    /** Whether the timer continues when its page is opened again. */
    persist: { type: 'switch', def: true },
    color: { type: 'color', def: '#4fd8f5', accent: true, label: 'common.color' },
    ...createSoundSettings(true),
    /** If this value changes, the timer starts anew. Studio's restart button changes it. */
    run: { type: 'text', def: '', hidden: true },
  },
});
