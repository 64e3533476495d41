/*
 * Labels the page's `.stake` cards with what each side wins and marks them during a flip. Card,
 * prize, side name and color belong together by index, and `decide` compares that same index with
 * the winning `Side`. `write` sets the texts through `onLayout`, while the returned methods touch
 * only classes and the `--late` delay. `decide` adds its classes without removing old ones, so
 * call `clear` before the next result, or a card can end up both `won` and `lost`.
 */
import { type PrizeEntry, find, fitLines, lang, onLayout } from '../../kit/kit.ts';
import type { Side } from './toss.ts';

const LABEL = { maxFontSize: 24, minFontSize: 11, width: 88, outlineShare: 0.3, fontFamily: "'Luckiest Guy', Fredoka, sans-serif" } as const;
const SMALLEST = 12;

/** A side's prize, or the side itself where the streamer has named none. */
export const labelOf = (prize: PrizeEntry, side: string): string => prize.text || side;

/**
 * Case and outer spaces don't count: " heads " on the side "Heads" gives false, which hides the
 * caption.
 */
export const isNamed = (prize: PrizeEntry, side: string): boolean =>
  prize.text.trim() !== '' && prize.text.trim().toLowerCase() !== side.trim().toLowerCase();

/** The two cards that say beforehand what each side wins. */
export const stakeCards = (
  prizes: readonly PrizeEntry[],
  sides: readonly string[],
  colors: readonly string[],
) => {
  const cards = [...document.querySelectorAll<HTMLElement>('.stake')];

  const write = (card: HTMLElement, i: number): void => {
    const prize = prizes[i];
    const side = sides[i] ?? '';
    if (!prize) return;
    const caption = find('.side', card);
    const label = find('.prize', card);
    const typed = labelOf(prize, side);
    // In some languages the face takes capitals, which are wider.
    const takesCapitals = getComputedStyle(label).textTransform === 'uppercase';
    const text = takesCapitals ? typed.toLocaleUpperCase(lang) : typed;
    card.style.setProperty('--c', colors[i] ?? '');
    caption.textContent = side;
    caption.hidden = !isNamed(prize, side);
    // A hidden caption leaves the prize 62 instead of 48 in height. Without a fit, the text stays
    // unsplit at `SMALLEST`.
    const fit = fitLines(text, { ...LABEL, height: caption.hidden ? 62 : 48 });
    label.style.fontSize = `${fit?.fontSize ?? SMALLEST}px`;
    label.textContent = fit ? fit.lines.join('\n') : text;
    label.classList.toggle('wk-line', !fit);
  };
  onLayout(() => cards.forEach(write));

  return {
    enter(): void {
      for (const [i, card] of cards.entries()) {
        card.style.setProperty('--late', `${60 + 70 * i}ms`);
        card.classList.add('in');
      }
    },
    /** A kept entrance would hold the winner down. */
    settle(): void {
      for (const card of cards) card.classList.remove('in');
    },
    decide(winner: Side): void {
      for (const [i, card] of cards.entries()) card.classList.add(i === winner ? 'won' : 'lost');
    },
    clear(): void {
      for (const card of cards) card.classList.remove('won', 'lost');
    },
  };
};
