import { CASE_PRIZES, caseOpen } from './caseOpen.ts';
import { coinFlip } from './coinFlip.ts';
import { PLINKO_PRIZES, plinko } from './plinko.ts';
import { SLOT_PRIZES, slots } from './slots.ts';
import { WHEEL_PRIZES, wheel } from './wheel.ts';
import type { Widget } from './widget.ts';

/** What the streamer can choose for each prize, besides its name, its weight and its action. */
type PrizeField = 'color' | 'picture' | 'symbol';

export interface PrizeWidgetInfo {
  /** The lowest and the highest number of prizes, and the number in a new widget. */
  minPrizeCount: number;
  maxPrizeCount: number;
  defaultPrizeCount: number;
  /** The default names of the prizes, as keys of the overlay texts. */
  defaultNameKeys: readonly string[];
  editableFields: readonly PrizeField[];
  /** The widget shows how rare a prize is. */
  showsRarity?: true;
}

const createPrizeWidgetEntry = (
  { kind, settings }: Widget,
  defaultNameKeys: readonly string[],
  otherFields: Pick<PrizeWidgetInfo, 'editableFields' | 'showsRarity'>,
): [string, PrizeWidgetInfo] => {
  const { n } = settings;
  const {
    min = 2,
    max = defaultNameKeys.length,
    def,
  } = n?.type === 'number' ? n : { def: defaultNameKeys.length };
  return [
    kind,
    { minPrizeCount: min, maxPrizeCount: max, defaultPrizeCount: def, defaultNameKeys, ...otherFields },
  ];
};

/**
 * The widgets that pick one of several prizes at random, by their kind. The settings of prize 1 are `t1`
 * (name), `w1` (weight), `a1` (action), `c1` (color), `i1` (picture) and `y1` (symbol).
 */
export const prizeWidgets: ReadonlyMap<string, PrizeWidgetInfo> = new Map([
  createPrizeWidgetEntry(wheel, WHEEL_PRIZES, { editableFields: ['color'] }),
  createPrizeWidgetEntry(caseOpen, CASE_PRIZES, { editableFields: ['picture'], showsRarity: true }),
  createPrizeWidgetEntry(plinko, PLINKO_PRIZES, { editableFields: ['color'] }),
  createPrizeWidgetEntry(slots, SLOT_PRIZES, { editableFields: ['picture', 'symbol'] }),
  createPrizeWidgetEntry(coinFlip, ['coin_flip.heads', 'coin_flip.tails'], { editableFields: ['color'] }),
]);
