import type { GiftEvent } from '../../../shared/records/live.ts';
import {
  find,
  giftName,
  createGiftRunTracker,
  persistState,
  on,
  particles,
  createRecordStamp,
  setGiftPicture,
  createElement,
} from '../../kit/kit.ts';
import { type Figure, holderCard } from './holderCard.ts';
import { records } from './records.ts';

export interface RecordOptions extends Pick<Figure, 'kind' | 'duration'> {
  label: string;
  size: number;
  burst: boolean;
  record: string;
  /** What a gift event is worth here; 0 never counts */
  figureOf: (gift: GiftEvent) => number;
  /** Every event is a run of its own */
  single?: boolean;
}

/** The card of the best gift and of the longest streak. */
export const recordCard = ({
  burst,
  record,
  figureOf,
  single = false,
  kind,
  duration,
  ...look
}: RecordOptions): void => {
  const picture = createElement('div', 'picture wk-well round contain');
  picture.hidden = true;
  const card = holderCard({ ...look, picture });
  const best = records();
  const runOf = createGiftRunTracker({ single });
  const stampTag = createElement('b', 'wk-stamp wk-plate wk-fun', record);
  stampTag.dir = 'auto';
  find('.card').append(stampTag);
  const stamp = createRecordStamp(stampTag, particles(find<HTMLCanvasElement>('.wk-particles')));

  let shown: Pick<GiftEvent, 'sender' | 'name' | 'rawName' | 'image'> | undefined;
  const write = (from: number): void => {
    if (!shown) return;
    // First, for the room that it leaves to the name
    setGiftPicture(picture, shown.image);
    card.write(shown.sender, giftName(shown) || 'Gift', { from, to: best.best(), kind, duration });
  };

  persistState({
    dependsOn: [single],
    save: () => ({ record: best.tell(), shown }),
    restore(told) {
      best.goOn(told.record);
      shown = told.shown;
      write(best.best());
    },
  });
  on('gift', (gift) => {
    if (!gift.sender) return;
    // Also for gifts that can't count: runs are told apart by all of their events.
    const outcome = best.take(runOf(gift), figureOf(gift));
    if (!outcome) return;
    if (outcome === 'raised') {
      card.grow(best.best());
      return;
    }
    const { beaten } = outcome;
    shown = gift;
    card.turnTo(
      () => write(beaten),
      () => {
        if (burst && beaten > 0) stamp();
      },
    );
  });
};
