import type { GiftEvent } from '../../../shared/records/live.ts';
import {
  find,
  giftName,
  createStreakKeyAssigner,
  registerRestorableState,
  on,
  particles,
  createNewRecordStamp,
  setGiftPicture,
  createElement,
} from '../../kit/kit.ts';
import { type NumberOnCard, createViewerCard } from './viewerCard.ts';
import { createGiftRecordTracker } from './recordTracker.ts';

type StampText = string;

export interface RecordCardOptions extends Pick<NumberOnCard, 'unit' | 'countUpMs'> {
  /** Returns the value of a gift event. The highest value is the record; 0 never counts. */
  getValue: (gift: GiftEvent) => number;
  // The streamer's settings:
  label: string;
  size: number;
  /** Whether a new record gets a stamp. */
  burst: boolean;
  record: StampText;
  /** Every event counts separately, instead of a whole streak. */
  countsEachEvent?: boolean;
}

/** Shows the viewer who holds a record: the best gift, or the longest streak. */
export const showGiftRecordHolderCard = ({
  burst: showsStamp,
  record: stampText,
  getValue,
  countsEachEvent = false,
  unit,
  countUpMs,
  ...cardOptions
}: RecordCardOptions): void => {
  const picture = createElement('div', 'picture wk-well round contain');
  picture.hidden = true;
  const card = createViewerCard({ ...cardOptions, picture });
  const recordTracker = createGiftRecordTracker();
  /** Returns the id of the streak to which a gift belongs. */
  const runOf = createStreakKeyAssigner({ givesEachEventItsOwnKey: countsEachEvent });
  const stampElement = createElement('b', 'wk-stamp wk-plate wk-fun', stampText);
  stampElement.dir = 'auto';
  find('.card').append(stampElement);
  const showStamp = createNewRecordStamp(stampElement, particles(find<HTMLCanvasElement>('.wk-particles')));

  let shownGift: Pick<GiftEvent, 'sender' | 'name' | 'rawName' | 'image'> | undefined;
  const showGift = (startValue: number): void => {
    if (!shownGift) return;
    // Set the picture first: its size decides how much space the name has.
    setGiftPicture(picture, shownGift.image);
    card.showViewer(shownGift.sender, giftName(shownGift) || 'Gift', {
      startValue,
      value: recordTracker.best(),
      unit,
      countUpMs,
    });
  };

  registerRestorableState({
    resetOnChangeOf: [countsEachEvent],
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
    const recordChange = recordTracker.updateRecord(runOf(gift), getValue(gift));
    if (!recordChange) return;
    if (recordChange === 'raised') {
      card.raiseNumber(recordTracker.best());
      return;
    }
    const { previousRecord: previousBest } = recordChange;
    shownGift = gift;
    card.turnTo(
      () => showGift(previousBest),
      () => {
        if (showsStamp && previousBest > 0) showStamp();
      },
    );
  });
};
