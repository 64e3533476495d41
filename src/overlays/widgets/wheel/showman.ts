import { loadImage, replay, createTimerGroup } from '../../kit/kit.ts';

const ARRIVE_MS = 180;
/**
 * How far the arm swings to either side, in degrees. `CRANK_RATE`: how fast it swings, compared with the
 * wheel.
 */
const MAX_ARM_SWING = 26;
const CRANK_RATE = 0.055;

export interface Showman {
  /** The showman pops up and lifts his hat. */
  enter(): void;
  /** Shows the showman without an animation. */
  showInstantly(): void;
  exit(): void;
  cheer(): void;
  /** Moves the showman's arm according to the rotation of the wheel. Without `wheelTurn`, it rests. */
  crank(wheelTurn?: number): void;
}

/**
 * The showman, who turns the wheel with a crank. His body, his arm and his hat are three pictures. If one of
 * them can't be loaded, it isn't shown.
 */
export const createWheelShowman = (showmanElement: HTMLElement): Showman => {
  const timers = createTimerGroup();
  const arm = showmanElement.querySelector<HTMLElement>('.arm');
  let isTurningWheel = false;
  for (const part of showmanElement.querySelectorAll('img')) {
    const url = part.dataset['src'] ?? '';
    void loadImage(url).then((image) => {
      if (image) part.src = url;
    });
  }

  return {
    enter() {
      showmanElement.classList.remove('cheer');
      timers.clear();
      timers.schedule(ARRIVE_MS, () => {
        showmanElement.classList.remove('tucked');
        replay(showmanElement, 'arrive');
      });
    },
    showInstantly: () => showmanElement.classList.remove('tucked'),
    exit() {
      timers.clear();
      showmanElement.classList.remove('arrive', 'cheer');
      showmanElement.classList.add('tucked');
    },
    cheer() {
      showmanElement.classList.remove('arrive');
      replay(showmanElement, 'cheer');
    },
    crank(wheelTurn) {
      const isTurning = wheelTurn !== undefined;
      if (!arm || (!isTurning && !isTurningWheel)) return;
      isTurningWheel = isTurning;
      // When this class is removed, the stylesheet lets the arm swing back.
      showmanElement.classList.toggle('cranking', isTurning);
      arm.style.transform = isTurning
        ? `rotate(${(MAX_ARM_SWING * Math.sin(wheelTurn * CRANK_RATE)).toFixed(2)}deg)`
        : '';
    },
  };
};
