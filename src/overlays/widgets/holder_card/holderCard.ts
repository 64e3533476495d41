import { createLimitedPunch, createCardFlip, counter, find, fitText, repeatShine, replay, createElement } from '../../kit/kit.ts';

export interface Figure {
  /** Where the number starts to climb */
  from?: number;
  to: number;
  /** "×" before a count, a gem behind diamonds */
  kind: 'count' | 'diamonds';
  /** ms */
  duration: number;
}

const times = (value: number): string => `×${Math.round(value).toLocaleString()}`;

/** A card that shows one viewer and one figure, and turns over to the next. `picture` is the well before the words. */
export const holderCard = ({
  label,
  size,
  picture,
}: {
  label: string;
  size: number;
  picture: HTMLElement;
}) => {
  const who = createElement('div', 'who wk-line ink-text', '—');
  who.dir = 'auto';
  const what = createElement('bdi', 'what wk-line ink-text thin');
  const chip = createElement('b', 'figure wk-chip wk-num ink-text thin');
  what.hidden = chip.hidden = true;
  const line = createElement('div', 'line', who);
  const holder = createElement('div', 'holder', picture, createElement('div', 'words', line, createElement('div', 'sub', what, chip)));
  const flash = createElement('i', 'wk-flash');
  const tab = createElement('span', 'wk-line ink-text', label);
  tab.dir = 'auto';
  const sweep = createElement('i', 'wk-sweep');
  const card = find('.card');
  card.append(createElement('div', 'label wk-chip wk-title', tab), holder, sweep, flash);
  repeatShine(sweep, 6500);
  card.style.setProperty('--size', `${size}px`);
  fitText(tab);

  const turn = createCardFlip(holder);
  const punch = createLimitedPunch();
  let count: ((value: number) => void) | undefined;

  return {
    /** The handle's, where a crown may sit */
    line,

    /** Writes the new side. The number is a new one: the last holder's may still be climbing */
    write(sender: string, text: string, figure?: Figure): void {
      who.textContent = `@${sender}`;
      what.textContent = text;
      what.hidden = !text;
      chip.hidden = !figure;
      count = undefined;
      if (figure) {
        const { from = 0, to, kind, duration } = figure;
        const number = createElement('span', '');
        count = counter(number, { from, duration, ...(kind === 'count' && { format: times }) });
        chip.replaceChildren(number);
        if (kind === 'diamonds') chip.append(createElement('i', 'wk-gem'));
        count(to);
      }
      fitText(who);
    },

    /** Another holder: `paint` reads what it writes when the card stands edge-on */
    turnTo(paint: () => void, after?: () => void): void {
      turn.flipTo(paint, () => {
        replay(flash, 'go');
        if (!chip.hidden) punch(chip, 1.35);
        after?.();
      });
    },

    /** The holder adds to their own figure. A turn that is under way reads it by itself */
    grow(value: number): void {
      if (turn.isPending()) return;
      count?.(value);
      punch(chip, 1.3);
    },

    nudge: (): void => punch(who, 1.08),
  };
};
