import {
  createRateLimit,
  find,
  fitText,
  fmtN,
  fmtTime,
  handle,
  createNameElement,
  onLayout,
  replay,
  setAvatar,
  shot,
  shrinkToFit,
  t,
  tInto,
  createElement,
} from '../../kit/kit.ts';
import type { HillRules, King, createHill } from './hill.ts';

/**
 * The reign that viewers see. In a rush of gifts, there may already be other kings, whose shows are waiting.
 */
export interface ShownReign {
  king: King | undefined;
  /** When it started, in ms since 1970. */
  since: number;
  /** A show is running. */
  isBusy: boolean;
}

/** The display of the reign pulses during the last seconds before the king wins. In ms. */
const NEARLY_WON_MS = 10_000;

const setText = (element: Element, text: string): void => {
  if (element.textContent !== text) element.textContent = text;
};

/**
 * The widget's texts: the king, the length of his reign, the price of the throne, and the viewer who is
 * closest to it.
 */
export const createReadouts = (hill: ReturnType<typeof createHill>, { reign }: Pick<HillRules, 'reign'>) => {
  const banner = find('.banner');
  const name = find('bdi', banner);
  const priceLabel = find('.price .label');
  const priceElement = find('.price b');
  const priceDropElement = find('.fall');
  const reignChip = find('.reign');
  const challenger = find('.challenger');
  const recordElement = find('.foot');
  const reignTime = createElement('span', 'lit', '');
  const recordTime = createElement('span', '', '');
  const canTick = createRateLimit(600);
  let shownPrice = -1;
  /**
   * The viewers that are shown as king, challenger and holder of the record. A text is only written anew if
   * its viewer has changed. `?`: nothing has been written yet.
   */
  let [shownKingId, shownChallengerId, shownHolderId] = ['?', '', '?'];

  const fitName = (): void => {
    shrinkToFit(name, { start: 28, floor: 13 });
  };
  onLayout(fitName);

  const showReign = ({ king, since }: ShownReign, now: number): void => {
    const who = king?.who ?? '';
    if (shownKingId !== who) {
      shownKingId = who;
      reignChip.textContent = '';
      if (king) tInto(reignChip, 'throne.reigning', { t: reignTime });
      else tInto(reignChip, 'throne.isEmpty', { e: createElement('span', 'lit', t('throne.empty')) });
      if (king && reign > 0) reignChip.append(createElement('span', '', ` / ${fmtTime(1000 * reign)}`));
    }
    setText(reignTime, fmtTime(now - since));
    reignChip.classList.toggle(
      'soon',
      Boolean(king) && reign > 0 && now - since >= 1000 * reign - NEARLY_WON_MS,
    );
  };

  const showClosest = (now: number): void => {
    const closest = hill.getClosestChallenger();
    challenger.classList.toggle('on', closest !== undefined);
    if (!closest) return;
    const { who, avatar, coins } = closest;
    if (shownChallengerId !== who) {
      shownChallengerId = who;
      setText(find('bdi', challenger), handle(who));
      setAvatar(find<HTMLImageElement>('img', challenger), avatar, who);
    }
    const cost = Math.max(1, hill.priceAt(now));
    setText(find('.coins', challenger), fmtN(coins));
    setText(find('.of', challenger), ` / ${fmtN(cost)}`);
    const filledShare = Math.min(1, Math.max(0.04, coins / cost));
    find('.wk-fill', challenger).style.transform = `scaleX(${filledShare.toFixed(3)})`;
  };

  const showLongest = (now: number): void => {
    const longestReign = hill.getLongestReign(now);
    const hasRecord = longestReign !== undefined && longestReign.ms >= 1000;
    const who = hasRecord ? longestReign.who : '';
    const time = hasRecord ? fmtTime(longestReign.ms) : '';
    const isNewHolder = shownHolderId !== who;
    if (isNewHolder) {
      shownHolderId = who;
      recordElement.textContent = '';
      if (hasRecord)
        tInto(recordElement, 'throne.longest', {
          who: createNameElement(who, longestReign.nick),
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
    // "1 COINS" would be wrong in every language. The picture of a coin beside it is enough.
    find('.coin-word').hidden = value === 1;
    if (isAnimated) shot(priceElement, 'jump', 620);
  };

  return {
    /** Call this when the throne changes hands on screen. */
    showKing(king: King | undefined, cost: number, isAnimated = true): void {
      banner.classList.toggle('empty', !king);
      name.textContent = king ? handle(king.who, king.nick) : t('throne.claim');
      fitName();
      if (isAnimated) replay(name, 'wk-flipin');
      priceLabel.textContent = t(king ? 'throne.takeFor' : 'throne.claimFor');
      showPrice(cost, isAnimated);
      priceDropElement.hidden = true;
    },
    update(shownReign: ShownReign, now: number): void {
      showReign(shownReign, now);
      showLongest(now);
      // During a show, the price already belongs to the next king.
      if (shownReign.isBusy) return;
      const cost = hill.priceAt(now);
      if (cost !== shownPrice) {
        if (cost < shownPrice && canTick()) shot(priceElement, 'tick', 380);
        showPrice(cost);
      }
      const priceDrop = hill.getPriceDrop(now);
      priceDropElement.hidden = priceDrop === 0;
      setText(find('span', priceDropElement), t('throne.perMin', { n: fmtN(Math.max(1, priceDrop)) }));
      showClosest(now);
    },
    bumpChallenger: (): void => shot(challenger, 'bump', 460),
  };
};
