import { animate, ease, find, prefersReducedMotion, replay, sfx, createShowTimers, tween } from '../../kit/kit.ts';

/** The knob's middle at rest, in design pixels of the machine, and how far it gets down by half a pull */
const KNOB = { x: 500, y: 127 };
const REACH = 154;
/** Where a coin comes from, above the dome */
const ABOVE = { x: 330, y: -44 };
const FALL_MS = 560;
const DROPPED_MS = 260;

export interface Lever {
  /** A coin with the gift's picture falls onto the knob, which goes down; `down` runs when it can't go further */
  pull(gift: string | undefined, down: () => void): void;
}

export const lever = (machine: HTMLElement): Lever => {
  const rod = find('.rod', machine);
  const knob = find('.knob', machine);
  const token = find('.token', machine);
  const picture = find<HTMLImageElement>('.token img', machine);
  const steps = createShowTimers();
  const isCalm = prefersReducedMotion();
  let stopMoving = (): void => {};

  /** 1 is at rest, 0 points at the viewer, -1 hangs down. */
  const pose = (s: number): void => {
    rod.style.transform = `scaleY(${s.toFixed(3)})`;
    knob.style.transform = `translateY(${((1 - s) * REACH).toFixed(1)}px) scale(${(1 + 0.16 * (1 - s * s)).toFixed(3)})`;
  };

  const swing = (ms: number, from: number, to: number, easing: (t: number) => number): void => {
    stopMoving();
    stopMoving = tween(ms, (eased) => pose(from + (to - from) * eased), { ease: easing });
  };

  const press = (down: () => void): void => {
    const [downMs, holdMs, upMs] = isCalm ? [80, 0, 140] : [220, 110, 600];
    sfx('slot_lever', { vol: 0.9 });
    swing(downMs, 1, -1, ease.inQuad);
    steps.schedule(downMs, () => {
      pose(-1);
      replay(machine, 'bump');
      down();
    });
    steps.schedule(downMs + holdMs, () => swing(upMs, -1, 1, ease.outBack));
  };

  /** Only the coin's shell flies; what it hits squashes its face. */
  const fly = (ms: number): void => {
    const way = Array.from({ length: 13 }, (_, i) => {
      const share = i / 12;
      const x = ABOVE.x + (KNOB.x - ABOVE.x) * share;
      const y = ABOVE.y + (KNOB.y - ABOVE.y) * share ** 2;
      return { transform: `translate(${x.toFixed(1)}px, ${y.toFixed(1)}px)` };
    });
    token.style.transform = way.at(-1)?.transform ?? '';
    token.style.visibility = 'visible';
    animate(token, way, { duration: ms });
  };

  const clean = (): void => {
    token.style.visibility = '';
    token.classList.remove('hit');
    picture.classList.remove('on');
    picture.removeAttribute('src');
  };

  picture.onload = () => picture.classList.add('on');
  return {
    pull(gift, down) {
      steps.clear();
      clean();
      if (gift) picture.src = gift;
      const fallMs = isCalm ? 160 : FALL_MS;
      fly(fallMs);
      steps.schedule(fallMs, () => {
        replay(token, 'hit');
        press(down);
      });
      steps.schedule(fallMs + DROPPED_MS, clean);
    },
  };
};
