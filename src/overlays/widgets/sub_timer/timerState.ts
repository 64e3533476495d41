import { hash } from '../../kit/kit.ts';

/** A timer that was last saved longer ago than this belongs to another stream. In ms. */
const KEEP_MS = 12 * 3_600_000;
/**
 * A page that opens within this time after the timer's end still shows the ended timer. Later, a new timer
 * starts. In ms.
 */
const ENDED_GRACE_MS = 5 * 60_000;
/**
 * When the streamer changes a setting, a new page opens. It only continues the old page's timer if this timer
 * was saved within this time, in ms.
 */
const HANDOFF_MS = 30_000;

/** Made from the ids of all events that have added time. */
type EventHistoryHash = number;
/** In ms since 1970. */
type EndWithoutTestTime = number;
type WasEndActionHandled = boolean;
type EventCount = number;
/** The widget's setting `run`. It changes when the streamer restarts the timer. */
type RestartTag = string;

/**
 * The state of the timer. It is stored in the browser: don't rename the fields. The timer also runs while the
 * page is closed, because the state contains its end and not the remaining time.
 */
export interface TimerState {
  /** The end that viewers see, including time from tests. In ms since 1970. */
  endsAt: number;
  realEndsAt: EndWithoutTestTime;
  /**
   * Whether the action at the end has run, or may no longer run because it is too late. If a viewer adds time
   * after the end, the timer runs again, and this is false again.
   */
  realFired: WasEndActionHandled;
  ended: boolean;
  /**
   * A hash of all events that have added time, and their number. Copies of the widget that have received the
   * same events have the same hash. So they use the same key for the action at the end.
   */
  run: EventHistoryHash;
  adds: EventCount;
  /** Likes since the last full hundred. */
  likes: number;
  likeTotal: number;
  /** The setting `start` with which the timer was started, in seconds. */
  start: number;
  /** The tag with which the timer was started. */
  tag: RestartTag;
  savedAt: number;
  /** The version of this data. */
  v: 1;
}

export interface TimeAddition {
  kind: 'gift' | 'follow' | 'like';
  test: boolean;
  /** Identifies the event that adds time. It is the same in every copy of the widget. */
  id: string;
  who: string;
  /** The URL of a picture, or "". */
  image: string;
  likes?: number;
}

export const createTimerState = (
  now: number,
  remainingSeconds: number,
  startSecondsFromSettings: number,
  restartTag: string,
): TimerState => ({
  v: 1,
  endsAt: now + remainingSeconds * 1000,
  realEndsAt: now + remainingSeconds * 1000,
  realFired: false,
  ended: false,
  run: hash('fresh'),
  adds: 0,
  likes: 0,
  likeTotal: 0,
  start: startSecondsFromSettings,
  tag: restartTag,
  savedAt: now,
});

/** Adds time, up to the limit. Time from tests only moves the end that viewers see. */
export const addTime = (
  timer: TimerState,
  now: number,
  seconds: number,
  { test, id }: Pick<TimeAddition, 'test' | 'id'>,
  maxSeconds: number,
): { timer: TimerState; gainedSeconds: number } => {
  const { realFired: wasEndHandled, realEndsAt: endWithoutTests } = timer;
  const addedMs = seconds * 1000;
  const latestEnd = now + maxSeconds * 1000;
  const previousEnd = Math.max(timer.endsAt, now);
  const newTimer = { ...timer };
  let endsAt = Math.min(previousEnd + addedMs, latestEnd);
  if (!test) {
    // If the timer had already ended, this addition starts it again. The next end then fires the action, too.
    if (wasEndHandled) Object.assign(newTimer, { realFired: false, run: hash('revive'), adds: 0 });
    newTimer.realEndsAt = Math.min(Math.max(endWithoutTests, now) + addedMs, latestEnd);
    newTimer.run = hash(`${newTimer.run}|${id}`);
    newTimer.adds++;
    endsAt = Math.max(endsAt, newTimer.realEndsAt);
  }
  newTimer.endsAt = Math.max(timer.endsAt, endsAt);
  return { timer: newTimer, gainedSeconds: Math.max(0, endsAt - previousEnd) / 1000 };
};

/** Only full hundreds of likes add time. The remaining likes count towards the next hundred. */
export const addLikes = (timer: TimerState, count: number): { timer: TimerState; fullHundreds: number } => {
  const likes = timer.likes + count;
  return {
    timer: { ...timer, likes: likes % 100, likeTotal: timer.likeTotal + count },
    fullHundreds: Math.floor(likes / 100),
  };
};

/** Returns the key for the action at the end. Each end has another key. */
export const createKeyOfActionAtTimerEnd = ({
  run: eventHistoryHash,
  adds: additionCount,
  endsAt,
}: TimerState): string =>
  `end${eventHistoryHash.toString(36)}.${additionCount}.${Math.floor(endsAt / 3_600_000)}`;

const isTimerState = (record: unknown): record is TimerState => {
  const { v, endsAt, realEndsAt, savedAt } = (record ?? {}) as Partial<TimerState>;
  return v === 1 && [endsAt, realEndsAt, savedAt].every(Number.isFinite);
};

/** Until this time, another page may continue the timer. */
export const getContinuationDeadline = ({ savedAt, endsAt }: TimerState): number =>
  Math.min(savedAt + KEEP_MS, endsAt + ENDED_GRACE_MS);

/**
 * Returns the stored timer that a page should continue, or null if it should start a new one. Normally, this
 * is the widget's own timer. But when the streamer changes a setting, the widget gets another id, and finds
 * no timer of its own. Then it continues the one that was last saved in this browser.
 */
export const findTimerToContinue = (
  timerOfThisWidget: unknown,
  latestTimerOfAnyWidget: unknown,
  now: number,
  { start: startSeconds, tag: restartTag }: Pick<TimerState, 'start' | 'tag'>,
): TimerState | null => {
  let timer = isTimerState(timerOfThisWidget) ? timerOfThisWidget : null;
  if (
    isTimerState(latestTimerOfAnyWidget) &&
    latestTimerOfAnyWidget.start === startSeconds &&
    (latestTimerOfAnyWidget.tag ?? '') === restartTag &&
    now - latestTimerOfAnyWidget.savedAt < HANDOFF_MS &&
    (!timer || latestTimerOfAnyWidget.savedAt > timer.savedAt)
  )
    timer = latestTimerOfAnyWidget;
  return timer && now <= getContinuationDeadline(timer) ? timer : null;
};
