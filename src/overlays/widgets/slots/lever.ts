import {
  animate,
  ease,
  find,
  prefersReducedMotion,
  replay,
  sfx,
  createTimerGroup,
  tween,
} from '../../kit/kit.ts';

/**
 * The center of the knob at rest, and how far it moves down in the first half of a pull. In design pixels.
 */
const KNOB_POSITION = { x: 500, y: 127 };
const HALF_PULL_PX = 154;
/** Where the coin starts to fall, above the machine. */
const COIN_START = { x: 330, y: -44 };
const COIN_FALL_MS = 560;
const COIN_HIT_MS = 260;

export interface Lever {
  /**
   * Drops a coin with the gift's picture onto the knob. This pulls the lever down. `onPulledDown` is called
   * when it has reached its lowest position.
   */
  pull(giftPicture: string | undefined, onPulledDown: () => void): void;
}

export const createLever = (machine: HTMLElement): Lever => {
  const rod = find('.rod', machine);
  const knob = find('.knob', machine);
  const coinElement = find('.token', machine);
  const coinPicture = find<HTMLImageElement>('.token img', machine);
  const timers = createTimerGroup();
  const isMotionReduced = prefersReducedMotion();
  let stopMoving = (): void => {};

  /** Positions of the lever: 1 is at rest, 0 points at the viewer, -1 is pulled down. */
  const setPose = (position: number): void => {
    rod.style.transform = `scaleY(${position.toFixed(3)})`;
    knob.style.transform = `translateY(${((1 - position) * HALF_PULL_PX).toFixed(1)}px) scale(${(1 + 0.16 * (1 - position * position)).toFixed(3)})`;
  };

  const moveLever = (ms: number, from: number, to: number, easing: (t: number) => number): void => {
    stopMoving();
    stopMoving = tween(ms, (eased) => setPose(from + (to - from) * eased), { ease: easing });
  };

  const pullDown = (onPulledDown: () => void): void => {
    const [downMs, holdMs, upMs] = isMotionReduced ? [80, 0, 140] : [220, 110, 600];
    sfx('slot_lever', { vol: 0.9 });
    moveLever(downMs, 1, -1, ease.inQuad);
    timers.schedule(downMs, () => {
      setPose(-1);
      replay(machine, 'bump');
      onPulledDown();
    });
    timers.schedule(downMs + holdMs, () => moveLever(upMs, -1, 1, ease.outBack));
  };

  /** Moves the coin to the knob. Its face is a separate element, which is squashed by the hit. */
  const dropCoin = (ms: number): void => {
    const keyframes = Array.from({ length: 13 }, (_, i) => {
      const progress = i / 12;
      const x = COIN_START.x + (KNOB_POSITION.x - COIN_START.x) * progress;
      const y = COIN_START.y + (KNOB_POSITION.y - COIN_START.y) * progress ** 2;
      return { transform: `translate(${x.toFixed(1)}px, ${y.toFixed(1)}px)` };
    });
    coinElement.style.transform = keyframes.at(-1)?.transform ?? '';
    coinElement.style.visibility = 'visible';
    animate(coinElement, keyframes, { duration: ms });
  };

  const removeCoin = (): void => {
    coinElement.style.visibility = '';
    coinElement.classList.remove('hit');
    coinPicture.classList.remove('on');
    coinPicture.removeAttribute('src');
  };

  coinPicture.onload = () => coinPicture.classList.add('on');
  return {
    pull(giftPicture, onPulledDown) {
      timers.clear();
      removeCoin();
      if (giftPicture) coinPicture.src = giftPicture;
      const fallMs = isMotionReduced ? 160 : COIN_FALL_MS;
      dropCoin(fallMs);
      timers.schedule(fallMs, () => {
        replay(coinElement, 'hit');
        pullDown(onPulledDown);
      });
      timers.schedule(fallMs + COIN_HIT_MS, removeCoin);
    },
  };
};
