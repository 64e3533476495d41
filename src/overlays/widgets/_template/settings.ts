/*
 * Declares the contest's size, its library entry and the settings that its page reads. The round's
 * length, `secs`, is in seconds, from 5 to 600, and the page turns it into milliseconds. The sound
 * settings are spread in between the colour and the action.
 */
import { createSoundSettings } from '../../../shared/widgets/soundSettings.ts';
import { defineWidget } from '../../../shared/widgets/widget.ts';

export const template = defineWidget({
  kind: '_template',
  width: 420,
  height: 300,
  accent: '#ffc45e',
  library: {
    order: 100,
    group: 'play',
    name: 'Gift Contest',
    desc: 'Whoever gives most before the time is up wins.',
  },
  settings: {
    title: { type: 'text', def: '', okey: 'gift_leaderboard.title', clearable: true, label: 'auction.title' },
    secs: { type: 'number', def: 30, min: 5, max: 600, label: 'tugWar.secs' },
    color: { type: 'color', def: '#ffc45e', accent: true, label: 'common.color' },
    ...createSoundSettings(true),
    wg: { type: 'game', label: 'common.game' },
    act: { type: 'action', label: 'auction.ka' },
  },
});
