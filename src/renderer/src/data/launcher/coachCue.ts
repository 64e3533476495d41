import type { EncoreCue } from '../../../../shared/records/coach.ts';
import { areCoachCuesOn } from '../settings/coachCues.ts';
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

export type KnownCue = EncoreCue & { kind: keyof typeof coachCueKinds };
const isKnown = (cue: EncoreCue): cue is KnownCue => Object.hasOwn(coachCueKinds, cue.kind);

/** The newest tip: it takes the place of the one before. */
const shown = createStore<KnownCue | null>(
  null,
  () =>
    window.api?.onCoachCue((cue) => {
      if (cue && isKnown(cue) && areCoachCuesOn()) shown.set(cue);
    }) ?? (() => {}),
);
export const useCoachCue = () => useStore(shown);

export function answerCue({ id }: KnownCue, isAccepted: boolean) {
  window.api?.coachAnswer(id, isAccepted);
}
/** Unless another one has come since. */
export function dropCue(cue: KnownCue) {
  if (shown.get() === cue) shown.set(null);
}
