import type { giftLeaderboard } from '../../../shared/widgets/giftLeaderboard.ts';
import type { SettingValues } from '../../../shared/widgets/widget.ts';
import {
  find,
  fitText,
  registerRestorableState,
  filterByViewers,
  preview,
  createThrottledSums,
} from '../../kit/kit.ts';
import { createLeaderCrown } from './leaderCrown.ts';
import { createPodium } from './podium.ts';
import { createLeaderboardRows } from './rows.ts';
import { createStandings } from './standings.ts';
import { type EntryElements, showClimbArrow, throwGain } from './entryElements.ts';

/** The shortest time between two texts such as +50 for the same viewer, in ms. */
const POP_GAP = 650;
/**
 * The shortest time between two updates of the board, in ms. Moving rows need this long to arrive. With more
 * updates, they would never stand still in a rush of gifts.
 */
const UPDATE_GAP_MS = 600;
const PODIUM_PLACES = 3;

/** The viewers in previews. */
const SAMPLE_VIEWERS = [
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

/** Prepares the empty board. */
const setUpBoard = ({ title, count, layout, avatars }: Settings): void => {
  const isPodium = layout === 'podium';
  const board = find('.board');
  board.classList.toggle('on-podium', isPodium);
  board.classList.toggle('faceless', !avatars);
  const rowCount = isPodium ? count - PODIUM_PLACES : count;
  board.classList.toggle('dense', rowCount > 6);
  board.style.setProperty('--rows', String(rowCount));
  const heading = find('.title span');
  heading.textContent = title;
  fitText(heading);
};

/** A leaderboard. `addPoints` adds to a viewer's score, and remembers the profile picture if there is one. */
export interface Leaderboard {
  addPoints(who: string, points: number, picture?: string): void;
}

/**
 * Creates the board for the gift leaderboard and the like leaderboard. `symbolClass` is the CSS class of the
 * symbol beside the scores: a diamond or a heart.
 */
export const createLeaderboard = (config: Settings, symbolClass: string): Leaderboard => {
  const { count } = config;
  const waitingElement = find('.waiting');
  const isPodium = config.layout === 'podium';
  const pictures = new Map<string, string>();
  const getPicture = (who: string): string | undefined => pictures.get(who);
  const standings = createStandings(count);
  const rows = createLeaderboardRows(find('.rows'), symbolClass, getPicture);
  const podium = isPodium
    ? createPodium(find('.podium'), { symbolClass, getPicture, getScore: standings.getScore })
    : undefined;
  const getElements = (who: string): EntryElements | undefined =>
    podium?.getElements(who) ?? rows.getElements(who);
  const leaderCrown = createLeaderCrown(getElements);
  /** Whether the viewers of the preview are still shown. They disappear with the first real event. */
  let isSample = false;

  const gainTexts = createThrottledSums<string>(POP_GAP, (who, amount) => {
    const elements = getElements(who);
    if (elements) throwGain(elements, amount, symbolClass);
  });

  /**
   * Shows the present standings. With `isStill`, nothing is animated, because viewers have already seen these
   * standings.
   */
  const updateBoard = (isStill: boolean): void => {
    const { entries, hasNewLeader } = standings.readChanges();
    const [leader] = entries;
    if (!leader) return;
    waitingElement.hidden = true;
    podium?.show(entries.slice(0, PODIUM_PLACES), isStill);
    rows.show(isPodium ? entries.slice(PODIUM_PLACES) : entries, isStill);
    leaderCrown.placeOn(leader.who, hasNewLeader, isStill);
    if (isStill) return;
    for (const { who, hasClimbed, gain } of entries) {
      const elements = hasClimbed && getElements(who);
      if (elements) showClimbArrow(elements);
      gainTexts.add(who, gain);
    }
  };

  const boardUpdates = createThrottledSums<'board'>(UPDATE_GAP_MS, () => updateBoard(false));

  const removeSample = (): void => {
    isSample = false;
    standings.clear();
    rows.clear();
    podium?.clear();
    leaderCrown.hide();
  };

  setUpBoard(config);
  if (preview) {
    isSample = true;
    for (const [i, who] of SAMPLE_VIEWERS.slice(0, count).entries())
      standings.add(who, Math.round(4200 / 1.55 ** i));
    updateBoard(true);
  }

  registerRestorableState({
    save(isBackup) {
      const all = standings.save(isBackup);
      return { all, pictures: filterByViewers(pictures, all) };
    },
    restore(saved) {
      for (const [who, picture] of saved.pictures) pictures.set(who, picture);
      standings.restore(saved.all);
      updateBoard(true);
    },
  });

  return {
    addPoints(who, points, picture) {
      if (isSample) removeSample();
      if (picture) pictures.set(who, picture);
      standings.add(who, points);
      boardUpdates.add('board', 1);
    },
  };
};
