import { createSoundSettings } from './soundSettings.ts';
import { defineWidget } from './widget.ts';

/** The names of the prizes until the streamer changes them, as keys of the overlay texts. */
export const CASE_PRIZES = [
  'prize.x2gift',
  'prize.shoutout',
  'prize.freeSkip',
  'prize.doubleDamage',
  'prize.pickSong',
  'prize.nothing',
  'prize.instantWin',
  'prize.mysteryBox',
] as const;

export const caseOpen = defineWidget({
  kind: 'case_open',
  width: 900,
  height: 300,
  accent: '#ffc45e',
  library: {
    order: 14,
    group: 'play',
    name: 'Case Opening',
    desc: 'A gift rips a reel of prizes past a marker. Rarity colours come from your own weights.',
  },
  settings: {
    /** Hides the widget while it has nothing to show. */
    auto: { type: 'switch', def: true, offValues: ['off', '0'], labels: { off: 'caseOpen.optAlwaysOn' } },
    title: { type: 'text', def: '', okey: 'case_open.title', clearable: true },
    /** How long the reel runs, in ms. */
    spin: { type: 'number', def: 5200, min: 1200, max: 30000 },
    /** How long the prize is shown, in ms. */
    hold: { type: 'number', def: 3400, min: 800, max: 60000 },
    /**
     * What opens a case: a whole combo, i.e. one gift that a viewer sends repeatedly, or each single gift.
     */
    per: { type: 'choice', def: 'combo', options: ['combo', 'gift'] },
    /** Whether a gift that comes while a case is being opened opens the next one. If not, it is ignored. */
    queue: { type: 'switch', def: true, offValues: ['off', '0'] },
    /** Names the viewer beside the prize. */
    who: { type: 'switch', def: true, offValues: ['off', '0'] },
    /** Plays a click for each card that passes. */
    tick: { type: 'switch', def: true, offValues: ['off', '0'] },
    chest: { type: 'switch', def: true },
    accent: { type: 'color', def: '#ffc45e' },
    ...createSoundSettings(true),
    /** How many prizes there are. */
    n: { type: 'number', def: 8, min: 2, max: 16, hidden: true },
    /** The gift that opens a case; 0 for any. */
    gift: { type: 'gift', def: 0, hidden: true },
    /** Only used if any gift opens a case (`gift` is 0): how many diamonds a streak must be worth. */
    min: { type: 'number', def: 0, min: 0, max: 1000000, hidden: true },
    wg: { type: 'game', hidden: true },
  },
});
