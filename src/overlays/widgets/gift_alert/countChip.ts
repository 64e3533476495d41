import { createRateLimit, punch, prefersReducedMotion, tween } from '../../kit/kit.ts';

/**
 * The shortest time between two animations of the chip, in ms. If each number of a large combo were animated,
 * the chip would seem to tremble.
 */
const PUNCH_GAP_MS = 75;

/** Creates the chip that counts up to the number of gifts when the card has entered. */
export const createCountChip = (chipElement: HTMLElement, numberElement: HTMLElement) => {
  let stopCounting = (): void => {};
  const write = (count: number): void => {
    numberElement.textContent = `x${count.toLocaleString()}`;
  };

  return {
    write,

    prepare(count: number): void {
      stopCounting();
      chipElement.style.minWidth = '';
      write(count);
      // Reserve the width of the final number. Otherwise the card would grow with each new digit.
      chipElement.style.minWidth = `${chipElement.offsetWidth}px`;
      if (count > 1 && !prefersReducedMotion()) write(1);
    },

    countUp(count: number): void {
      if (count <= 1 || prefersReducedMotion()) {
        write(count);
        punch(chipElement, 1.42, 320);
        return;
      }
      let shownCount = 1;
      const canPunch = createRateLimit(PUNCH_GAP_MS);
      stopCounting = tween(
        Math.min(900, 300 + 240 * Math.log10(count)),
        (eased) => {
          const newCount = Math.max(1, Math.round(1 + (count - 1) * eased));
          if (newCount === shownCount) return;
          shownCount = newCount;
          write(newCount);
          if (canPunch()) punch(chipElement, 1.13, 120);
        },
        {
          done() {
            write(count);
            punch(chipElement, 1.5, 340);
          },
        },
      );
    },
  };
};
