import { createSoundSettings } from './soundSettings.ts';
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
    /** How much damage a gift deals: its value in diamonds, or 1. */
    dmg: { type: 'choice', def: 'diamonds', options: ['diamonds', 'gifts'] },
    /** The first boss's health. */
    hp: { type: 'number', def: 1000, min: 1, max: 999999999 },
    /** The health of each further boss, as a percentage of the one before. */
    grow: { type: 'number', def: 150, min: 100, max: 300 },
    /** How much damage 100 likes deal; 0 if likes don't count. */
    likes: { type: 'number', def: 0, min: 0, max: 100000 },
    wg: { type: 'game', label: 'common.game' },
    /** The game runs this action when a boss is knocked out. */
    ka: { type: 'action' },
    /** Names the three viewers with the most damage after a knockout. */
    top: { type: 'switch', def: true },
    level: { type: 'switch', def: true },
    /** How long a knockout is shown before the next boss arrives, in ms. */
    respawn: { type: 'number', def: 4000, min: 2500, max: 30000 },
    color: { type: 'color', def: '#ff4d6d', accent: true },
    ...createSoundSettings(true),
  },
});
