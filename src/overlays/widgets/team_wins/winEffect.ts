import { type ParticleField, burstPresets, createGoldStarBurst, mixHex, shot } from '../../kit/kit.ts';
import type { Side } from './score.ts';

/** Plays the effects of a won round: the winner's half flashes, and pushes the board towards the loser. */
export const createWinEffect = (
  board: HTMLElement,
  teamElements: readonly HTMLElement[],
  particleField: ParticleField,
) => {
  const versusElement = board.querySelector('.versus');
  const throwStars = createGoldStarBurst(particleField);

  return (side: Side, color: string): void => {
    shot(teamElements[side], 'flash', 500);
    board.style.setProperty('--way', side === 0 ? '1' : '-1');
    shot(board, 'shoved', 460);
    shot(versusElement, 'hits', 1150);

    const { left, top, width, height } = board.getBoundingClientRect();
    const [x, y] = [left + width / 2, top + height / 2];
    const lightColor = mixHex(color, '#ffffff', 0.45);
    const angle = side === 0 ? 0 : Math.PI;
    particleField.burst(x, y, { ...burstPresets.ring, life: 520 });
    particleField.burst(x, y, {
      ...burstPresets.sparks,
      count: 16,
      angle,
      spread: 2.2,
      life: [260, 480],
      colors: [lightColor, '#ffffff', color],
    });
    throwStars(x, y, {
      count: 10,
      angle,
      spread: 2.6,
      life: [500, 850],
      colors: [lightColor, '#ffffff', '#ffd75e'],
    });
  };
};
