import type { giftLeaderboard } from '../../../shared/widgets/giftLeaderboard.ts';
import type { SettingValues } from '../../../shared/widgets/widget.ts';
import { find, fitText, persistState, pickForViewers, preview, createAmountBatches } from '../../kit/kit.ts';
import { boardCrown } from './boardCrown.ts';
import { boardPodium } from './podium.ts';
import { boardRows } from './rows.ts';
import { scores } from './scores.ts';
import { type Seat, showClimb, throwGain } from './seat.ts';

/** How often a viewer's "+N" flies at most, ms */
const POP_GAP = 650;
/** A row arrives before the next change sends it on: in a storm of gifts none would ever stand in its place. ms */
const PAINT_GAP = 600;
const PODIUM = 3;

const SAMPLE = [
  'your_top_fan',
  'comet.watcher',
  'topdonor_fan',
  'luneee',
  'nightowl99',
  'mossy.jay',
  'sunny_xo',
  'pixelpear',
  'rocket_newt',
  'lucky_lou',
];

type Settings = SettingValues<typeof giftLeaderboard.settings>;

/** What viewers see before the first gift. */
const dress = ({ title, count, layout, avatars }: Settings): void => {
  const isPodium = layout === 'podium';
  const board = find('.board');
  board.classList.toggle('on-podium', isPodium);
  board.classList.toggle('faceless', !avatars);
  const listed = isPodium ? count - PODIUM : count;
  board.classList.toggle('dense', listed > 6);
  board.style.setProperty('--rows', String(listed));
  const heading = find('.title span');
  heading.textContent = title;
  fitText(heading);
};

export interface Leaderboard {
  score(who: string, points: number, picture?: string): void;
}

/** The board of the gift and the like leaderboard. `mark` is the class of what it counts: a gem or a heart. */
export const leaderboard = (config: Settings, mark: string): Leaderboard => {
  const { count } = config;
  const empty = find('.waiting');
  const isPodium = config.layout === 'podium';
  const pictures = new Map<string, string>();
  const pictureOf = (who: string): string | undefined => pictures.get(who);
  const standing = scores(count);
  const rows = boardRows(find('.rows'), mark, pictureOf);
  const podium = isPodium
    ? boardPodium(find('.podium'), { mark, pictureOf, scoreOf: standing.scoreOf })
    : undefined;
  const seatOf = (who: string): Seat | undefined => podium?.seatOf(who) ?? rows.seatOf(who);
  const crown = boardCrown(seatOf);
  let isSample = false;

  const gains = createAmountBatches<string>(POP_GAP, (who, amount) => {
    const seat = seatOf(who);
    if (seat) throwGain(seat, amount, mark);
  });

  /** Still: what stands there is no news */
  const paint = (isStill: boolean): void => {
    const { places, isTakeover } = standing.standings();
    const [leader] = places;
    if (!leader) return;
    empty.hidden = true;
    podium?.show(places.slice(0, PODIUM), isStill);
    rows.show(isPodium ? places.slice(PODIUM) : places, isStill);
    crown.put(leader.who, isTakeover, isStill);
    if (isStill) return;
    for (const { who, hasClimbed, gain } of places) {
      const seat = hasClimbed && seatOf(who);
      if (seat) showClimb(seat);
      gains.add(who, gain);
    }
  };

  const changes = createAmountBatches<'board'>(PAINT_GAP, () => paint(false));

  const endSample = (): void => {
    isSample = false;
    standing.clear();
    rows.clear();
    podium?.clear();
    crown.hide();
  };

  dress(config);
  if (preview) {
    isSample = true;
    for (const [i, who] of SAMPLE.slice(0, count).entries()) standing.add(who, Math.round(4200 / 1.55 ** i));
    paint(true);
  }

  persistState({
    save(isCopy) {
      const all = standing.all(isCopy);
      return { all, pictures: pickForViewers(pictures, all) };
    },
    restore(told) {
      for (const [who, picture] of told.pictures) pictures.set(who, picture);
      standing.goOn(told.all);
      paint(true);
    },
  });

  return {
    score(who, points, picture) {
      if (isSample) endSample();
      if (picture) pictures.set(who, picture);
      standing.add(who, points);
      changes.add('board', 1);
    },
  };
};
