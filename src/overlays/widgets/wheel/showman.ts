import { loadImage, replay, createShowTimers } from '../../kit/kit.ts';

const ARRIVE_MS = 180;
/** Degrees to either side, and how far the arm gets for a degree of the wheel */
const MAX_ARM_SWING = 26;
const CRANK_RATE = 0.055;

export interface Showman {
  /** Pops up and tips his hat */
  enter(): void;
  /** Is there without an entrance */
  showInstantly(): void;
  exit(): void;
  cheer(): void;
  /** Turns the crank: his arm follows the wheel, and rests without one */
  crank(wheelTurn?: number): void;
}

/** The man who cranks the wheel, in three pictures that move by themselves. One that is missing stays away. */
export const createShowman = (rig: HTMLElement): Showman => {
  const timers = createShowTimers();
  const arm = rig.querySelector<HTMLElement>('.arm');
  let isCranking = false;
  for (const part of rig.querySelectorAll('img')) {
    const url = part.dataset['src'] ?? '';
    void loadImage(url).then((image) => {
      if (image) part.src = url;
    });
  }

  return {
    enter() {
      rig.classList.remove('cheer');
      timers.clear();
      timers.schedule(ARRIVE_MS, () => {
        rig.classList.remove('tucked');
        replay(rig, 'arrive');
      });
    },
    showInstantly: () => rig.classList.remove('tucked'),
    exit() {
      timers.clear();
      rig.classList.remove('arrive', 'cheer');
      rig.classList.add('tucked');
    },
    cheer() {
      rig.classList.remove('arrive');
      replay(rig, 'cheer');
    },
    crank(wheelTurn) {
      const isTurning = wheelTurn !== undefined;
      if (!arm || (!isTurning && !isCranking)) return;
      isCranking = isTurning;
      // Between spins the stylesheet lets the arm spring back.
      rig.classList.toggle('cranking', isTurning);
      arm.style.transform = isTurning ? `rotate(${(MAX_ARM_SWING * Math.sin(wheelTurn * CRANK_RATE)).toFixed(2)}deg)` : '';
    },
  };
};
