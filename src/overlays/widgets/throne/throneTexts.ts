import {
  createRateLimit,
  find,
  fitText,
  fmtN,
  fmtTime,
  handle,
  createViewerNameElement,
  runNowAndOnResize,
  replay,
  setAvatar,
  shot,
  shrinkToFit,
  t,
  tInto,
  createElement,
} from '../../kit/kit.ts';
import type { ThroneRules, King, createThroneGame } from './throneGame.ts';

/**
 * The reign that viewers see. The game may already be further: in a rush of gifts, the animations for later
 * kings have to wait.
 */
export interface DisplayedReign {
  king: King | undefined;
  /** When it started, in ms since 1970. */
  startedAt: number;
  isAnimationRunning: boolean;
}

/** When the king needs only this time to win, in ms, the text with his reign starts to pulse. */
const NEARLY_WON_MS = 10_000;

const setText = (element: Element, text: string): void => {
  if (element.textContent !== text) element.textContent = text;
};

/**
 * The widget's texts: the king, the length of his reign, the price of the throne, and the viewer who is
 * closest to it.
 */
export const createThroneTexts = (
  game: ReturnType<typeof createThroneGame>,
  { reign: secondsToWin }: Pick<ThroneRules, 'reign'>,
) => {
  const banner = find('.banner');
  const nameElement = find('bdi', banner);
  const priceLabel = find('.price .label');
  const priceElement = find('.price b');
  const priceDropElement = find('.fall');
  const reignChip = find('.reign');
  const challenger = find('.challenger');
  const recordElement = find('.foot');
  const reignTime = createElement('span', 'lit', '');
  const recordTime = createElement('span', '', '');
  const canShowPriceDrop = createRateLimit(600);
  let shownPrice = -1;
  /**
   * The ids of the viewers who are shown as king, challenger and holder of the record; "" for nobody. A text
   * is only written anew if its viewer has changed. "?" is no viewer's id, so the first text is always
   * written.
   */
  let [shownKingId, shownChallengerId, shownHolderId] = ['?', '', '?'];

  const fitName = (): void => {
    shrinkToFit(nameElement, { start: 28, floor: 13 });
  };
  runNowAndOnResize(fitName);

  const showReign = ({ king, startedAt }: DisplayedReign, now: number): void => {
    const who = king?.who ?? '';
    if (shownKingId !== who) {
      shownKingId = who;
      reignChip.textContent = '';
      if (king) tInto(reignChip, 'throne.reigning', { t: reignTime });
      else tInto(reignChip, 'throne.isEmpty', { e: createElement('span', 'lit', t('throne.empty')) });
      if (king && secondsToWin > 0)
        reignChip.append(createElement('span', '', ` / ${fmtTime(1000 * secondsToWin)}`));
    }
    setText(reignTime, fmtTime(now - startedAt));
    reignChip.classList.toggle(
      'soon',
      Boolean(king) && secondsToWin > 0 && now - startedAt >= 1000 * secondsToWin - NEARLY_WON_MS,
    );
  };

  const showClosestChallenger = (now: number): void => {
    const closest = game.getClosestChallenger();
    challenger.classList.toggle('on', closest !== undefined);
    if (!closest) return;
    const { who, avatar, coins } = closest;
    if (shownChallengerId !== who) {
      shownChallengerId = who;
      setText(find('bdi', challenger), handle(who));
      setAvatar(find<HTMLImageElement>('img', challenger), avatar, who);
    }
    const price = Math.max(1, game.priceAt(now));
    setText(find('.coins', challenger), fmtN(coins));
    setText(find('.of', challenger), ` / ${fmtN(price)}`);
    const filledShare = Math.min(1, Math.max(0.04, coins / price));
    find('.wk-fill', challenger).style.transform = `scaleX(${filledShare.toFixed(3)})`;
  };

  const showLongestReign = (now: number): void => {
    const longestReign = game.getLongestReign(now);
    const hasRecord = longestReign !== undefined && longestReign.ms >= 1000;
    const who = hasRecord ? longestReign.who : '';
    const time = hasRecord ? fmtTime(longestReign.ms) : '';
    const isNewHolder = shownHolderId !== who;
    if (isNewHolder) {
      shownHolderId = who;
      recordElement.textContent = '';
      if (hasRecord)
        tInto(recordElement, 'throne.longest', {
          who: createViewerNameElement(who, longestReign.nick),
          t: recordTime,
        });
      else recordElement.textContent = t('throne.topGifts');
    }
    if (!isNewHolder && time === recordTime.textContent) return;
    const isLonger = time.length > (recordTime.textContent?.length ?? 0);
    recordTime.textContent = time;
    if (isNewHolder || isLonger) fitText(recordElement, 0.6);
  };

  const showPrice = (value: number, isAnimated = false): void => {
    shownPrice = value;
    setText(priceElement, fmtN(value));
    // Hide the word COINS if the price is 1, because "1 COINS" would be wrong. The picture of a coin is
    // enough.
    find('.coin-word').hidden = value === 1;
    if (isAnimated) shot(priceElement, 'jump', 620);
  };

  return {
    /** Call this when the throne changes hands on screen. */
    showKing(king: King | undefined, price: number, isAnimated = true): void {
      banner.classList.toggle('empty', !king);
      nameElement.textContent = king ? handle(king.who, king.nick) : t('throne.claim');
      fitName();
      if (isAnimated) replay(nameElement, 'wk-flipin');
      priceLabel.textContent = t(king ? 'throne.takeFor' : 'throne.claimFor');
      showPrice(price, isAnimated);
      priceDropElement.hidden = true;
    },
    update(displayedReign: DisplayedReign, now: number): void {
      showReign(displayedReign, now);
      showLongestReign(now);
      // During an animation, don't update the price: it already belongs to the next king.
      if (displayedReign.isAnimationRunning) return;
      const price = game.priceAt(now);
      if (price !== shownPrice) {
        if (price < shownPrice && canShowPriceDrop()) shot(priceElement, 'tick', 380);
        showPrice(price);
      }
      const priceDrop = game.getPriceDrop(now);
      priceDropElement.hidden = priceDrop === 0;
      setText(find('span', priceDropElement), t('throne.perMin', { n: fmtN(Math.max(1, priceDrop)) }));
      showClosestChallenger(now);
    },
    bumpChallenger: (): void => shot(challenger, 'bump', 460),
  };
};
