import { replay } from '../../kit/kit.ts';
import type { Side } from './score.ts';
import type { createTeamPanel } from './teamPanel.ts';

const TILT_DEG = 20;

/**
 * The leader's crown. It sits on the outer edge of the number. Before the other team can lead, there is a
 * tie, in which no crown is shown.
 */
export const createLeadCrown = (
  crown: HTMLElement,
  teamPanels: readonly ReturnType<typeof createTeamPanel>[],
) => {
  const crownPicture = crown.firstElementChild;
  let crownSide: Side | null = null;

  const placeCrown = (isAnimated: boolean): void => {
    if (crownSide === null) return;
    const numberBounds = teamPanels[crownSide]?.getNumberBounds();
    if (!numberBounds) return;
    const direction = crownSide === 0 ? -1 : 1;
    const width = 0.46 * numberBounds.height;
    const x = numberBounds.x + direction * (numberBounds.width / 2 + 0.06 * width) - width / 2;
    const y = numberBounds.y - numberBounds.height / 2 + 0.17 * numberBounds.height - 0.62 * width;
    crown.classList.toggle('glides', isAnimated);
    crown.style.width = `${width}px`;
    crown.style.transform = `translate(${x}px, ${y}px) rotate(${direction * TILT_DEG}deg)`;
  };

  return {
    placeCrown,
    moveTo(leader: Side | null, isAnimated: boolean): void {
      if (leader === crownSide) {
        placeCrown(false);
        return;
      }
      crownPicture?.classList.remove('drops', 'tumbles');
      if (leader === null) {
        crown.style.setProperty('--lean', crownSide === 0 ? '-25deg' : '25deg');
        if (isAnimated) replay(crownPicture, 'tumbles');
        else crown.classList.remove('on');
        crownSide = null;
        return;
      }
      crownSide = leader;
      placeCrown(false);
      crown.classList.add('on');
      if (isAnimated) replay(crownPicture, 'drops');
    },
  };
};
