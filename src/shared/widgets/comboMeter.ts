import { soundSettings } from './soundSettings.ts';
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
    min: { type: 'number', def: 5, min: 2, max: 1000 },
    tiers: { type: 'text', def: '10,50,100,500' },
    labels: { type: 'text', def: '', okey: 'combo_meter.labels' },
    stamp: { type: 'text', def: '', okey: 'combo_meter.stamp' },
    hold: { type: 'number', def: 2500, min: 800, max: 10000 },
    best: { type: 'switch', def: true },
    wg: { type: 'game', label: 'common.game' },
    ka: { type: 'action' },
    color: { type: 'color', def: '#ff7a1a', accent: true, label: 'common.color' },
    ...soundSettings(true),
  },
});
