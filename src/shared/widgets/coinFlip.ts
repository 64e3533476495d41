import { createSoundSettings } from './soundSettings.ts';
import { defineWidget } from './widget.ts';

export const coinFlip = defineWidget({
  kind: 'coin_flip',
  width: 420,
  height: 460,
  accent: '#ffc45e',
  library: {
    order: 21,
    group: 'play',
    name: 'Coin Flip',
    desc: 'A gift flips a big 3D coin. Heads or tails wins, and each side can fire an in-game action.',
  },
  settings: {
    /** Hides the widget while it has nothing to show. */
    auto: { type: 'switch', def: true, labels: { off: 'common.optAlwaysOn' }, label: 'common.autoHide' },
    /** How long the result is shown, in ms. */
    hold: { type: 'number', def: 2600, min: 800, max: 60000, label: 'common.hold' },
    /** What flips the coin: each finished streak, or each single gift. */
    per: {
      type: 'choice',
      def: 'combo',
      options: ['combo', 'gift'],
      labels: { combo: 'common.optCombo', gift: 'common.optGift' },
      label: 'common.per',
    },
    /** Whether a gift that comes while the coin is in the air starts the next flip. If not, it is ignored. */
    queue: { type: 'switch', def: true, label: 'common.queue' },
    /** Names the viewer who flips the coin. */
    who: { type: 'switch', def: true, label: 'common.who' },
    color: { type: 'color', def: '#ffc45e', accent: true },
    ...createSoundSettings(true),
    n: { type: 'number', def: 2, hidden: true },
    /** The gift that flips the coin; 0 for any. */
    gift: { type: 'gift', def: 0, hidden: true },
    /** Only used if any gift flips the coin (`gift` is 0): how many diamonds a streak must be worth. */
    min: { type: 'number', def: 0, min: 0, max: 100000000, hidden: true },
    wg: { type: 'game', hidden: true },
  },
});
