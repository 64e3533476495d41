import { createSoundSettings } from './soundSettings.ts';
import { defineWidget } from './widget.ts';

export const giftRace = defineWidget({
  kind: 'gift_race',
  width: 760,
  height: 440,
  accent: '#58cc02',
  library: {
    order: 30,
    group: 'play',
    name: 'Like & Gift Race',
    desc: 'Viewers race cartoon animals with likes and gifts. First to the flag wins and can fire an in-game action.',
  },
  settings: {
    title: { type: 'text', def: '', okey: 'gift_race.title' },
    /** How many viewers can race at once. */
    lanes: { type: 'number', def: 5, min: 2, max: 6 },
    /** The length of the track. The settings below are measured in the same unit. */
    goal: { type: 'number', def: 100, min: 20, max: 10000 },
    /** How far 10 likes move a racer. */
    likes: { type: 'number', def: 5, min: 0, max: 100 },
    /** How far 10 diamonds move a racer. */
    coins: { type: 'number', def: 10, min: 0, max: 1000 },
    /** How far a single event can move a racer. */
    cap: { type: 'number', def: 25, min: 1, max: 1000 },
    /** How long the race waits for more viewers when two have joined, in seconds. */
    wait: { type: 'number', def: 5, min: 0, max: 60 },
    /** How long the winner is shown, in seconds. */
    gap: { type: 'number', def: 8, min: 3, max: 120 },
    wg: { type: 'game', label: 'common.game' },
    /** The game runs this action when a racer wins. */
    ka: { type: 'action' },
    color: { type: 'color', def: '#58cc02', accent: true, label: 'common.color' },
    ...createSoundSettings(true),
  },
});
