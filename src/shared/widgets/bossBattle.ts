import { soundSettings } from './soundSettings.ts';
import { defineWidget } from './widget.ts';

export const bossBattle = defineWidget({
  kind: 'boss_battle',
  width: 520,
  height: 580,
  accent: '#ff4d6d',
  library: {
    order: 17,
    group: 'play',
    name: 'Boss Battle',
    desc: 'Gifts damage a cartoon boss. Knock it out to fire an in-game action and bring on a tougher one.',
  },
  settings: {
    boss: { type: 'choice', def: 'cycle', options: ['cycle', 'slime', 'dragon', 'robot'] },
    name: { type: 'text', def: '' },
    dmg: { type: 'choice', def: 'diamonds', options: ['diamonds', 'gifts'] },
    hp: { type: 'number', def: 1000, min: 1, max: 999999999 },
    grow: { type: 'number', def: 150, min: 100, max: 300 },
    likes: { type: 'number', def: 0, min: 0, max: 100000 },
    wg: { type: 'game', label: 'common.game' },
    ka: { type: 'action' },
    top: { type: 'switch', def: true },
    level: { type: 'switch', def: true },
    respawn: { type: 'number', def: 4000, min: 2500, max: 30000 },
    color: { type: 'color', def: '#ff4d6d', accent: true },
    ...soundSettings(true),
  },
});
