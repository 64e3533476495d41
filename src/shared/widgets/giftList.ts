import { giftPictures } from './commonGifts.ts';
import { defineWidget } from './widget.ts';

export const giftList = defineWidget({
  kind: 'gift_list',
  width: 460,
  height: 320,
  accent: '#b18bff',
  library: {
    order: 11,
    group: 'stats',
    name: 'Gift List',
    desc: 'Gift icon + action name rows — show viewers what each gift does.',
  },
  settings: {
    side: { type: 'choice', def: 'left', options: ['left', 'right'] },
    size: { type: 'number', def: 44, min: 12, max: 90 },
    color: { type: 'color', def: '#ffffff' },
    outline: { type: 'number', def: 2, min: 0, max: 8 },
    shadow: { type: 'number', def: 55, min: 0, max: 100 },
    rows: { type: 'number', def: 3, min: 1, max: 8, hidden: true },
    plate: { type: 'switch', def: false, hidden: true },
  },
});

/** What stands in a row until the streamer fills it: a picture beside an overlay text. */
export const GIFT_LIST_ROWS = [
  { picture: giftPictures.rose, text: 'demo.hammer' },
  { picture: giftPictures.lion, text: 'demo.tnt' },
  { picture: giftPictures.doughnut, text: 'demo.heal' },
] as const;

/** In every row after those. */
export const GIFT_LIST_NEXT_ROW = { picture: giftPictures.rose, text: 'gift_list.action' } as const;
