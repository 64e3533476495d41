/*
 * Fills one row of the auction's board. The elements are looked up once; `show` then compares the
 * contender with `shown`, which tells a newcomer from a viewer who has merely bid more.
 */
import { find, fmtN, handle, replay, setAvatar, tn } from '../../kit/kit.ts';
import type { Contender } from './sale.ts';

/** The second or third place: its row stays, whoever stands there. */
export const placeRow = (row: HTMLElement) => {
  const name = find('bdi', row);
  const coins = find('b', row);
  const unit = find('small', row);
  const face = find<HTMLImageElement>('img', row);
  let shown = '';

  return {
    show(contender: Contender | undefined): void {
      row.hidden = !contender;
      // A higher bid by the same viewer changes just the coins, without replaying the entrance.
      if (contender && contender.who !== shown) {
        setAvatar(face, contender.avatar, contender.name);
        name.textContent = handle(contender.name);
        replay(row, 'in');
      }
      if (contender) {
        coins.textContent = fmtN(contender.coins);
        unit.textContent = tn('common.coins', contender.coins);
      }
      // An emptied row forgets its viewer, so the same one enters anew on coming back.
      shown = contender?.who ?? '';
    },
  };
};
