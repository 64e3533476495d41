import { replay } from '../../kit/kit.ts';
import type { Side } from './score.ts';
import type { teamHalf } from './teamHalf.ts';

const TILT_DEG = 20;

/** The crown leans on the outer edge of the leader's number. It changes heads only through a tie. */
export const leadCrown = (crown: HTMLElement, halves: readonly ReturnType<typeof teamHalf>[]) => {
  const hat = crown.firstElementChild;
  let wearer: Side | null = null;

  const follow = (glides: boolean): void => {
    if (wearer === null) return;
    const number = halves[wearer]?.numberBox();
    if (!number) return;
    const out = wearer === 0 ? -1 : 1;
    const width = 0.46 * number.height;
    const x = number.x + out * (number.width / 2 + 0.06 * width) - width / 2;
    const y = number.y - number.height / 2 + 0.17 * number.height - 0.62 * width;
    crown.classList.toggle('glides', glides);
    crown.style.width = `${width}px`;
    crown.style.transform = `translate(${x}px, ${y}px) rotate(${out * TILT_DEG}deg)`;
  };

  return {
    follow,
    give(leader: Side | null, isAnimated: boolean): void {
      if (leader === wearer) {
        follow(false);
        return;
      }
      hat?.classList.remove('drops', 'tumbles');
      if (leader === null) {
        crown.style.setProperty('--lean', wearer === 0 ? '-25deg' : '25deg');
        if (isAnimated) replay(hat, 'tumbles');
        else crown.classList.remove('on');
        wearer = null;
        return;
      }
      wearer = leader;
      follow(false);
      crown.classList.add('on');
      if (isAnimated) replay(hat, 'drops');
    },
  };
};
