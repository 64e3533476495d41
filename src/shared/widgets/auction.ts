import { createSoundSettings } from './soundSettings.ts';
import { defineWidget } from './widget.ts';

export const auction = defineWidget({
  kind: 'auction',
  width: 560,
  height: 440,
  accent: '#ffc45e',
  library: {
    order: 32,
    group: 'play',
    name: 'Gift Auction',
    desc: 'Auction anything with gifts. Late bids add overtime; the winner is SOLD! and can fire an in-game action.',
  },
  settings: {
    item: { type: 'text', def: '', okey: 'auction.item' },
    title: { type: 'text', def: '', okey: 'auction.title' },
    /** How long an auction lasts, in seconds. */
    secs: { type: 'number', def: 60, min: 10, max: 1800 },
    /**
     * A new leader in the last seconds sets the clock back to this number of seconds. 0 switches this off.
     */
    snipe: { type: 'number', def: 10, min: 0, max: 60 },
    /** The auction opens when one viewer has bid this many coins. */
    min: { type: 'number', def: 1, min: 1, max: 100000000 },
    /** How long the result is shown, in seconds; 0 until the next bid. */
    gap: { type: 'number', def: 12, min: 0, max: 600 },
    wg: { type: 'game', label: 'common.game' },
    /** The game runs this action when the item is sold. */
    ka: { type: 'action' },
    color: { type: 'color', def: '#ffc45e', accent: true, label: 'common.color' },
    ...createSoundSettings(true),
  },
});
