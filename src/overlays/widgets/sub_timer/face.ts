import {
  createRateLimit,
  confetti,
  fadeAtFrameEdge,
  find,
  onLayout,
  prefersReducedMotion,
  replay,
  sfx,
  showShockwave,
  shrinkToFit,
  createElement,
  tick,
} from '../../kit/kit.ts';
import { digitGroups } from './addedTime.ts';
import { type DigitCard, digitCard } from './digitCard.ts';

const MOTIONS = ['jolt', 'thump', 'reflow'] as const;
const WARN_S = 60;
const BLINK_MS = 500;
/** Room for the board's largest motion, px on every side */
const AIR = 12;

/** The board with its label and its end stamp. It keeps no time of its own. */
export const face = (hours: 'auto' | 'on' | 'off') => {
  const clock = find('.clock');
  const board = find('.board');
  const stamp = find('.stamp');
  const end = find('.end');
  const burst = find('.burst');
  const mayJolt = createRateLimit(600);
  let cards: DigitCard[] = [];
  let shape = '';
  let dim = 0;

  const fit = (): void => {
    const [width, height] = [clock.offsetWidth, clock.offsetHeight];
    if (!width || !height) return;
    const k = Math.min((window.innerWidth - 2 * AIR) / width, (window.innerHeight - 2 * AIR) / height, 8);
    clock.style.setProperty('--k', Math.max(0.05, k).toFixed(4));
    // A long text gets smaller, instead of sticking out on both sides.
    const room = Math.max(120, 1.04 * board.offsetWidth);
    shrinkToFit(end, { start: 74, floor: 18, steps: 40, overflows: () => end.offsetWidth > room });
    burst.style.width = burst.style.height = `${Math.max(260, 1.25 * board.offsetWidth)}px`;
    fadeAtFrameEdge(burst);
  };

  const poke = (motion: (typeof MOTIONS)[number]): void => {
    board.classList.remove(...MOTIONS);
    replay(board, motion);
  };

  const center = () => {
    const { left, top, width, height } = board.getBoundingClientRect();
    return { x: left + width / 2, y: top + height / 2, width, height };
  };
  const ring = (share: number): void => {
    const { x, y, width, height } = center();
    if (!prefersReducedMotion()) showShockwave(x, y, share * Math.max(width, height), 'var(--c-lit)');
  };

  const show = (seconds: number, isAnimated: boolean): void => {
    const groups = digitGroups(seconds, hours);
    const digits = Array.from(groups.join(''));
    const next = groups.map(({ length }) => length).join();
    const isNew = next !== shape;
    if (isNew) {
      cards = digits.map(digitCard);
      const fresh = [...cards];
      board.replaceChildren(
        ...groups.flatMap((group, i) => [
          ...(i > 0 ? [createElement('span', 'colon', createElement('i', ''), createElement('i', ''))] : []),
          createElement('span', 'group', ...fresh.splice(0, group.length).map(({ element }) => element)),
        ]),
      );
    }
    for (const [i, card] of cards.entries()) card.set(digits[i] ?? '', isAnimated && !isNew);
    if (isNew && shape) {
      fit();
      poke('reflow');
    }
    shape = next;
  };

  onLayout(fit);
  return {
    fit,
    show,
    /** Red, and with a heartbeat */
    mood(seconds: number): void {
      const isWarning = seconds >= 1 && seconds <= WARN_S;
      if (isWarning && !clock.classList.contains('warns')) poke('jolt');
      clock.classList.toggle('warns', isWarning);
    },
    /** The colon keeps step with the digits, instead of a loop of its own. */
    blink(): void {
      if (prefersReducedMotion()) return;
      clearTimeout(dim);
      board.classList.remove('dim');
      dim = window.setTimeout(() => board.classList.add('dim'), BLINK_MS);
    },
    beat(): void {
      poke('thump');
      tick(0.55, { freq: 760, type: 'sine', len: 0.07, vol: 0.85 });
    },
    /** The board's answer to a lot of time */
    cheer(gained: number): void {
      if (gained >= 60 && !clock.classList.contains('ended') && mayJolt()) poke('jolt');
      if (gained >= 600) ring(0.8);
    },
    end(withShow: boolean): void {
      clearTimeout(dim);
      board.classList.remove('dim');
      clock.classList.remove('warns');
      clock.classList.add('ended');
      stamp.classList.remove('slams');
      // It can be measured only now.
      fit();
      if (!withShow) return;
      replay(stamp, 'slams');
      poke('jolt');
      sfx('timer_end', { vol: 1 });
      const spread = Math.max(160, 0.9 * Math.min(window.innerWidth, window.innerHeight));
      confetti(find('.wk-confetti'), { count: 46, spread });
      ring(0.9);
    },
    revive(): void {
      clock.classList.remove('ended');
      stamp.classList.remove('slams');
    },
  };
};
