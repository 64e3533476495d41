import { CASE_PRIZES, caseOpen } from './caseOpen.ts';
import { coinFlip } from './coinFlip.ts';
import { PLINKO_PRIZES, plinko } from './plinko.ts';
import { SLOT_PRIZES, slots } from './slots.ts';
import { WHEEL_PRIZES, wheel } from './wheel.ts';
import type { Widget } from './widget.ts';

/** What one prize can have besides its name, its weight and its action. */
type PrizeField = 'color' | 'picture' | 'symbol';

export interface PrizeWidget {
  /** How many prizes, and how many a new widget has. */
  minCount: number;
  maxCount: number;
  defaultCount: number;
  /** The overlay texts that name the prizes of a new widget, in their order. */
  nameKeys: readonly string[];
  fields: readonly PrizeField[];
  /** How rare a prize is shows on the stream. */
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

/** The widgets that draw one of several prizes, by kind. They keep each in `t1`, `w1`, `a1`, `c1`, `i1` and `y1`. */
export const prizeWidgets: ReadonlyMap<string, PrizeWidget> = new Map([
  describePrizeWidget(wheel, WHEEL_PRIZES, { fields: ['color'] }),
  describePrizeWidget(caseOpen, CASE_PRIZES, { fields: ['picture'], showsRarity: true }),
  describePrizeWidget(plinko, PLINKO_PRIZES, { fields: ['color'] }),
  describePrizeWidget(slots, SLOT_PRIZES, { fields: ['picture', 'symbol'] }),
  describePrizeWidget(coinFlip, ['coin_flip.heads', 'coin_flip.tails'], { fields: ['color'] }),
]);
