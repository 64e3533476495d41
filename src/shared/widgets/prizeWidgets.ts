import { caseOpen } from './caseOpen.ts';
import { coinFlip } from './coinFlip.ts';
import { plinko } from './plinko.ts';
import { slots } from './slots.ts';
import { wheel } from './wheel.ts';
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
  prizeWidget(
    wheel,
    [
      'prize.x2gift',
      'prize.shoutout',
      'prize.nothing',
      'prize.freeSkip',
      'prize.doubleDamage',
      'prize.pickSong',
    ],
    { parts: ['color'] },
  ),
  prizeWidget(
    caseOpen,
    [
      'prize.x2gift',
      'prize.shoutout',
      'prize.freeSkip',
      'prize.doubleDamage',
      'prize.pickSong',
      'prize.nothing',
      'prize.instantWin',
      'prize.mysteryBox',
    ],
    { parts: ['picture'], showsRarity: true },
  ),
  prizeWidget(
    plinko,
    [
      'prize.shoutout',
      'prize.x2gift',
      'prize.nothing',
      'prize.jackpot',
      'prize.freeSkip',
      'prize.pickSong',
      'prize.doubleDamage',
      'prize.spinAgain',
      'prize.mysteryBox',
    ],
    { parts: ['color'] },
  ),
  prizeWidget(
    slots,
    [
      'prize.x2gift',
      'prize.shoutout',
      'prize.freeSkip',
      'prize.doubleDamage',
      'prize.pickSong',
      'prize.mysteryBox',
      'prize.instantWin',
      'prize.nothing',
    ],
    { parts: ['picture', 'symbol'] },
  ),
  prizeWidget(coinFlip, ['coin_flip.heads', 'coin_flip.tails'], { parts: ['color'] }),
]);
