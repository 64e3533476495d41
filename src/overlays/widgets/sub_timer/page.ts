import { subTimer } from '../../../shared/widgets/subTimer.ts';
import {
  type ActionStatusDisplay,
  coinsOf,
  combo,
  eventKey,
  find,
  fireActionAndShowStatus,
  isInGame,
  isReceivingMissedEvents,
  registerRestorableState,
  on,
  preview,
  readSettings,
  createTimerGroup,
  useAudio,
  runBeforePageIsReplaced,
} from '../../kit/kit.ts';
import { createTimerDisplay } from './timerDisplay.ts';
import { readStoredTimers, storeTimer } from './storage.ts';
import {
  type TimeAddition,
  type TimerState,
  createKeyOfActionAtTimerEnd,
  getContinuationDeadline,
  createTimerState,
  findTimerToContinue,
  addLikes,
  addTime,
} from './timerState.ts';
import { createAddedTimeChips } from './addedTimeChips.ts';

/** The clock can show at most 99:59:59. */
const MAX_SECONDS = 359_999;
/**
 * If the time runs out while no page is open, the next page to open still runs the action. But it does so
 * only within this time after the end, in ms.
 */
const LATE_FIRE_MS = 60_000;
const SAVE_MS = 15_000;
/**
 * If the time has run out when the page opens, it waits this long before it ends the timer. The page that
 * this one replaced may still pass on more time. In ms.
 */
const HANDOVER_MS = 300;
const CATCH_UP_STEP_MS = 20;
const DEMO_PAUSE_MS = 5600;
const LAST_BEAT_SECONDS = 10;

const config = readSettings(subTimer);
const maxSeconds = config.max || MAX_SECONDS;
let isStored = config.persist && !preview;
const timerDisplay = createTimerDisplay(config.hours);
const showAddedTime = createAddedTimeChips(config.color);
const giftCounter = combo();
const timers = createTimerGroup();
let demoTimer = 0;
let shownSeconds = -1;
let statusDisplay: ActionStatusDisplay | undefined;

const createNewTimer = (now: number) => {
  const seconds = Math.min(config.start, maxSeconds);
  return createTimerState(now, preview ? Math.max(1, seconds - 2) : seconds, config.start, config.run);
};
const findStored = (now: number) =>
  isStored ? findTimerToContinue(...readStoredTimers(), now, { start: config.start, tag: config.run }) : null;
let timer = findStored(Date.now()) ?? createNewTimer(Date.now());

const save = (): void => {
  if (!isStored) return;
  timer.savedAt = Date.now();
  storeTimer(timer);
};

/** Ends the timer. `overdueMs`: how long ago the time has run out. */
const endTimer = (overdueMs: number, isRestored: boolean): void => {
  if (timer.ended) return;
  timers.clear();
  const isDue = !timer.realFired && overdueMs <= LATE_FIRE_MS;
  // Set `realFired` even if the action didn't run. Otherwise, another page could run it much later.
  timer = { ...timer, ended: true, realFired: true };
  timerDisplay.show(0, !isRestored);
  timerDisplay.showEnd(!isRestored || isDue);
  if (isDue) {
    const key = eventKey({ msgId: 'end' }, createKeyOfActionAtTimerEnd(timer));
    statusDisplay = fireActionAndShowStatus(config.wg, config.ea, { key, cool: 2000 });
    statusDisplay.attachStatusChip(find('.wk-ingame'));
  }
  save();
  if (!preview) return;
  clearTimeout(demoTimer);
  demoTimer = window.setTimeout(restartDemo, DEMO_PAUSE_MS);
};

/**
 * Updates the clock, and runs again at the next full second. The time is always calculated from `endsAt`, so
 * that errors never add up.
 */
const updateClock = (): void => {
  timers.clear();
  if (timer.ended) return;
  const remainingMs = timer.endsAt - Date.now();
  if (remainingMs <= 0 && isReceivingMissedEvents()) {
    // Wait: the page is still receiving earlier gifts, which may add time.
    timers.schedule(CATCH_UP_STEP_MS, updateClock);
    return;
  }
  if (remainingMs <= 0) {
    endTimer(0, false);
    return;
  }
  const seconds = Math.ceil(remainingMs / 1000);
  timerDisplay.show(seconds, true);
  timerDisplay.mood(seconds);
  if (seconds !== shownSeconds) {
    timerDisplay.blink();
    if (seconds <= LAST_BEAT_SECONDS) timerDisplay.beat();
  }
  shownSeconds = seconds;
  timers.schedule(remainingMs - (seconds - 1) * 1000 + 6, updateClock);
};

