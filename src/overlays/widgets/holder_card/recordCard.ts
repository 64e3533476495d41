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
import { type CardNumber, createHolderCard } from './holderCard.ts';
import { createRecordTracker } from './record.ts';

export interface RecordOptions extends Pick<CardNumber, 'kind' | 'duration'> {
  label: string;
  size: number;
  /** Whether a new record gets a stamp. */
  burst: boolean;
  /** The text of the stamp. */
  record: string;
  /** Returns the value of a gift event. The highest value is the record; 0 never counts. */
  getValue: (gift: GiftEvent) => number;
  /** Every event counts separately, instead of a whole streak. */
  single?: boolean;
}

/** Shows the viewer who holds a record: the best gift, or the longest streak. */
export const showRecordCard = ({
  burst,
  record,
  getValue,
  single = false,
  kind,
  duration,
  ...cardOptions
}: RecordOptions): void => {
  const picture = createElement('div', 'picture wk-well round contain');
  picture.hidden = true;
  const card = createHolderCard({ ...cardOptions, picture });
  const recordTracker = createRecordTracker();
  const runOf = createGiftRunTracker({ single });
  const stampElement = createElement('b', 'wk-stamp wk-plate wk-fun', record);
  stampElement.dir = 'auto';
  find('.card').append(stampElement);
  const stamp = createRecordStamp(stampElement, particles(find<HTMLCanvasElement>('.wk-particles')));

  let shownGift: Pick<GiftEvent, 'sender' | 'name' | 'rawName' | 'image'> | undefined;
  const showGift = (from: number): void => {
    if (!shownGift) return;
    // Set the picture first: its size decides how much space the name has.
    setGiftPicture(picture, shownGift.image);
    card.showHolder(shownGift.sender, giftName(shownGift) || 'Gift', {
      from,
      to: recordTracker.best(),
      kind,
      duration,
    });
  };

  persistState({
    dependsOn: [single],
    save: () => ({ record: recordTracker.save(), shown: shownGift }),
    restore(saved) {
      recordTracker.restore(saved.record);
      shownGift = saved.shown;
      showGift(recordTracker.best());
    },
  });
  on('gift', (gift) => {
    if (!gift.sender) return;
    // Call `runOf` even for gifts that can't be a record. It needs all events to distinguish streaks.
    const result = recordTracker.update(runOf(gift), getValue(gift));
    if (!result) return;
    if (result === 'raised') {
      card.raiseNumber(recordTracker.best());
      return;
    }
    const { previousBest } = result;
    shownGift = gift;
    card.turnTo(
      () => showGift(previousBest),
      () => {
        if (burst && previousBest > 0) stamp();
      },
    );
  });
};
