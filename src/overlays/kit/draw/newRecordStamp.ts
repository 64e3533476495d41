import { createGoldStarBurst } from './goldStarBurst.ts';
import type { ParticleField } from './particles.ts';
import { replay } from './replay.ts';
import { showShockwave } from './shockwave.ts';
import { createRateLimit } from '../show/rateLimit.ts';
import { createTimerGroup } from '../show/timerGroup.ts';

/** When the falling stamp hits the card, in ms after its start. */
const IMPACT_MS = 260;
/** When the stamp disappears again, in ms after its start. */
const END_MS = 2300;
/** The shortest time between two stamps, in ms. */
const GAP_MS = 2600;

/**
 * Returns a function that stamps a card for a new record: a `wk-stamp` element falls onto it, with stars and
 * a ring. Calls within the next seconds are ignored.
 */
export const createNewRecordStamp = (
  stampElement: HTMLElement,
  particleField: ParticleField,
): (() => void) => {
  const timers = createTimerGroup();
  const throwStars = createGoldStarBurst(particleField);
  const canStamp = createRateLimit(GAP_MS);

  const showImpact = (): void => {
    const box = stampElement.getBoundingClientRect();
    const x = box.left + box.width / 2;
    const y = box.top + box.height / 2;
    throwStars(x, y, { count: 16, speed: [140, 320], gravity: 430, life: [650, 1150] });
    showShockwave(x, y, box.width * 0.9, '#ffdf6e');
  };

  return () => {
    if (!canStamp()) return;
    timers.clear();
    stampElement.classList.remove('out');
    replay(stampElement, 'in');
    timers.schedule(IMPACT_MS, showImpact);
    timers.schedule(END_MS, () => stampElement.classList.replace('in', 'out'));
  };
};
