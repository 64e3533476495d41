import type { EncoreCue } from '../../../../shared/records/coach.ts';
import { areCoachCuesOn } from '../settings/coachCueSetting.ts';
import { createStore, useStore } from '../createStore.ts';

/** What the coach can say, and the mood in which Puddle says it. */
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
const isKnown = (cue: EncoreCue): cue is CoachCue => Object.hasOwn(coachCueKinds, cue.kind);

/** The newest tip: it takes the place of the one before. */
const shown = createStore<CoachCue | null>(
  null,
  () =>
    window.api?.onCoachCue((cue) => {
      if (cue && isKnown(cue) && areCoachCuesOn()) shown.set(cue);
    }) ?? (() => {}),
);
export const useCoachCue = () => useStore(shown);

export function answerCue({ id }: CoachCue, isAccepted: boolean) {
  window.api?.coachAnswer(id, isAccepted);
}
/** Unless another one has come since. */
export function dismissCoachCue(cue: CoachCue) {
  if (shown.get() === cue) shown.set(null);
}
