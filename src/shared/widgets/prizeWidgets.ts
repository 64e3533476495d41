import { CASE_PRIZES, caseOpen } from './caseOpen.ts';
import { coinFlip } from './coinFlip.ts';
import { PLINKO_PRIZES, plinko } from './plinko.ts';
import { SLOT_PRIZES, slots } from './slots.ts';
import { WHEEL_PRIZES, wheel } from './wheel.ts';
import type { Widget } from './widget.ts';

/** What the streamer can choose for each prize, besides its name, its weight and its action. */
type PrizeField = 'color' | 'picture' | 'symbol';

export interface PrizeWidget {
  /** The lowest and the highest number of prizes, and the number in a new widget. */
  minCount: number;
  maxCount: number;
  defaultCount: number;
  /** The default names of the prizes, as keys of the overlay texts. */
  nameKeys: readonly string[];
  fields: readonly PrizeField[];
  /** The widget shows how rare a prize is. */
  showsRarity?: true;
}

const describePrizeWidget = (
  { kind, settings }: Widget,
  nameKeys: readonly string[],
  otherFields: Pick<PrizeWidget, 'fields' | 'showsRarity'>,
): [string, PrizeWidget] => {
  const { n } = settings;
  const { min = 2, max = nameKeys.length, def } = n?.type === 'number' ? n : { def: nameKeys.length };
  return [kind, { minCount: min, maxCount: max, defaultCount: def, nameKeys, ...otherFields }];
};

/**
 * The widgets that pick one of several prizes at random, by their kind. The settings of prize 1 are `t1`
 * (name), `w1` (weight), `a1` (action), `c1` (color), `i1` (picture) and `y1` (symbol).
 */
export const prizeWidgets: ReadonlyMap<string, PrizeWidget> = new Map([
  describePrizeWidget(wheel, WHEEL_PRIZES, { fields: ['color'] }),
  describePrizeWidget(caseOpen, CASE_PRIZES, { fields: ['picture'], showsRarity: true }),
  describePrizeWidget(plinko, PLINKO_PRIZES, { fields: ['color'] }),
  describePrizeWidget(slots, SLOT_PRIZES, { fields: ['picture', 'symbol'] }),
  describePrizeWidget(coinFlip, ['coin_flip.heads', 'coin_flip.tails'], { fields: ['color'] }),
]);
