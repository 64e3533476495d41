import { loadImage, replay, createShowTimers } from '../../kit/kit.ts';

const ARRIVE_MS = 180;
/** Degrees to either side, and how far the arm gets for a degree of the wheel */
const SWING = 26;
const GEAR = 0.055;

export interface Showman {
  /** Pops up and tips his hat */
  arrive(): void;
  /** Is there without an entrance */
  appear(): void;
  leave(): void;
  cheer(): void;
  /** Turns the crank: his arm follows the wheel, and rests without one */
  crank(turned?: number): void;
}

/** The man who cranks the wheel, in three pictures that move by themselves. One that is missing stays away. */
export const showman = (rig: HTMLElement): Showman => {
  const steps = createShowTimers();
  const arm = rig.querySelector<HTMLElement>('.arm');
  let cranking = false;
  for (const part of rig.querySelectorAll('img')) {
    const address = part.dataset['src'] ?? '';
    void loadImage(address).then((image) => {
      if (image) part.src = address;
    });
  }

  return {
    arrive() {
      rig.classList.remove('cheer');
      steps.clear();
      steps.schedule(ARRIVE_MS, () => {
        rig.classList.remove('tucked');
        replay(rig, 'arrive');
      });
    },
    appear: () => rig.classList.remove('tucked'),
    leave() {
      steps.clear();
      rig.classList.remove('arrive', 'cheer');
      rig.classList.add('tucked');
    },
    cheer() {
      rig.classList.remove('arrive');
      replay(rig, 'cheer');
    },
    crank(turned) {
      const turns = turned !== undefined;
      if (!arm || (!turns && !cranking)) return;
      cranking = turns;
      // Between spins the stylesheet lets the arm spring back.
      rig.classList.toggle('cranking', turns);
      arm.style.transform = turns ? `rotate(${(SWING * Math.sin(turned * GEAR)).toFixed(2)}deg)` : '';
    },
  };
};
