import { createRateLimit, find, fitText, runNowAndOnResize, replay, shot } from '../../kit/kit.ts';

/**
 * How long the bar moves to a new amount, in ms:
 * - `snap`: at once, for instance on a new page
 * - `grow`: after a gift or a like
 * - `surge`: a gift has reached the goal
 * - `drain`: back to the start of the next round
 */
export const MOVE_MS = { snap: 0, grow: 500, surge: 240, drain: 650 } as const;
export type BarMoveType = keyof typeof MOVE_MS;

/** From this share of the target on, a single event makes the bar glow. A like adds far less. */
export const MIN_GLOW_SHARE = 0.03;

/**
 * Moves the bar of a goal, a `goal-bar` element that contains a `wk-track`. This function only sets the
 * position of the bar's edge (`--at`) and the duration of the movement (`--move`). The stylesheet animates
 * it. `--at` is in px: with percentages, browsers would calculate the position anew in every frame.
 */
export const createGoalBar = (bar: HTMLElement) => {
  const track = find('.wk-track', bar);
  let trackWidth = -1;
  let shownShare = 0;
  let lastSquash = { strength: 0, time: -Infinity };

  const updatePosition = (barMoveType: BarMoveType): void => {
    bar.style.setProperty('--move', `${MOVE_MS[barMoveType]}ms`);
    bar.style.setProperty('--at', `${(shownShare * trackWidth).toFixed(1)}px`);
    bar.classList.toggle('empty', shownShare === 0);
  };
  runNowAndOnResize(() => {
    if (track.clientWidth === trackWidth) return;
    trackWidth = track.clientWidth;
    bar.style.setProperty('--whole', `${trackWidth}px`);
    updatePosition('snap');
  });

  return {
    /**
     * Moves the bar. `share` is the new amount, and `shareAddedByEvent` what the event has added, both as a
     * share of the target.
     */
    move(share: number, barMoveType: BarMoveType, shareAddedByEvent: number): void {
      if (share === shownShare) return;
      if (share > shownShare && shareAddedByEvent >= MIN_GLOW_SHARE) shot(bar, 'hot', MOVE_MS[barMoveType]);
      shownShare = share;
      updatePosition(barMoveType);
    },
    /**
     * Squashes the bar for a moment: the larger the gift's share of the target, the stronger. A weaker squash
     * doesn't interrupt a stronger one.
     */
    squash(shareAddedByEvent: number): void {
      if (shareAddedByEvent < 0.01) return;
      const strength = Math.min(1, Math.max(0.12, shareAddedByEvent * 3.2));
      const now = performance.now();
      if (now - lastSquash.time < 300 && lastSquash.strength * 0.8 > strength) return;
      lastSquash = { strength, time: now };
      bar.style.setProperty('--squash', strength.toFixed(2));
      replay(bar, 'squash');
    },
  };
};

/**
 * Returns a function that enlarges the count for a moment, unless it did so shortly before. The function
 * returns whether it did. `shareAddedByEvent` is what the event has added, as a share of the target. For
 * small events such as likes, this happens less often: once in `minPauseAfterSmallGainMs` instead of
 * `minPauseMs`.
 */
export const createCountPulseAnimation = (
  countElement: HTMLElement,
  { minPauseMs, minPauseAfterSmallGainMs }: { minPauseMs: number; minPauseAfterSmallGainMs: number },
): ((shareAddedByEvent: number) => boolean) => {
  const canPulse = createRateLimit(minPauseMs);
  return (shareAddedByEvent) => {
    if (!canPulse(shareAddedByEvent >= 0.005 ? minPauseMs : minPauseAfterSmallGainMs)) return false;
    replay(countElement, 'punch');
    return true;
  };
};

/**
 * Returns a function that fits the label into the space beside the count. It measures only when a round
 * begins or the count gets longer: measuring after every like would slow down the page.
 */
export const createLabelFitter = (
  label: HTMLElement,
): ((barMoveType: BarMoveType, newCount: number) => void) => {
  const countElement = find('.count > b');
  let lastTextLength = 0;
  return (barMoveType, newCount) => {
    const displayedText = countElement.textContent;
    const finalText = newCount.toLocaleString();
    const textLength =
      (label.parentElement?.textContent.length ?? 0) - displayedText.length + finalText.length;
    if (textLength === lastTextLength && (barMoveType === 'grow' || barMoveType === 'surge')) return;
    lastTextLength = textLength;
    // While the count is still counting up, measure with its final value, which may be wider.
    countElement.textContent = finalText;
    fitText(label, 0.64);
    countElement.textContent = displayedText;
  };
};
