import { createSoundSettings } from './soundSettings.ts';
import { defineWidget } from './widget.ts';

export const comboMeter = defineWidget({
  kind: 'combo_meter',
  width: 520,
  height: 260,
  accent: '#ff7a1a',
  library: {
    order: 27,
    group: 'alerts',
    name: 'Streak Combo',
    desc: 'A viewer’s gift streak takes the screen: a live x27 counter that heats up through combo tiers.',
  },
  settings: {
    /** The lowest count that is shown. */
    min: { type: 'number', def: 5, min: 2, max: 1000 },
    /** The counts at which a combo reaches a new tier. */
    tiers: { type: 'text', def: '10,50,100,500' },
    /** The names of the tiers, separated by commas. The first is for combos below the first tier. */
    labels: { type: 'text', def: '', okey: 'combo_meter.labels' },
    /** The text of the stamp on a finished combo. */
    stamp: { type: 'text', def: '', okey: 'combo_meter.stamp' },
    /** How long the stamp is shown, in ms. */
    hold: { type: 'number', def: 2500, min: 800, max: 10000 },
    /** Shows the highest combo so far. */
    best: { type: 'switch', def: true },
    wg: { type: 'game', label: 'common.game' },
    /** The game runs this action when a combo reaches the highest tier. */
    ka: { type: 'action' },
    color: { type: 'color', def: '#ff7a1a', accent: true, label: 'common.color' },
    ...createSoundSettings(true),
  },
});
