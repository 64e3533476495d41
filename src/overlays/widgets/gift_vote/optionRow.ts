import {
  createRateLimit,
  counter,
  fitText,
  fmtN,
  fmtPercent,
  onGiftInfo,
  loadImage,
  shot,
  t,
  createElement,
} from '../../kit/kit.ts';

export interface PollOption {
  text: string;
  /** TikTok's id of the gift that votes for this option; 0 if there is none. */
  gift: number;
  color: string;
  /** If true, the score is in diamonds, and a diamond is shown beside it. */
  countsDiamonds: boolean;
}

export interface OptionRow {
  element: HTMLElement;
  /** The IN GAME chip. It lights up when the game has run the winner's action. */
  chip: HTMLElement;
  /** Moves the row to its place; 0 is the top. */
  moveTo(rank: number): void;
  /** Shows the points, and their share of all points, from 0 to 1. */
  showScore(points: number, share: number): void;
  /** Plays a short animation, because the option has taken the lead. */
  bump(): void;
  /** Shows whether the option leads, has won or has lost. */
  setState(state: 'lead' | 'won' | 'lost' | ''): void;
}

/** The distance from one row to the next, in design pixels. */
export const ROW_DISTANCE = 72;

/** Creates the row of an option. When the order changes, rows move to their new places. */
export const createOptionRow = (
  number: number,
  { text, gift, color, countsDiamonds }: PollOption,
): OptionRow => {
  const badge = createElement('span', 'badge', String(number));
  const textElement = createElement('b', 'label wk-line', text);
  textElement.dir = 'auto';
  const giftElement = createElement('span', 'gift wk-line');
  const barFill = createElement('i', 'fill');
  const countElement = createElement('span', 'wk-num');
  const shareElement = createElement('span', 'share wk-num');
  const chip = createElement('span', 'wk-ingame', t('common.ingame'));
  const card = createElement(
    'div',
    'card wk-row',
    createElement('span', 'sun', createElement('span', 'wk-rays')),
    badge,
    createElement('div', 'words', textElement, giftElement),
    createElement('div', 'track wk-track', barFill),
    createElement(
      'div',
      'count ink-text thin',
      countElement,
      ...(countsDiamonds ? [createElement('i', 'wk-gem')] : []),
    ),
    shareElement,
    createElement(
      'div',
      'tags',
      chip,
      createElement('span', 'winner wk-plate wk-fun', t('gift_vote.winner')),
    ),
  );
  const element = createElement('div', 'option wk-scope', card);
  element.style.setProperty('--c', color);
  const showPoints = counter(countElement, { format: fmtN, duration: 420 });
  const canBump = createRateLimit(500);

  let pictureUrl = '';
  onGiftInfo(gift, ({ name, image }) => {
    giftElement.textContent ||= name;
    fitText(textElement, 0.72);
    if (pictureUrl || !image) return;
    pictureUrl = image;
    void loadImage(image).then((loaded) => {
      if (!loaded) return;
      badge.replaceChildren(loaded.cloneNode());
      badge.classList.add('art');
    });
  });

  return {
    element,
    chip,
    moveTo(rank) {
      element.style.transform = `translateY(${rank * ROW_DISTANCE}px)`;
    },
    showScore(points, share) {
      showPoints(points);
      barFill.style.transform = `translateX(${((share - 1) * 100).toFixed(2)}%)`;
      shareElement.textContent = fmtPercent(share);
    },
    bump() {
      if (canBump()) shot(card, 'bump', 500);
    },
    setState(state) {
      element.dataset.state = state;
      card.classList.toggle('hot', state === 'won');
    },
  };
};
