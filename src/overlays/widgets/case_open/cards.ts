import { RARITIES } from '../../../shared/widgets/prizeColors.ts';
import { type PrizeEntry, fitLines, params, raritySteps, createElement } from '../../kit/kit.ts';
import { CARDS } from './run.ts';

export interface CasePrize extends PrizeEntry {
  /** How rare it is, 0 to 5: the odds alone decide it */
  step: number;
}

/** Each prize in its rarity's color, unless it has one of its own. */
export const casePrizes = (entries: readonly PrizeEntry[]): CasePrize[] => {
  const isFlat = entries.every((entry) => entry.weight === 0);
  const steps = raritySteps(entries.map((entry) => entry.weight));
  return entries.map((entry, i) => {
    const step = steps[i] ?? 0;
    return {
      ...entry,
      text: params.get(`t${i + 1}`) ?? entry.text,
      weight: isFlat ? 1 : entry.weight,
      color: entry.color || (RARITIES[step] ?? RARITIES[0]).color,
      step,
    };
  });
};

export interface Strip {
  cards: readonly HTMLElement[];
  /** Puts another prize on a card */
  show(card: number, prize: CasePrize): void;
  /** Fits the names onto cards of this size */
  fit(card: number, reel: number): void;
}

export const buildStrip = (host: HTMLElement, prizes: readonly CasePrize[]): Strip => {
  const cards = Array.from({ length: CARDS }, () =>
    createElement('div', 'card wk-scope', new Image(), createElement('div', 'name ink-text thin')),
  );
  const sizes = new Map<string, number>();
  const shown: CasePrize[] = [];

  const show: Strip['show'] = (i, prize) => {
    const card = cards[i];
    const picture = card?.querySelector('img');
    const name = card?.querySelector<HTMLElement>('.name');
    if (!card || !picture || !name) return;
    shown[i] = prize;
    card.style.setProperty('--c', prize.color);
    card.classList.toggle('bare', !prize.img);
    picture.alt = '';
    picture.hidden = !prize.img;
    picture.onerror = () => {
      picture.hidden = true;
      card.classList.add('bare');
    };
    if (prize.img) picture.src = prize.img;
    name.textContent = prize.text;
    name.style.fontSize = prize.img ? '' : `${sizes.get(prize.text) ?? 0}px`;
  };
  for (const i of cards.keys()) {
    const prize = prizes[i % prizes.length];
    if (prize) show(i, prize);
  }
  host.append(...cards);

  return {
    cards,
    show,
    fit(card, reel) {
      // A name alone has the card for itself.
      for (const { text } of prizes) {
        const room = {
          maxFontSize: 0.22 * card,
          minFontSize: 0.12 * card,
          width: 0.86 * card,
          height: 0.6 * reel,
          outlineShare: 0.15,
        };
        sizes.set(text, Math.max(7, fitLines(text, room)?.fontSize ?? 0.135 * card));
      }
      for (const [i, prize] of shown.entries()) show(i, prize);
    },
  };
};
