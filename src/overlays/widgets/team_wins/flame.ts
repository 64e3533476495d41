import { type ParticleField, replay, shot } from '../../kit/kit.ts';

/**
 * The flame's picture, in one of five sizes. Three won rounds in a row show the second size, six or more the
 * largest.
 */
const getFlamePicture = (streak: number): string => `art/hype/lvl${Math.min(5, streak - 1)}.png`;

/** The flame of a team that has won several rounds in a row. */
export const createStreakFlame = (element: HTMLElement, particleField: ParticleField) => {
  const [sizeElement, picture, streakElement] = ['.size', 'img', '.run'].map((part) =>
    element.querySelector(part),
  ) as [HTMLElement, HTMLImageElement, HTMLElement];
  // Hide a picture that can't be loaded. The number of won rounds stays visible.
  picture.onerror = () => (picture.hidden = true);
  picture.onload = () => (picture.hidden = false);

  const showSmoke = (): void => {
    const { left, top, width, height } = element.getBoundingClientRect();
    const w = element.offsetWidth;
    particleField.burst(left + width / 2, top + height * 0.55, {
      kind: 'circle',
      count: 9,
      spread: 1.4,
      speed: [30, 90],
      gravity: -60,
      size: [0.12 * w, 0.24 * w],
      grow: 0.5 * w,
      life: [600, 900],
      drag: 0.96,
      fade: 0.7,
      colors: ['#9a9aa6', '#c8c8d2', '#6f6f7a'],
    });
  };

  return (streak: number): void => {
    const isLit = element.classList.contains('lit');
    if (streak === 0) {
      if (!isLit) return;
      element.classList.remove('lit');
      replay(element, 'out');
      showSmoke();
      return;
    }
    picture.src = getFlamePicture(streak);
    streakElement.textContent = `×${streak}`;
    element.classList.remove('out');
    element.classList.add('lit');
    if (isLit) shot(sizeElement, 'grows', 520);
  };
};
