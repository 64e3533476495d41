import {
  createRateLimit,
  compact,
  counter,
  fitText,
  onGiftInfo,
  isDark,
  runNowAndOnResize,
  setAvatar,
  setGiftPicture,
  shot,
  createElement,
} from '../../kit/kit.ts';
import type { Supporter } from '../gift_sides/supporters.ts';
import type { Team } from './teams.ts';

export interface TeamPlate {
  element: HTMLElement;
  /** The part that must not cover the clock. */
  plate: HTMLElement;
  showScore(points: number, rank: 'lead' | 'trail' | ''): void;
  bump(): void;
  /** Shows the viewer who has given most to this team. */
  showTopSupporter(supporter: (Supporter & { points: number }) | undefined, isAnimated?: boolean): void;
}

/** The smallest scale of the name, and of the whole plate. */
const MIN_NAME_SCALE = 0.75;
const MIN_NAME_PANEL_SCALE = 0.6;
const COUNT_UP_MS = 420;

const createGem = (): HTMLElement => createElement('i', 'wk-gem');

/** A team's name, gift and score. Below them is the viewer who has given most. */
export const createTeamPlate = (
  side: 'a' | 'b',
  { name, gift: giftId, look: { color } }: Team,
  giftPromptElement: HTMLElement,
): TeamPlate => {
  const giftElement = createElement('span', 'well wk-well round contain');
  const nameElement = createElement('bdi', 'name wk-fun wk-line', name);
  const scoreElement = createElement('b', 'wk-num');
  const namePanel = createElement(
    'div',
    'plate wk-chip',
    giftElement,
    nameElement,
    createElement('span', 'score', scoreElement, createGem()),
  );
  const supporterPicture = new Image();
  const supporterName = createElement('bdi', 'wk-line');
  const supporterScore = createElement('b', 'wk-num');
  const supporterElement = createElement(
    'div',
    'fan',
    createElement('span', 'wk-well round', supporterPicture),
    supporterName,
    createElement('span', 'score', supporterScore, createGem()),
  );
  const element = createElement('div', `team ${side} wk-scope`, namePanel, supporterElement);
  for (const colored of [element, giftPromptElement]) {
    colored.style.setProperty('--c', color);
    colored.classList.toggle('pale', !isDark(color, 0.5));
  }
  // Count up quickly: the name can't be fitted before the score has its final width.
  const animateScore = counter(scoreElement, { format: compact, duration: COUNT_UP_MS });
  const canBump = createRateLimit(200);

  /** Makes the name fit beside the score: first the name gets smaller, then the whole plate. */
  const fitNamePanel = (): void => {
    namePanel.style.fontSize = '';
    fitText(nameElement, MIN_NAME_SCALE);
    const fontSize = Number.parseFloat(getComputedStyle(namePanel).fontSize);
    for (
      let scale = 0.92;
      scale > MIN_NAME_PANEL_SCALE && nameElement.scrollWidth > nameElement.clientWidth + 1;
      scale -= 0.08
    ) {
      namePanel.style.fontSize = `${(scale * fontSize).toFixed(1)}px`;
      fitText(nameElement, MIN_NAME_SCALE);
    }
  };
  runNowAndOnResize(fitNamePanel);
  let shownSupporterId = '';
  let shownLength = 0;

  onGiftInfo(giftId, (giftInfo) => {
    setGiftPicture(giftElement, giftInfo.image);
    const picture = createElement('span', 'wk-well round contain');
    setGiftPicture(picture, giftInfo.image);
    giftPromptElement.replaceChildren(picture, createElement('bdi', 'wk-line', giftInfo.name || name));
  });

  return {
    element,
    plate: namePanel,
    showScore(points, rank) {
      animateScore(points);
      const { length } = compact(points);
      // Each additional digit takes space from the name.
      if (length !== shownLength) setTimeout(fitNamePanel, COUNT_UP_MS + 50);
      shownLength = length;
      element.dataset.standing = rank;
    },
    bump() {
      if (canBump()) shot(namePanel, 'bump', 340);
    },
    showTopSupporter(supporter, isAnimated = true) {
      supporterElement.classList.toggle('on', supporter !== undefined);
      if (!supporter) {
        shownSupporterId = '';
        return;
      }
      supporterName.textContent = `@${supporter.name.replace(/^@/, '')}`;
      supporterScore.textContent = compact(supporter.points);
      if (shownSupporterId === supporter.who) return;
      shownSupporterId = supporter.who;
      setAvatar(supporterPicture, supporter.avatar, supporter.name);
      if (isAnimated) shot(supporterElement, 'pop', 450);
    },
  };
};
