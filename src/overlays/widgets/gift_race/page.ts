import type { GiftEvent } from '../../../shared/records/live.ts';
import { giftRace } from '../../../shared/widgets/giftRace.ts';
import {
  type ActionStatusDisplay,
  coinsOf,
  combo,
  createCountdown,
  createScaledBox,
  eventKey,
  find,
  fireActionAndShowStatus,
  registerRestorableState,
  on,
  particles,
  preview,
  replay,
  readSettings,
  sfx,
  shot,
  createTimerGroup,
  t,
  useAudio,
} from '../../kit/kit.ts';
import { createFinishCard } from './finishCard.ts';
import { type MoveResult, type Viewer, createRace } from './race.ts';
import { createRaceHeader } from './raceHeader.ts';
import { createRaceTrack } from './raceTrack.ts';

/** How long each of 3, 2 and 1 is shown, in ms. */
const COUNTDOWN_STEP_MS = 800;
/** The racers in previews, and how far they have run, as a share of the track. */
const DEMO_RACERS = {
  'comet.watcher': 0.72,
  topdonor_fan: 0.55,
  luneee: 0.41,
  nightowl99: 0.3,
  'mossy.jay': 0.16,
  sunny_xo: 0.08,
} as const;
const DEMO_WAITING_VIEWERS = ['pixelpear', 'goldfin_gem', 'sunny_xo'] as const;

const config = readSettings(giftRace);
const box = createScaledBox(find('.race'), { width: giftRace.width, height: giftRace.height });
const particleField = particles(find<HTMLCanvasElement>('.wk-particles'), { max: 420, scale: box.scale });
const countdownElement = find('.count');
const race = createRace(config);
const header = createRaceHeader(race, config.title, () => Math.ceil(lobbyTimer.remainingMs() / 1000));
const track = createRaceTrack(race, config, box, particleField);
const finishCard = createFinishCard(box, particleField, config.color);
const giftCounter = combo();
const timers = createTimerGroup();
let statusDisplay: ActionStatusDisplay | undefined;
/** When the countdown from 3 began, in ms since 1970. */
let countsSince = 0;

const showCountdownText = (text: string, isGo = false): void => {
  countdownElement.hidden = false;
  countdownElement.textContent = text;
  countdownElement.classList.toggle('go', isGo);
  countdownElement.classList.remove('leaves');
  replay(countdownElement, 'wk-slam');
  if (isGo) sfx('race_go', { vol: 0.9 });
  else sfx('vote_tick', { vol: 0.55, rate: text === '1' ? 1.12 : 1 });
  timers.schedule(isGo ? 620 : 520, () => countdownElement.classList.add('leaves'));
};

const startCountdown = (): void => {
  race.startCountdown();
  header.updateStatus();
  continueCountdown(Date.now());
};

const continueCountdown = (startedAt: number): void => {
  countsSince = startedAt;
  const elapsedMs = Date.now() - startedAt;
  for (const [i, text] of ['3', '2', '1'].entries()) {
    if (i * COUNTDOWN_STEP_MS >= elapsedMs)
      timers.schedule(i * COUNTDOWN_STEP_MS - elapsedMs, () => showCountdownText(text));
  }
  timers.schedule(3 * COUNTDOWN_STEP_MS - elapsedMs, startRace);
};

const startRace = (): void => {
  for (const lane of race.start(Date.now())) track.showDust(lane);
  showCountdownText(t('gift_race.go'), true);
  timers.schedule(1020, () => {
    countdownElement.hidden = true;
  });
  track.wake();
  header.updateStatus();
};

const lobbyTimer = createCountdown({ onSecond: () => header.updateStatus(), onEnd: startCountdown });

/** Starts the race when two viewers have joined. `config.wait` gives other viewers time to join, too. */
const startRaceIfReady = (): void => {
  const racerCount = race.racers().filter((racer) => racer !== undefined).length;
  if (race.phase() !== 'lobby' || racerCount < 2 || lobbyTimer.remainingMs() > 0) return;
  if (config.wait > 0) lobbyTimer.start(config.wait * 1000);
  else startCountdown();
};

const isPhotoFinish = (): boolean => {
  const [, secondLane = -1] = race.order();
  return (race.racers()[secondLane]?.at ?? 0) >= 0.92 * config.goal;
};

/** Ends the race. `winningEvent` is the like or gift that brought the winner to the finish line. */
const finishRace = (winningEvent: Partial<GiftEvent>): void => {
  const lane = race.winner();
  const racer = race.racers()[lane];
  if (!racer) return;
  statusDisplay = fireActionAndShowStatus(config.wg, config.ka, {
    // Some likes have no message id. The same number of likes may decide the next race, so the race's number
    // makes the key unique.
    key: eventKey(winningEvent, winningEvent.msgId ? 'race' : `race${race.raceNumber()}`),
    sender: racer.who,
    test: winningEvent.test ?? false,
    cool: 4000,
  });
  timers.clear();
  countdownElement.hidden = true;
  replay(find('.flash'), 'on');
  shot(find('.flag'), 'waves', 2000);
  track.celebrateWinner(lane);
  finishCard.show({ lane, racer, isPhotoFinish: isPhotoFinish(), statusDisplay }, () =>
    track.jumpToPosition(lane),
  );
  resultTimer.start(config.gap * 1000);
  header.updateStatus();
};

