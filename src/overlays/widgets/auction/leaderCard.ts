/*
 * Shows the leader's portrait, name and total, and reports changes of the leader to the caller,
 * which can then add sounds and stars. The elements are looked up once, so the markup must exist
 * before the card is created. Between two auctions `clear` has to run, because the card otherwise
 * still remembers the last bidder.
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
import type { Contender } from './auction.ts';

/** Creates the large card of the highest bidder, and the auctioneer's gavel beside it. */
export const createLeaderCard = () => {
  const card = find('.leader .card');
  const rays = find('.leader .wk-sunburst');
  const portrait = find('.head-of', card);
  const face = find<HTMLImageElement>('img', portrait);
  const name = find('.name', card);
  const bid = find('.bid', card);
  const unit = find('small', bid);
  const label = find('.label', card);
  const gavel = find('.gavel', card);
  const showCoins = counter(find('b', bid), { duration: 420, format: fmtN });
  const crown = createCrown();
  const canTapGavel = createRateLimit(0);
  // Empty while nobody is shown. Showing mia, mia and then lou returns "first", undefined and
  // "new". After `clear`, lou would be "first" again.
  let shownBidder = '';

  const fitName = (): void => {
    shrinkToFit(name, { start: 29, floor: 15, factor: 0.94 });
  };

  return {
    fitName,
    /**
     * Shows the highest bidder. Returns "first" if nobody led before, "new" if another viewer did, and
     * otherwise undefined.
     */
    show(
      { who, name: displayName, avatar, coins }: Contender,
      isLeadersBid: boolean,
    ): 'first' | 'new' | undefined {
      const previousBidder = shownBidder;
      shownBidder = who;
      showCoins(coins);
      unit.textContent = tn('common.coins', coins);
      // Long numbers get a smaller font, because the gavel lies beside them.
      bid.style.fontSize = `${Math.min(66, 300 / fmtN(coins).length)}px`;
      // The total is already updated here, so a raise by the same leader skips the flip and the
      // crown. The jiggle is left out when the bid came from somebody else.
      if (previousBidder === who) {
        if (isLeadersBid) shot(bid, 'jiggle', 460);
        return undefined;
      }
      setAvatar(face, avatar, displayName);
      name.textContent = handle(displayName);
      // The new name may have another length, so its size is fitted again. The page also calls
      // this on a resize.
      fitName();
      replay(card, 'wk-flipin');
      crown.placeOn(portrait, { delay: 120 });
      return previousBidder ? 'new' : 'first';
    },
    tapGavel(gapMs = 0): boolean {
      if (!canTapGavel(gapMs)) return false;
      shot(gavel, 'tap', 420);
      return true;
    },
    celebrateSale(): void {
      label.textContent = t('auction.winning');
      card.classList.remove('wk-flipin');
      shot(gavel, 'strike', 720);
      replay(rays, 'on');
    },
    clear(): void {
      shownBidder = '';
      showCoins(0, true);
      crown.hide();
      rays.classList.remove('on');
      // Takes back the label that `celebrateSale` has set.
      label.textContent = t('auction.highest');
    },
  };
};
