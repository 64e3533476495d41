import { soundSettings } from './soundSettings.ts';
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
    auto: { type: 'switch', def: true, labels: { off: 'common.optAlwaysOn' }, label: 'common.autoHide' },
    hold: { type: 'number', def: 2600, min: 800, max: 60000, label: 'common.hold' },
    per: {
      type: 'choice',
      def: 'combo',
      options: ['combo', 'gift'],
      labels: { combo: 'common.optCombo', gift: 'common.optGift' },
      label: 'common.per',
    },
    queue: { type: 'switch', def: true, label: 'common.queue' },
    who: { type: 'switch', def: true, label: 'common.who' },
    color: { type: 'color', def: '#ffc45e', accent: true },
    ...soundSettings(true),
    n: { type: 'number', def: 2, hidden: true },
    gift: { type: 'gift', def: 0, hidden: true },
    min: { type: 'number', def: 0, min: 0, max: 100000000, hidden: true },
    wg: { type: 'game', hidden: true },
  },
});
