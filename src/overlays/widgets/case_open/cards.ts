import { RARITIES } from '../../../shared/widgets/prizeColors.ts';
import { type PrizeEntry, fitLines, params, getRarityLevels, createElement } from '../../kit/kit.ts';
import { CARD_COUNT } from './spin.ts';

export interface CasePrize extends PrizeEntry {
  /** From 0 for common to 5 for the rarest. It depends only on the odds. */
  rarity: number;
}

/** Adds the rarity to each prize. The color is that of the rarity, unless the streamer has chosen one. */
export const createCasePrizes = (entries: readonly PrizeEntry[]): CasePrize[] => {
  const hasNoWeights = entries.every((entry) => entry.weight === 0);
  const rarities = getRarityLevels(entries.map((entry) => entry.weight));
  return entries.map((entry, i) => {
    const rarity = rarities[i] ?? 0;
    return {
      ...entry,
      text: params.get(`t${i + 1}`) ?? entry.text,
      weight: hasNoWeights ? 1 : entry.weight,
      color: entry.color || (RARITIES[rarity] ?? RARITIES[0]).color,
      rarity,
    };
  });
};

/** The cards that run past the marker. */
export interface CardStrip {
  cards: readonly HTMLElement[];
  /** Shows another prize on a card. */
  setPrize(card: number, prize: CasePrize): void;
  /** Fits the prizes' names to cards of this size, in px. */
  fitNames(cardWidth: number, reelHeight: number): void;
}

export const createCardStrip = (container: HTMLElement, prizes: readonly CasePrize[]): CardStrip => {
  const cards = Array.from({ length: CARD_COUNT }, () =>
    createElement('div', 'card wk-scope', new Image(), createElement('div', 'name ink-text thin')),
  );
  const fontSizes = new Map<string, number>();
  const shownPrizes: CasePrize[] = [];

  const setPrize: CardStrip['setPrize'] = (i, prize) => {
    const card = cards[i];
    const picture = card?.querySelector('img');
    const name = card?.querySelector<HTMLElement>('.name');
    if (!card || !picture || !name) return;
    shownPrizes[i] = prize;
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
    name.style.fontSize = prize.img ? '' : `${fontSizes.get(prize.text) ?? 0}px`;
  };
  for (const i of cards.keys()) {
    const prize = prizes[i % prizes.length];
    if (prize) setPrize(i, prize);
  }
  container.append(...cards);

  return {
    cards,
    setPrize,
    fitNames(cardWidth, reelHeight) {
      // These font sizes are only used on cards without a picture, where the prize's name fills the card.
      for (const { text } of prizes) {
        const limits = {
          maxFontSize: 0.22 * cardWidth,
          minFontSize: 0.12 * cardWidth,
          width: 0.86 * cardWidth,
          height: 0.6 * reelHeight,
          outlineShare: 0.15,
        };
        fontSizes.set(text, Math.max(7, fitLines(text, limits)?.fontSize ?? 0.135 * cardWidth));
      }
      for (const [i, prize] of shownPrizes.entries()) setPrize(i, prize);
    },
  };
};
