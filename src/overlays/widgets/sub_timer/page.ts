import { subTimer } from '../../../shared/widgets/subTimer.ts';
import {
  type Outcome,
  coinsOf,
  combo,
  eventKey,
  find,
  fireOutcome,
  isInGame,
  isCatchingUp,
  persistState,
  on,
  preview,
  readSettings,
  createShowTimers,
  useAudio,
  beforePageIsReplaced,
} from '../../kit/kit.ts';
import { createTimerFace } from './face.ts';
import { readStoredSubathons, storeSubathon } from './storage.ts';
import {
  type Addition,
  type Subathon,
  getEndKey,
  getValidUntil,
  createSubathon,
  findStoredSubathon,
  addLikes,
  addTime,
} from './subathon.ts';
import { createTimeChips } from './timeChips.ts';

/** The clock can show at most 99:59:59. */
const MAX_SECONDS = 359_999;
/**
 * If the time ran out while no page was open, the action still runs within this time after the end. In ms.
 */
const LATE_FIRE_MS = 60_000;
const SAVE_MS = 15_000;
/**
 * If the time has run out when the page opens, it waits this long before it ends the timer. The previous page
 * may still pass on more time. In ms.
 */
const HANDOVER_MS = 300;
const CATCH_UP_STEP_MS = 20;
const DEMO_PAUSE_MS = 5600;
const LAST_BEAT_SECONDS = 10;

const config = readSettings(subTimer);
const maxSeconds = config.max || MAX_SECONDS;
let isStored = config.persist && !preview;
const timerFace = createTimerFace(config.hours);
const showAddedTime = createTimeChips(config.color);
const streaks = combo();
const timers = createShowTimers();
let demoTimer = 0;
let shownSeconds = -1;
let outcome: Outcome | undefined;

const startNew = (now: number) => {
  const seconds = Math.min(config.start, maxSeconds);
  return createSubathon(now, preview ? Math.max(1, seconds - 2) : seconds, config.start, config.run);
};
const restoreStored = (now: number) =>
  isStored
    ? findStoredSubathon(...readStoredSubathons(), now, { start: config.start, tag: config.run })
    : null;
let subathon = restoreStored(Date.now()) ?? startNew(Date.now());

const save = (): void => {
  if (!isStored) return;
  subathon.savedAt = Date.now();
  storeSubathon(subathon);
};

/** Ends the timer. `late`: how long ago the time has run out, in ms. */
const finish = (late: number, isRestored: boolean): void => {
  if (subathon.ended) return;
  timers.clear();
  const isDue = !subathon.realFired && late <= LATE_FIRE_MS;
  // Set `realFired` even if the action didn't run. Otherwise, another page could run it much later.
  subathon = { ...subathon, ended: true, realFired: true };
  timerFace.show(0, !isRestored);
  timerFace.showEnd(!isRestored || isDue);
  if (isDue) {
    const key = eventKey({ msgId: 'end' }, getEndKey(subathon));
    outcome = fireOutcome(config.wg, config.ea, { key, cool: 2000 });
    outcome.attachInGameChip(find('.wk-ingame'));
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
const run = (): void => {
  timers.clear();
  if (subathon.ended) return;
  const remainingMs = subathon.endsAt - Date.now();
  if (remainingMs <= 0 && isCatchingUp()) {
    // The page is still receiving earlier gifts, which may add time.
    timers.schedule(CATCH_UP_STEP_MS, run);
    return;
  }
  if (remainingMs <= 0) {
    finish(0, false);
    return;
  }
  const seconds = Math.ceil(remainingMs / 1000);
  timerFace.show(seconds, true);
  timerFace.mood(seconds);
  if (seconds !== shownSeconds) {
    timerFace.blink();
    if (seconds <= LAST_BEAT_SECONDS) timerFace.beat();
  }
  shownSeconds = seconds;
  timers.schedule(remainingMs - (seconds - 1) * 1000 + 6, run);
};

/**
 * Continues a timer that was saved by another page. If its time has run out meanwhile, it ends after a
 * moment.
 */
const continueFrom = (saved: Subathon): void => {
  const now = Date.now();
  // The streamer may have set a lower limit since then.
  const endsAt = Math.min(saved.endsAt, now + maxSeconds * 1000);
  subathon = { ...saved, endsAt, realEndsAt: Math.min(saved.realEndsAt, endsAt), ended: false };
  timerFace.hideEnd();
  timerFace.show(Math.max(0, Math.ceil((endsAt - now) / 1000)), false);
  timerFace.fit();
  if (endsAt > now) run();
  else endWhenCaughtUp(HANDOVER_MS);
  save();
};

const endWhenCaughtUp = (waitMs: number): void => {
  timers.clear();
  timers.schedule(waitMs, () => {
    if (isCatchingUp()) endWhenCaughtUp(CATCH_UP_STEP_MS);
    else finish(Date.now() - subathon.endsAt, true);
  });
};

const revive = (): void => {
  subathon = { ...subathon, ended: false };
  outcome?.detachInGameChip();
  timerFace.hideEnd();
  run();
};

const restartDemo = (): void => {
  // A gift may have restarted the timer meanwhile.
  if (!subathon.ended) return;
  subathon = startNew(Date.now());
  revive();
};

const credit = (seconds: number, addition: Addition): void => {
  if (!(seconds > 0)) return;
  const now = Date.now();
  const { subathon: newSubathon, gainedSeconds } = addTime(subathon, now, seconds, addition, maxSeconds);
  subathon = newSubathon;
  save();
  if (!subathon.ended) run();
  else if (subathon.endsAt > now) revive();
  showAddedTime(gainedSeconds, seconds, addition);
  timerFace.cheer(gainedSeconds);
};

/** Works for all kinds of events: Studio sets `test` in those that it plays itself. */
const isTestEvent = (event: object): boolean => 'test' in event && Boolean(event.test);

on('gift', (gift) => {
  const count = streaks.delta(gift);
  credit(coinsOf(gift, count) * config.coin, {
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
  credit(config.follow, {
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
  let hundreds = Math.floor(count / 100);
  if (!test) ({ subathon, hundreds } = addLikes(subathon, count));
  credit(hundreds * config.likes, {
    kind: 'like',
    test,
    id: test ? 'lt' : `l${subathon.likeTotal}`,
    who: '',
    image: '',
    likes: hundreds * 100,
  });
});

find('.label').textContent = config.label;
find('.plate').hidden = config.label === '';
find('.end').textContent = config.end;
useAudio(['timer_add', 'timer_end']);

continueFrom(subathon);
// The next game's page can't read what this page has stored in the browser. So it gets a backup, and all
// events since then. In the capture window and in web sources, the browser's storage is newer than a backup,
// because the timers of all scenes save there. So only a page that replaces this one directly gets the state.
persistState({
  dependsOn: [config.start, config.run],
  isTransient: () => !isInGame,
  validUntil: () => (config.persist ? getValidUntil(subathon) : 0),
  save: () => subathon,
  restore: continueFrom,
});
// From now on, only the next page may save the timer.
beforePageIsReplaced(() => {
  save();
  isStored = false;
});
if (isStored) {
  setInterval(save, SAVE_MS);
  window.addEventListener('pagehide', save);
}
document.addEventListener('visibilitychange', () => {
  if (document.hidden) save();
  else run();
});
