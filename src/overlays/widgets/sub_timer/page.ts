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
import { face } from './face.ts';
import { readClocks, writeClock } from './storage.ts';
import {
  type Addition,
  type Subathon,
  endSlot,
  lastsUntil,
  newSubathon,
  resumed,
  withLikes,
  withTime,
} from './subathon.ts';
import { timeChips } from './timeChips.ts';

/** 99:59:59 is all that the board can show. */
const MOST_S = 359_999;
/** An end that nobody saw still fires so long after it, ms. */
const LATE_FIRE_MS = 60_000;
const SAVE_MS = 15_000;
/** The page before this one may still hand over more time, ms */
const OPENING_MS = 300;
const CATCH_UP_STEP_MS = 20;
const DEMO_PAUSE_MS = 5600;
const LAST_BEATS = 10;

const config = readSettings(subTimer);
const cap = config.max || MOST_S;
let keeps = config.persist && !preview;
const view = face(config.hours);
const showTime = timeChips(config.color);
const gifts = combo();
const steps = createShowTimers();
let nextDemo = 0;
let shown = -1;
let outcome: Outcome | undefined;

const begin = (now: number) => {
  const seconds = Math.min(config.start, cap);
  return newSubathon(now, preview ? Math.max(1, seconds - 2) : seconds, config.start, config.run);
};
const restore = (now: number) =>
  keeps ? resumed(...readClocks(), now, { start: config.start, tag: config.run }) : null;
let clock = restore(Date.now()) ?? begin(Date.now());

const save = (): void => {
  if (!keeps) return;
  clock.savedAt = Date.now();
  writeClock(clock);
};

/** `late`: ms since the end that a reload has found */
const finish = (late: number, isRestored: boolean): void => {
  if (clock.ended) return;
  steps.clear();
  const isDue = !clock.realFired && late <= LATE_FIRE_MS;
  // In every case: an end that didn't fire now never does, whoever brings the clock back.
  clock = { ...clock, ended: true, realFired: true };
  view.show(0, !isRestored);
  view.end(!isRestored || isDue);
  if (isDue) {
    const key = eventKey({ msgId: 'end' }, endSlot(clock));
    outcome = fireOutcome(config.wg, config.ea, { key, cool: 2000 });
    outcome.attachChip(find('.wk-ingame'));
  }
  save();
  if (!preview) return;
  clearTimeout(nextDemo);
  nextDemo = window.setTimeout(restartDemo, DEMO_PAUSE_MS);
};

/** Wakes at every full second, and takes the time from the deadline alone. */
const run = (): void => {
  steps.clear();
  if (clock.ended) return;
  const left = clock.endsAt - Date.now();
  if (left <= 0 && isCatchingUp()) {
    // Gifts that have waited for this page may bring more time.
    steps.schedule(CATCH_UP_STEP_MS, run);
    return;
  }
  if (left <= 0) {
    finish(0, false);
    return;
  }
  const seconds = Math.ceil(left / 1000);
  view.show(seconds, true);
  view.mood(seconds);
  if (seconds !== shown) {
    view.blink();
    if (seconds <= LAST_BEATS) view.beat();
  }
  shown = seconds;
  steps.schedule(left - (seconds - 1) * 1000 + 6, run);
};

/** With a clock that has run on another page. One that has ended meanwhile ends once nothing more can come from there. */
const goOnWith = (last: Subathon): void => {
  const now = Date.now();
  // A lower limit shortens a clock that was running.
  const endsAt = Math.min(last.endsAt, now + cap * 1000);
  clock = { ...last, endsAt, realEndsAt: Math.min(last.realEndsAt, endsAt), ended: false };
  view.revive();
  view.show(Math.max(0, Math.ceil((endsAt - now) / 1000)), false);
  view.fit();
  if (endsAt > now) run();
  else endLate(OPENING_MS);
  save();
};

const endLate = (waitMs: number): void => {
  steps.clear();
  steps.schedule(waitMs, () => {
    if (isCatchingUp()) endLate(CATCH_UP_STEP_MS);
    else finish(Date.now() - clock.endsAt, true);
  });
};

const revive = (): void => {
  clock = { ...clock, ended: false };
  outcome?.detachChip();
  view.revive();
  run();
};

const restartDemo = (): void => {
  // A gift may have brought it back meanwhile.
  if (!clock.ended) return;
  clock = begin(Date.now());
  revive();
};

const credit = (seconds: number, addition: Addition): void => {
  if (!(seconds > 0)) return;
  const now = Date.now();
  const { clock: next, gained } = withTime(clock, now, seconds, addition, cap);
  clock = next;
  save();
  if (!clock.ended) run();
  else if (clock.endsAt > now) revive();
  showTime(gained, seconds, addition);
  view.cheer(gained);
};

/** Of whatever kind: Studio marks what it plays itself. */
const isTest = (event: object): boolean => 'test' in event && Boolean(event.test);

on('gift', (gift) => {
  const count = gifts.delta(gift);
  credit(coinsOf(gift, count) * config.coin, {
    kind: 'gift',
    test: isTest(gift),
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
    test: isTest(follow),
    id: `f${sender}`,
    who,
    image: profilePicture || '',
  });
});

on('like', (like) => {
  if (config.likes <= 0) return;
  const count = Math.max(1, Number(like.count) || 1);
  const test = isTest(like);
  let hundreds = Math.floor(count / 100);
  if (!test) ({ clock, hundreds } = withLikes(clock, count));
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

goOnWith(clock);
// The next game finds nothing that was saved in this one: it gets a copy, and what that lacks. Elsewhere, what other scenes
// have saved meanwhile has more than a copy.
persistState({
  dependsOn: [config.start, config.run],
  isTransient: () => !isInGame,
  validUntil: () => (config.persist ? lastsUntil(clock) : 0),
  save: () => clock,
  restore: goOnWith,
});
// What the next page saves must stand.
beforePageIsReplaced(() => {
  save();
  keeps = false;
});
if (keeps) {
  setInterval(save, SAVE_MS);
  window.addEventListener('pagehide', save);
}
document.addEventListener('visibilitychange', () => {
  if (document.hidden) save();
  else run();
});
