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
import type { HillRules, King, hill } from './hill.ts';

/** What the picture shows: it may be a few shows behind what has happened. */
export interface View {
  king: King | undefined;
  /** Since when; wall clock, ms */
  since: number;
  isBusy: boolean;
}

/** A reign that is about to be won breathes. ms */
const SOON_MS = 10_000;

const write = (element: Element, text: string): void => {
  if (element.textContent !== text) element.textContent = text;
};

/** Everything that can be read: who reigns, since when, what his place costs, and who is close to it. */
export const readouts = (game: ReturnType<typeof hill>, { reign }: Pick<HillRules, 'reign'>) => {
  const banner = find('.banner');
  const name = find('bdi', banner);
  const label = find('.price .label');
  const price = find('.price b');
  const fall = find('.fall');
  const chip = find('.reign');
  const challenger = find('.challenger');
  const foot = find('.foot');
  const time = createElement('span', 'lit', '');
  const record = createElement('span', '', '');
  const mayTick = createRateLimit(600);
  let shownPrice = -1;
  /** Of whom the chip, the challenger and the last line speak now; they are only written anew for somebody else */
  let [reigning, closest, holder] = ['?', '', '?'];

  const fit = (): void => {
    shrinkToFit(name, { start: 28, floor: 13 });
  };
  onLayout(fit);

  const showReign = ({ king, since }: View, now: number): void => {
    const who = king?.who ?? '';
    if (reigning !== who) {
      reigning = who;
      chip.textContent = '';
      if (king) tInto(chip, 'throne.reigning', { t: time });
      else tInto(chip, 'throne.isEmpty', { e: createElement('span', 'lit', t('throne.empty')) });
      if (king && reign > 0) chip.append(createElement('span', '', ` / ${fmtTime(1000 * reign)}`));
    }
    write(time, fmtTime(now - since));
    chip.classList.toggle('soon', Boolean(king) && reign > 0 && now - since >= 1000 * reign - SOON_MS);
  };

  const showClosest = (now: number): void => {
    const first = game.closest();
    challenger.classList.toggle('on', first !== undefined);
    if (!first) return;
    const { who, avatar, coins } = first;
    if (closest !== who) {
      closest = who;
      write(find('bdi', challenger), handle(who));
      setAvatar(find<HTMLImageElement>('img', challenger), avatar, who);
    }
    const cost = Math.max(1, game.priceAt(now));
    write(find('.coins', challenger), fmtN(coins));
    write(find('.of', challenger), ` / ${fmtN(cost)}`);
    const share = Math.min(1, Math.max(0.04, coins / cost));
    find('.wk-fill', challenger).style.transform = `scaleX(${share.toFixed(3)})`;
  };

  const showLongest = (now: number): void => {
    const longest = game.longest(now);
    const isLong = longest !== undefined && longest.ms >= 1000;
    const who = isLong ? longest.who : '';
    const time = isLong ? fmtTime(longest.ms) : '';
    const isNew = holder !== who;
    if (isNew) {
      holder = who;
      foot.textContent = '';
      if (isLong) tInto(foot, 'throne.longest', { who: createNameElement(who, longest.nick), t: record });
      else foot.textContent = t('throne.topGifts');
    }
    if (!isNew && time === record.textContent) return;
    const isLonger = time.length > (record.textContent?.length ?? 0);
    record.textContent = time;
    if (isNew || isLonger) fitText(foot, 0.6);
  };

  const showPrice = (value: number, jumps = false): void => {
    shownPrice = value;
    write(price, fmtN(value));
    // "1 COINS" is wrong in every language, and a coin is drawn beside it.
    find('.coin-word').hidden = value === 1;
    if (jumps) shot(price, 'jump', 620);
  };

  return {
    /** The picture has changed hands */
    crown(king: King | undefined, cost: number, isNews = true): void {
      banner.classList.toggle('empty', !king);
      name.textContent = king ? handle(king.who, king.nick) : t('throne.claim');
      fit();
      if (isNews) replay(name, 'wk-flipin');
      label.textContent = t(king ? 'throne.takeFor' : 'throne.claimFor');
      showPrice(cost, isNews);
      fall.hidden = true;
    },
    update(view: View, now: number): void {
      showReign(view, now);
      showLongest(now);
      // The next price belongs to a king who isn't there yet.
      if (view.isBusy) return;
      const cost = game.priceAt(now);
      if (cost !== shownPrice) {
        if (cost < shownPrice && mayTick()) shot(price, 'tick', 380);
        showPrice(cost);
      }
      const falling = game.falling(now);
      fall.hidden = falling === 0;
      write(find('span', fall), t('throne.perMin', { n: fmtN(Math.max(1, falling)) }));
      showClosest(now);
    },
    bump: (): void => shot(challenger, 'bump', 460),
  };
};
