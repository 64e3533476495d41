import { type PrizeEntry, find, fitLines, lang, runNowAndOnResize } from '../../kit/kit.ts';
import type { Side } from './toss.ts';

const LABEL_LIMITS = {
  maxFontSize: 24,
  minFontSize: 11,
  width: 88,
  outlineShare: 0.3,
  fontFamily: "'Luckiest Guy', Fredoka, sans-serif",
} as const;
const MIN_FONT_SIZE = 12;

/** Returns the prize of a side, or the side's name if the streamer hasn't set a prize. */
export const getPrizeName = (prize: PrizeEntry, sideName: string): string => prize.text || sideName;

/** Whether the streamer has set a prize whose name isn't just the side's name. */
export const hasPrizeNameOtherThanSide = (prize: PrizeEntry, sideName: string): boolean =>
  prize.text.trim() !== '' && prize.text.trim().toLowerCase() !== sideName.trim().toLowerCase();

/** Creates the two cards that show what each side wins. */
export const createPrizeCards = (
  prizes: readonly PrizeEntry[],
  sideNames: readonly string[],
  colors: readonly string[],
) => {
  const cards = [...document.querySelectorAll<HTMLElement>('.stake')];

  const fillCard = (card: HTMLElement, i: number): void => {
    const prize = prizes[i];
    const sideName = sideNames[i] ?? '';
    if (!prize) return;
    const caption = find('.side', card);
    const label = find('.prize', card);
    const prizeName = getPrizeName(prize, sideName);
    // In some languages, the style turns the text into capitals. These are wider, so measure them.
    const isUppercase = getComputedStyle(label).textTransform === 'uppercase';
    const text = isUppercase ? prizeName.toLocaleUpperCase(lang) : prizeName;
    card.style.setProperty('--c', colors[i] ?? '');
    caption.textContent = sideName;
    caption.hidden = !hasPrizeNameOtherThanSide(prize, sideName);
    const fittedLines = fitLines(text, { ...LABEL_LIMITS, height: caption.hidden ? 62 : 48 });
    label.style.fontSize = `${fittedLines?.fontSize ?? MIN_FONT_SIZE}px`;
    label.textContent = fittedLines ? fittedLines.lines.join('\n') : text;
    label.classList.toggle('wk-line', !fittedLines);
  };
  runNowAndOnResize(() => cards.forEach(fillCard));

  return {
    enter(): void {
      for (const [i, card] of cards.entries()) {
        card.style.setProperty('--late', `${60 + 70 * i}ms`);
        card.classList.add('in');
      }
    },
    /**
     * Removes the entrance animation. Otherwise its last frame would override the style of the winning card.
     */
    endEntrance(): void {
      for (const card of cards) card.classList.remove('in');
    },
    showWinner(winner: Side): void {
      for (const [i, card] of cards.entries()) card.classList.add(i === winner ? 'won' : 'lost');
    },
    clear(): void {
      for (const card of cards) card.classList.remove('won', 'lost');
    },
  };
};