/**
 * Continues a timer that was saved by another page. If its time has run out meanwhile, it ends after a
 * moment.
 */
const continueFrom = (saved: TimerState): void => {
  const now = Date.now();
  // Apply the limit again, because the streamer may have lowered it.
  const endsAt = Math.min(saved.endsAt, now + maxSeconds * 1000);
  timer = { ...saved, endsAt, realEndsAt: Math.min(saved.realEndsAt, endsAt), ended: false };
  timerDisplay.hideEnd();
  timerDisplay.show(Math.max(0, Math.ceil((endsAt - now) / 1000)), false);
  timerDisplay.fit();
  if (endsAt > now) updateClock();
  else endWhenCaughtUp(HANDOVER_MS);
  save();
};

const endWhenCaughtUp = (waitMs: number): void => {
  timers.clear();
  timers.schedule(waitMs, () => {
    if (isReceivingMissedEvents()) endWhenCaughtUp(CATCH_UP_STEP_MS);
    else endTimer(Date.now() - timer.endsAt, true);
  });
};

const resumeAfterEnd = (): void => {
  timer = { ...timer, ended: false };
  statusDisplay?.detachStatusChip();
  timerDisplay.hideEnd();
  updateClock();
};

const restartDemo = (): void => {
  // Do nothing if a gift has restarted the timer meanwhile.
  if (!timer.ended) return;
  timer = createNewTimer(Date.now());
  resumeAfterEnd();
};

const addSeconds = (seconds: number, addition: TimeAddition): void => {
  if (!(seconds > 0)) return;
  const now = Date.now();
  const { timer: newTimer, gainedSeconds } = addTime(timer, now, seconds, addition, maxSeconds);
  timer = newTimer;
  save();
  if (!timer.ended) updateClock();
  else if (timer.endsAt > now) resumeAfterEnd();
  showAddedTime(gainedSeconds, seconds, addition);
  timerDisplay.showGain(gainedSeconds);
};

/** Works for all kinds of events: Studio sets `test` in those that it plays itself. */
const isTestEvent = (event: object): boolean => 'test' in event && Boolean(event.test);

on('gift', (gift) => {
  const count = giftCounter.delta(gift);
  addSeconds(coinsOf(gift, count) * config.coin, {
    kind: 'gift',
    test: isTestEvent(gift),
    id: `g${eventKey(gift, 0)}`,
    who: gift.sender || gift.nickname || '',
    image: gift.image || '',
  });
});

on('follow', (follow) => {
  const { sender, nickname, profilePicture } = follow;
  const who = sender || nickname || '';
  addSeconds(config.follow, {
    kind: 'follow',
    test: isTestEvent(follow),
    id: `f${sender}`,
    who,
    image: profilePicture || '',
  });
});

on('like', (like) => {
  if (config.likes <= 0) return;
  const count = Math.max(1, Number(like.count) || 1);
  const test = isTestEvent(like);
  let fullHundreds = Math.floor(count / 100);
  if (!test) ({ timer, fullHundreds } = addLikes(timer, count));
  addSeconds(fullHundreds * config.likes, {
    kind: 'like',
    test,
    id: test ? 'lt' : `l${timer.likeTotal}`,
    who: '',
    image: '',
    likes: fullHundreds * 100,
  });
});

find('.label').textContent = config.label;
find('.plate').hidden = config.label === '';
find('.end').textContent = config.end;
useAudio(['timer_add', 'timer_end']);

continueFrom(timer);
// Where a page that opens later gets the timer from:
// - In a game, the page can't read the browser storage of earlier pages. So it continues from the launcher's
//   backup, and receives all events since then.
// - In the capture window and in web sources, the timer is in the browser storage. This is newer than a
//   backup, because the timers of all scenes save there. So the state is transient, i.e. it isn't backed up:
//   only a page that replaces this one directly gets it.
registerRestorableState({
  resetOnChangeOf: [config.start, config.run],
  endsSoon: () => !isInGame,
  validUntil: () => (config.persist ? getContinuationDeadline(timer) : 0),
  save: () => timer,
  restore: continueFrom,
});
// From now on, only the page that replaces this one may save the timer.
runBeforePageIsReplaced(() => {
  save();
  isStored = false;
});
if (isStored) {
  setInterval(save, SAVE_MS);
  window.addEventListener('pagehide', save);
}
document.addEventListener('visibilitychange', () => {
  if (document.hidden) save();
  else updateClock();
});
