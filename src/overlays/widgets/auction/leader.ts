/*
 * Keeps the leader's card in step with the ranking and remembers whom it shows. `show` compares
 * the new leader with that viewer, so a raise only changes the numbers, while a change of leader
 * also replaces the face and name and flips the card. `sell` puts the card into its sold look, and
 * `clear` undoes that for the next auction.
 */
import {
  createRateLimit,
  counter,
  createCrown,
  find,
  fmtN,
  handle,
  replay,
  setAvatar,
  shot,
  shrinkToFit,
  t,
  tn,
} from '../../kit/kit.ts';
import type { Contender } from './sale.ts';

/** The highest bidder, large, and the auctioneer's gavel beside him. */
export const leaderCard = () => {
  const card = find('.leader .card');
  const rays = find('.leader .wk-sunburst');
  const head = find('.head-of', card);
  const face = find<HTMLImageElement>('img', head);
  const name = find('.name', card);
  // The font shrinks with the length of the formatted number: up to four characters keep 66 px,
  // five get 60 px, and ten get 30 px.
  const bid = find('.bid', card);
  const unit = find('small', bid);
  const label = find('.label', card);
  const gavel = find('.gavel', card);
  const climb = counter(find('b', bid), { duration: 420, format: fmtN });
  const crown = createCrown();
  const mayTap = createRateLimit(0);
  let shown = '';

  const fit = (): void => {
    shrinkToFit(name, { start: 29, floor: 15, factor: 0.94 });
  };

  return {
    fit,
    /** Answers whether somebody new leads, or leads as the first */
    show({ who, name: called, avatar, coins }: Contender, isOwnBid: boolean): 'first' | 'new' | undefined {
      // Must be read before `shown` is overwritten, or every leader would seem to be the old one.
      const before = shown;
      shown = who;
      climb(coins);
      unit.textContent = tn('common.coins', coins);
      // The gavel's block stands beside it.
      bid.style.fontSize = `${Math.min(66, 300 / fmtN(coins).length)}px`;
      if (before === who) {
        if (isOwnBid) shot(bid, 'jiggle', 460);
        return undefined;
      }
      setAvatar(face, avatar, called);
      name.textContent = handle(called);
      fit();
      replay(card, 'wk-flipin');
      crown.placeOn(head, { delay: 120 });
      return before ? 'new' : 'first';
    },
    tap(gapMs = 0): boolean {
      // The answer tells the caller whether the gavel moved or the last tap was too recent.
      if (!mayTap(gapMs)) return false;
      shot(gavel, 'tap', 420);
      return true;
    },
    sell(): void {
      label.textContent = t('auction.winning');
      card.classList.remove('wk-flipin');
      shot(gavel, 'strike', 720);
      replay(rays, 'on');
    },
    clear(): void {
      shown = '';
      climb(0, true);
      crown.hide();
      rays.classList.remove('on');
      label.textContent = t('auction.highest');
    },
  };
};
