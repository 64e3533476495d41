import { CASE_PRIZES, caseOpen } from './caseOpen.ts';
import { coinFlip } from './coinFlip.ts';
import { PLINKO_PRIZES, plinko } from './plinko.ts';
import { SLOT_PRIZES, slots } from './slots.ts';
import { WHEEL_PRIZES, wheel } from './wheel.ts';
import type { Widget } from './widget.ts';

/** What one prize can have besides its name, its weight and its action. */
type PrizePart = 'color' | 'picture' | 'symbol';

export interface PrizeWidget {
  /** How many prizes, and how many a new widget has. */
  least: number;
  most: number;
  count: number;
  /** The overlay texts that name the prizes of a new widget, in their order. */
  names: readonly string[];
  parts: readonly PrizePart[];
  /** How rare a prize is shows on the stream. */
  showsRarity?: true;
}

const prizeWidget = (
  { kind, settings }: Widget,
  names: readonly string[],
  rest: Pick<PrizeWidget, 'parts' | 'showsRarity'>,
): [string, PrizeWidget] => {
  const { n } = settings;
  const { min = 2, max = names.length, def } = n?.type === 'number' ? n : { def: names.length };
  return [kind, { least: min, most: max, count: def, names, ...rest }];
};

/** The widgets that draw one of several prizes, by kind. They keep each in `t1`, `w1`, `a1`, `c1`, `i1` and `y1`. */
export const prizeWidgets: ReadonlyMap<string, PrizeWidget> = new Map([
  prizeWidget(wheel, WHEEL_PRIZES, { parts: ['color'] }),
  prizeWidget(caseOpen, CASE_PRIZES, { parts: ['picture'], showsRarity: true }),
  prizeWidget(plinko, PLINKO_PRIZES, { parts: ['color'] }),
  prizeWidget(slots, SLOT_PRIZES, { parts: ['picture', 'symbol'] }),
  prizeWidget(coinFlip, ['coin_flip.heads', 'coin_flip.tails'], { parts: ['color'] }),
]);
