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
import { readStoredClocks, storeClock } from './storage.ts';
import {
  type Addition,
  type Subathon,
  getEndKey,
  getValidUntil,
  createSubathon,
  findStoredClock,
  addLikes,
  addTime,
} from './subathon.ts';
import { createTimeChips } from './timeChips.ts';

/** 99:59:59 is all that the board can show. */
const MAX_SECONDS = 359_999;
/** An end that nobody saw still fires so long after it, ms. */
const LATE_FIRE_MS = 60_000;
const SAVE_MS = 15_000;
/** The page before this one may still hand over more time, ms */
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
  isStored ? findStoredClock(...readStoredClocks(), now, { start: config.start, tag: config.run }) : null;
let clock = restoreStored(Date.now()) ?? startNew(Date.now());

const save = (): void => {
  if (!isStored) return;
  clock.savedAt = Date.now();
  storeClock(clock);
};

/** `late`: ms since the end that a reload has found */
const finish = (late: number, isRestored: boolean): void => {
  if (clock.ended) return;
  timers.clear();
  const isDue = !clock.realFired && late <= LATE_FIRE_MS;
  // In every case: an end that didn't fire now never does, whoever brings the clock back.
  clock = { ...clock, ended: true, realFired: true };
  timerFace.show(0, !isRestored);
  timerFace.showEnd(!isRestored || isDue);
  if (isDue) {
    const key = eventKey({ msgId: 'end' }, getEndKey(clock));
    outcome = fireOutcome(config.wg, config.ea, { key, cool: 2000 });
    outcome.attachChip(find('.wk-ingame'));
  }
  save();
  if (!preview) return;
  clearTimeout(demoTimer);
  demoTimer = window.setTimeout(restartDemo, DEMO_PAUSE_MS);
};

/** Wakes at every full second, and takes the time from the deadline alone. */
const run = (): void => {
  timers.clear();
  if (clock.ended) return;
  const remainingMs = clock.endsAt - Date.now();
  if (remainingMs <= 0 && isCatchingUp()) {
    // Gifts that have waited for this page may bring more time.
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

/** With a clock that has run on another page. One that has ended meanwhile ends once nothing more can come from there. */
const continueFrom = (saved: Subathon): void => {
  const now = Date.now();
  // A lower limit shortens a clock that was running.
  const endsAt = Math.min(saved.endsAt, now + maxSeconds * 1000);
  clock = { ...saved, endsAt, realEndsAt: Math.min(saved.realEndsAt, endsAt), ended: false };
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
    else finish(Date.now() - clock.endsAt, true);
  });
};

const revive = (): void => {
  clock = { ...clock, ended: false };
  outcome?.detachChip();
  timerFace.hideEnd();
  run();
};

const restartDemo = (): void => {
  // A gift may have brought it back meanwhile.
  if (!clock.ended) return;
  clock = startNew(Date.now());
  revive();
};

const credit = (seconds: number, addition: Addition): void => {
  if (!(seconds > 0)) return;
  const now = Date.now();
  const { clock: newClock, gainedSeconds: gained } = addTime(clock, now, seconds, addition, maxSeconds);
  clock = newClock;
  save();
  if (!clock.ended) run();
  else if (clock.endsAt > now) revive();
  showAddedTime(gained, seconds, addition);
  timerFace.cheer(gained);
};

/** Of whatever kind: Studio marks what it plays itself. */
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
  if (!test) ({ clock, hundreds } = addLikes(clock, count));
  credit(hundreds * config.likes, {
    kind: 'like',
    test,
    id: test ? 'lt' : `l${clock.likeTotal}`,
    who: '',
    image: '',
    likes: hundreds * 100,
  });
});

find('.label').textContent = config.label;
find('.plate').hidden = config.label === '';
find('.end').textContent = config.end;
useAudio(['timer_add', 'timer_end']);

continueFrom(clock);
// The next game finds nothing that was saved in this one: it gets a copy, and what that lacks. Elsewhere, what other scenes
// have saved meanwhile has more than a copy.
persistState({
  dependsOn: [config.start, config.run],
  isTransient: () => !isInGame,
  validUntil: () => (config.persist ? getValidUntil(clock) : 0),
  save: () => clock,
  restore: continueFrom,
});
// What the next page saves must stand.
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
