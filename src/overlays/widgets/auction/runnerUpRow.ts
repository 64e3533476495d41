import { find, fmtN, handle, replay, setAvatar, tn } from '../../kit/kit.ts';
import type { Contender } from './auction.ts';

/** Creates the row of the second or third place. It is used again when another viewer takes this place. */
export const createRunnerUpRow = (row: HTMLElement) => {
  const name = find('bdi', row);
  const coins = find('b', row);
  const unit = find('small', row);
  const face = find<HTMLImageElement>('img', row);
  let shownBidder = '';

  return {
    show(contender: Contender | undefined): void {
      row.hidden = !contender;
      if (contender && contender.who !== shownBidder) {
        setAvatar(face, contender.avatar, contender.name);
        name.textContent = handle(contender.name);
        replay(row, 'in');
      }
      if (contender) {
        coins.textContent = fmtN(contender.coins);
        unit.textContent = tn('common.coins', contender.coins);
      }
      shownBidder = contender?.who ?? '';
    },
  };
};
