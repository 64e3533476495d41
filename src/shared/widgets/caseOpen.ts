import { soundSettings } from './soundSettings.ts';
import { defineWidget } from './widget.ts';

/** The overlay texts that name its prizes until the streamer does. */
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
    auto: { type: 'switch', def: true, off: ['off', '0'], labels: { off: 'caseOpen.optAlwaysOn' } },
    title: { type: 'text', def: '', okey: 'case_open.title', clearable: true },
    spin: { type: 'number', def: 5200, min: 1200, max: 30000 },
    hold: { type: 'number', def: 3400, min: 800, max: 60000 },
    per: { type: 'choice', def: 'combo', options: ['combo', 'gift'] },
    queue: { type: 'switch', def: true, off: ['off', '0'] },
    who: { type: 'switch', def: true, off: ['off', '0'] },
    tick: { type: 'switch', def: true, off: ['off', '0'] },
    chest: { type: 'switch', def: true },
    accent: { type: 'color', def: '#ffc45e' },
    ...soundSettings(true),
    n: { type: 'number', def: 8, min: 2, max: 16, hidden: true },
    gift: { type: 'gift', def: 0, hidden: true },
    min: { type: 'number', def: 0, min: 0, max: 1000000, hidden: true },
    wg: { type: 'game', hidden: true },
  },
});
