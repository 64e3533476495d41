import { createSoundSettings } from './soundSettings.ts';
import { defineWidget } from './widget.ts';

export const likeMeter = defineWidget({
  kind: 'like_meter',
  width: 520,
  height: 130,
  accent: '#ff5a8a',
  library: {
    order: 2,
    group: 'goals',
    name: 'Like Goal Meter',
    desc: 'Fills as likes come in; rolls to the next goal.',
  },
  settings: {
    goal: { type: 'number', def: 1000, min: 1 },
    /** When the goal is reached: start again from 0, stop, or continue to a higher goal. */
    mode: {
      type: 'choice',
      def: 'restart',
      options: ['restart', 'static', 'grow'],
      labels: { restart: 'goal.optRestart', static: 'goal.optStatic', grow: 'goal.optGrow' },
      label: 'goal.mode',
    },
    label: { type: 'text', def: '', okey: 'goal.likes' },
    color: { type: 'color', def: '#ff5a8a', accent: true },
    wg: { type: 'game', label: 'common.game' },
    /** The game runs this action when the goal is reached. */
    act: { type: 'action', label: 'goal.act' },
    ...createSoundSettings(false),
  },
});
