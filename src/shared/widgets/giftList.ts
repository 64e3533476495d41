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
    /** On which side of the text the gift's picture is. */
    side: { type: 'choice', def: 'left', options: ['left', 'right'] },
    /** The largest font size, in px. */
    size: { type: 'number', def: 44, min: 12, max: 90 },
    color: { type: 'color', def: '#ffffff' },
    /** The width of the text's outline, in px. */
    outline: { type: 'number', def: 2, min: 0, max: 8 },
    /** How dark the shadow is, in percent. */
    shadow: { type: 'number', def: 55, min: 0, max: 100 },
    rows: { type: 'number', def: 3, min: 1, max: 8, hidden: true },
    /** Gives each row a background. */
    plate: { type: 'switch', def: false, hidden: true },
  },
});

/**
 * The picture and the text of the first rows, until the streamer changes them. `text` is a key in
 * `kit/texts/en.json`.
 */
export const DEFAULT_GIFT_LIST_ROWS = [
  { picture: giftPictures.rose, text: 'demo.hammer' },
  { picture: giftPictures.lion, text: 'demo.tnt' },
  { picture: giftPictures.doughnut, text: 'demo.heal' },
] as const;

/** The picture and the text of all further rows, until the streamer changes them. */
export const DEFAULT_FURTHER_GIFT_LIST_ROW = {
  picture: giftPictures.rose,
  text: 'gift_list.action',
} as const;
