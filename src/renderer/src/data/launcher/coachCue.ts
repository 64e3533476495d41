// Tips that the coach, a web service, gives the streamer during a stream.

import type { EncoreCue } from '../../../../shared/records/coach.ts';
import { areCoachCuesOn } from '../settings/coachCuesSetting.ts';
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

export type CoachCue = EncoreCue & { kind: keyof typeof coachCueKinds };
const isKnownCue = (cue: EncoreCue): cue is CoachCue => Object.hasOwn(coachCueKinds, cue.kind);

/** The latest tip. Each new tip replaces the previous one. */
const shownCue = createStore<CoachCue | null>(
  null,
  () =>
    window.api?.onCoachCue((cue) => {
      if (cue && isKnownCue(cue) && areCoachCuesOn()) shownCue.set(cue);
    }) ?? (() => {}),
);
export const useCoachCue = () => useStore(shownCue);

/** Reports whether the streamer has accepted a tip. */
export function answerCue({ id }: CoachCue, isAccepted: boolean) {
  window.api?.coachAnswer(id, isAccepted);
}
/** Hides a tip, unless a newer one has replaced it. */
export function dismissCoachCue(cue: CoachCue) {
  if (shownCue.get() === cue) shownCue.set(null);
}
