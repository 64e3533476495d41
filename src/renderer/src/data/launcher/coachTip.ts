// Tips that the coach, a web service, gives the streamer during a stream.

import type { EncoreCue } from '../../../../shared/records/coach.ts';
import { areCoachTipsOn } from '../settings/coachTipsSetting.ts';
import { createStore, useStore } from '../createStore.ts';

/** The kinds of tips, with the mood in which the mascot Puddle shows them. */
export const coachCueKinds = {
  'big-gift': 'cheer',
  'goal-close': 'fire',
  'viewers-sliding': 'worried',
  newcomers: 'wave',
  'quiet-gifts': 'idle',
  'chat-silent': 'idle',
  finale: 'trophy',
} as const;

export type CoachTip = EncoreCue & { kind: keyof typeof coachCueKinds };
const isKnownTip = (tip: EncoreCue): tip is CoachTip => Object.hasOwn(coachCueKinds, tip.kind);

/** The latest tip. Each new tip replaces the previous one. */
const shownTip = createStore<CoachTip | null>(
  null,
  () =>
    window.api?.onCoachCue((tip) => {
      if (tip && isKnownTip(tip) && areCoachTipsOn()) shownTip.set(tip);
    }) ?? (() => {}),
);
export const useCoachTip = () => useStore(shownTip);

/** Reports whether the streamer has accepted a tip. */
export function answerCue({ id }: CoachTip, isAccepted: boolean) {
  window.api?.coachAnswer(id, isAccepted);
}
/** Hides a tip, unless a newer one has replaced it. */
export function dismissCoachTip(tip: CoachTip) {
  if (shownTip.get() === tip) shownTip.set(null);
}