const resultTimer = createCountdown({
  onSecond: finishCard.showRemainingSeconds,
  onEnd() {
    statusDisplay?.detachStatusChip();
    race.prepareNext(Date.now());
    finishCard.hide();
    track.showAllRacers();
    header.showQueue();
    startRaceIfReady();
    header.updateStatus();
  },
});

/** Shows what a like or a gift has done. Returns whether the viewer has a lane. */
const showMove = (move: MoveResult): boolean => {
  header.showQueue();
  if (move.lane < 0) return false;
  track.showMove(move);
  if (move.hasJustJoined) {
    startRaceIfReady();
    header.updateStatus();
  }
  return true;
};

const getViewer = ({ sender, nickname, profilePicture }: Partial<GiftEvent>): Viewer | undefined => {
  const who = sender || nickname;
  return who ? { who, avatar: profilePicture ?? '' } : undefined;
};

on('like', (like) => {
  // Most likes come without a profile picture, so a racer often gets a picture only with the first gift.
  const viewer = getViewer(like);
  if (!viewer) return;
  const likes = Math.max(1, like.count || 1);
  const wasOver = race.phase() === 'done';
  const move = race.handleLike(viewer, (likes * config.likes) / 10, Date.now());
  if (!showMove(move)) return;
  track.showHearts(move.lane, likes);
  if (!wasOver && race.phase() === 'done') finishRace({ sender: viewer.who, count: likes });
});

on('gift', (gift) => {
  const count = giftCounter.delta(gift);
  const viewer = getViewer(gift);
  if (count <= 0 || !viewer) return;
  const wasOver = race.phase() === 'done';
  const coins = Math.max(count, coinsOf(gift, count));
  const move = race.handleGift(viewer, (coins * config.coins) / 10, Date.now());
  if (!showMove(move)) return;
  track.showGiftText(move, gift);
  if (!wasOver && race.phase() === 'done') finishRace(gift);
});

registerRestorableState({
  endsSoon: () => true,
  keptWhileHiddenMs: 60_000,
  save: () => ({
    race: race.save(),
    countsSince,
    startsAt: lobbyTimer.endsAt(),
    restsUntil: resultTimer.endsAt(),
  }),
  restore(saved) {
    race.restore(saved.race);
    track.showAllRacers();
    const phase = race.phase();
    if (phase === 'lobby') {
      if (saved.startsAt > 0) lobbyTimer.runUntil(saved.startsAt);
      else startRaceIfReady();
    }
    if (phase === 'count') continueCountdown(saved.countsSince);
    if (phase === 'done') {
      const racer = race.racers()[race.winner()];
      if (racer) finishCard.restore({ lane: race.winner(), racer, isPhotoFinish: isPhotoFinish() });
      resultTimer.runUntil(saved.restsUntil || Date.now());
    }
    header.showQueue();
    header.updateStatus();
  },
});

/** Shows the middle of a race. Racers stand still, unless the preview gets a like. */
const showDemo = (): void => {
  const moveDemoRacer = (who: string, distance: number): void => {
    race.handleLike({ who, avatar: '' }, distance, Date.now());
  };
  const racers = Object.entries(DEMO_RACERS).slice(0, config.lanes);
  for (const [who] of racers) moveDemoRacer(who, 0);
  race.start(Date.now());
  for (const [who, share] of racers) {
    for (let remainingDistance = share * config.goal; remainingDistance > 0; remainingDistance -= config.cap)
      moveDemoRacer(who, remainingDistance);
  }
  for (const who of DEMO_WAITING_VIEWERS) moveDemoRacer(who, 0);
  track.showAllRacers('run');
};

/** For tests: describes the race. They call it as `__race()`. */
const getSnapshot = () => ({
  phase: race.phase(),
  race: race.raceNumber(),
  lanes: race
    .racers()
    .map((racer) =>
      racer ? { who: racer.who, dist: Math.round(racer.at * 10) / 10, bank: racer.headStart } : null,
    ),
  waiting: race.waiting().map(({ who }) => who),
  bank: Object.fromEntries(race.headStarts()),
});
Object.assign(window, { __race: getSnapshot });

useAudio(['bubble_pop', 'vote_tick', 'race_go', 'race_step', 'combo_up', 'prize_win']);
if (preview) showDemo();
header.updateStatus();
header.showQueue();
header.keepFitting();
