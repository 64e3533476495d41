import { createRateLimit, punch, prefersReducedMotion, tween } from '../../kit/kit.ts';

/** Without it a combo of hundreds would be punched on every frame, which looks like shaking. */
const PUNCH_GAP_MS = 75;

/** The chip that counts a combo up when its card has landed. */
export const countChip = (chip: HTMLElement, number: HTMLElement) => {
  let stop = (): void => {};
  const write = (count: number): void => {
    number.textContent = `x${count.toLocaleString()}`;
  };

  return {
    write,

    prepare(count: number): void {
      stop();
      chip.style.minWidth = '';
      write(count);
      // As wide as it will get, or each new digit would push the card's edge out.
      chip.style.minWidth = `${chip.offsetWidth}px`;
      if (count > 1 && !prefersReducedMotion()) write(1);
    },

    countUp(count: number): void {
      if (count <= 1 || prefersReducedMotion()) {
        write(count);
        punch(chip, 1.42, 320);
        return;
      }
      let shown = 1;
      const mayPunch = createRateLimit(PUNCH_GAP_MS);
      stop = tween(
        Math.min(900, 300 + 240 * Math.log10(count)),
        (eased) => {
          const value = Math.max(1, Math.round(1 + (count - 1) * eased));
          if (value === shown) return;
          shown = value;
          write(value);
          if (mayPunch()) punch(chip, 1.13, 120);
        },
        {
          done() {
            write(count);
            punch(chip, 1.5, 340);
          },
        },
      );
    },
  };
};
