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

export interface Option {
  text: string;
  /** 0: nobody can vote for it */
  gift: number;
  color: string;
  /** The score is in diamonds, not in votes */
  hasGem: boolean;
}

export interface OptionRow {
  element: HTMLElement;
  /** Lights once the winner's action has run */
  chip: HTMLElement;
  /** Slides to its place among the rows */
  place(rank: number): void;
  score(points: number, share: number): void;
  /** It has just taken the lead */
  bump(): void;
  /** What it is now: in the lead, the winner or beaten */
  become(state: 'lead' | 'won' | 'lost' | ''): void;
}

/** Design pixels from one row to the next */
export const PITCH = 72;

/** One answer of the poll, which keeps its row while it overtakes others. */
export const optionRow = (number: number, { text, gift, color, hasGem }: Option): OptionRow => {
  const badge = createElement('span', 'badge', String(number));
  const label = createElement('b', 'label wk-line', text);
  label.dir = 'auto';
  const giftLabel = createElement('span', 'gift wk-line');
  const fill = createElement('i', 'fill');
  const count = createElement('span', 'wk-num');
  const share = createElement('span', 'share wk-num');
  const chip = createElement('span', 'wk-ingame', t('common.ingame'));
  const card = createElement(
    'div',
    'card wk-row',
    createElement('span', 'sun', createElement('span', 'wk-rays')),
    badge,
    createElement('div', 'words', label, giftLabel),
    createElement('div', 'track wk-track', fill),
    createElement('div', 'count ink-text thin', count, ...(hasGem ? [createElement('i', 'wk-gem')] : [])),
    share,
    createElement('div', 'tags', chip, createElement('span', 'winner wk-plate wk-fun', t('gift_vote.winner'))),
  );
  const element = createElement('div', 'option wk-scope', card);
  element.style.setProperty('--c', color);
  const climb = counter(count, { format: fmtN, duration: 420 });
  const mayBump = createRateLimit(500);

  let picture = '';
  onGiftInfo(gift, ({ name, image }) => {
    giftLabel.textContent ||= name;
    fitText(label, 0.72);
    if (picture || !image) return;
    picture = image;
    void loadImage(image).then((loaded) => {
      if (!loaded) return;
      badge.replaceChildren(loaded.cloneNode());
      badge.classList.add('art');
    });
  });

  return {
    element,
    chip,
    place(rank) {
      element.style.transform = `translateY(${rank * PITCH}px)`;
    },
    score(points, part) {
      climb(points);
      fill.style.transform = `translateX(${((part - 1) * 100).toFixed(2)}%)`;
      share.textContent = fmtPercent(part);
    },
    bump() {
      if (mayBump()) shot(card, 'bump', 500);
    },
    become(state) {
      element.dataset.state = state;
      card.classList.toggle('hot', state === 'won');
    },
  };
};
