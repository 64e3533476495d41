import {
  createRateLimit,
  confetti,
  fadeLightAtWindowEdges,
  find,
  runNowAndOnResize,
  prefersReducedMotion,
  replay,
  sfx,
  showShockwave,
  shrinkToFit,
  createElement,
  tick,
} from '../../kit/kit.ts';
import { getDigitGroups } from './addedTime.ts';
import { type DigitCard, createDigitCard } from './digitCard.ts';

const MOTION_CLASSES = ['jolt', 'thump', 'reflow'] as const;
const WARNING_SECONDS = 60;
const COLON_DIM_MS = 500;
/** Free space around the clock for its largest movement, in px on every side. */
const MARGIN = 12;

/** The clock with its label, and the stamp for the end. It only shows the time, and doesn't measure it. */
export const createTimerDisplay = (hours: 'auto' | 'on' | 'off') => {
  const clock = find('.clock');
  const digitBoard = find('.board');
  const endStamp = find('.stamp');
  const endText = find('.end');
  const sunburst = find('.burst');
  const canShake = createRateLimit(600);
  let cards: DigitCard[] = [];
  let shownGroupLengths = '';
  let dimTimer = 0;

  const fit = (): void => {
    const [width, height] = [clock.offsetWidth, clock.offsetHeight];
    if (!width || !height) return;
    const scale = Math.min(
      (window.innerWidth - 2 * MARGIN) / width,
      (window.innerHeight - 2 * MARGIN) / height,
      8,
    );
    clock.style.setProperty('--k', Math.max(0.05, scale).toFixed(4));
    // Make a long text smaller, so that it doesn't stick out on both sides.
    const maxWidth = Math.max(120, 1.04 * digitBoard.offsetWidth);
    shrinkToFit(endText, {
      start: 74,
      floor: 18,
      steps: 40,
      overflows: () => endText.offsetWidth > maxWidth,
    });
    sunburst.style.width = sunburst.style.height = `${Math.max(260, 1.25 * digitBoard.offsetWidth)}px`;
    fadeLightAtWindowEdges(sunburst);
  };

  const playMotion = (motion: (typeof MOTION_CLASSES)[number]): void => {
    digitBoard.classList.remove(...MOTION_CLASSES);
    replay(digitBoard, motion);
  };

  const getDigitBoardCenter = () => {
    const { left, top, width, height } = digitBoard.getBoundingClientRect();
    return { x: left + width / 2, y: top + height / 2, width, height };
  };
  const showShockwaveRing = (share: number): void => {
    const { x, y, width, height } = getDigitBoardCenter();
    if (!prefersReducedMotion()) showShockwave(x, y, share * Math.max(width, height), 'var(--c-lit)');
  };

  const show = (seconds: number, isAnimated: boolean): void => {
    const groups = getDigitGroups(seconds, hours);
    const digits = Array.from(groups.join(''));
    const groupLengths = groups.map(({ length }) => length).join();
    const isNewLayout = groupLengths !== shownGroupLengths;
    if (isNewLayout) {
      cards = digits.map(createDigitCard);
      const remainingCards = [...cards];
      digitBoard.replaceChildren(
        ...groups.flatMap((group, i) => [
          ...(i > 0 ? [createElement('span', 'colon', createElement('i', ''), createElement('i', ''))] : []),
          createElement(
            'span',
            'group',
            ...remainingCards.splice(0, group.length).map(({ element }) => element),
          ),
        ]),
      );
    }
    for (const [i, card] of cards.entries()) card.set(digits[i] ?? '', isAnimated && !isNewLayout);
    if (isNewLayout && shownGroupLengths) {
      fit();
      playMotion('reflow');
    }
    shownGroupLengths = groupLengths;
  };

  runNowAndOnResize(fit);
  return {
    fit,
    show,
    /** In the last minute, the clock is red and beats like a heart. */
    mood(seconds: number): void {
      const isWarning = seconds >= 1 && seconds <= WARNING_SECONDS;
      if (isWarning && !clock.classList.contains('warns')) playMotion('jolt');
      clock.classList.toggle('warns', isWarning);
    },
    /**
     * Call this with each new digit: the colon goes dark half a second later. A CSS animation would get out
     * of step with the digits.
     */
    blink(): void {
      if (prefersReducedMotion()) return;
      clearTimeout(dimTimer);
      digitBoard.classList.remove('dim');
      dimTimer = window.setTimeout(() => digitBoard.classList.add('dim'), COLON_DIM_MS);
    },
    /** Lets the clock jump a little, with a tick. */
    beat(): void {
      playMotion('thump');
      tick(0.55, { freq: 760, type: 'sine', len: 0.07, vol: 0.85 });
    },
    /** The clock reacts if a lot of time was added. */
    showGain(gainedSeconds: number): void {
      if (gainedSeconds >= 60 && !clock.classList.contains('ended') && canShake()) playMotion('jolt');
      if (gainedSeconds >= 600) showShockwaveRing(0.8);
    },
    showEnd(isAnimated: boolean): void {
      clearTimeout(dimTimer);
      digitBoard.classList.remove('dim');
      clock.classList.remove('warns');
      clock.classList.add('ended');
      endStamp.classList.remove('slams');
      // Fit the stamp now: until the class `ended` shows it, it has no size to measure.
      fit();
      if (!isAnimated) return;
      replay(endStamp, 'slams');
      playMotion('jolt');
      sfx('timer_end', { vol: 1 });
      const spread = Math.max(160, 0.9 * Math.min(window.innerWidth, window.innerHeight));
      confetti(find('.wk-confetti'), { count: 46, spread });
      showShockwaveRing(0.9);
    },
    hideEnd(): void {
      clock.classList.remove('ended');
      endStamp.classList.remove('slams');
    },
  };
};
