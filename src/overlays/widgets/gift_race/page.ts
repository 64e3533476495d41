import type { GiftEvent } from '../../../shared/records/live.ts';
import { giftRace } from '../../../shared/widgets/giftRace.ts';
import {
  type Outcome,
  coinsOf,
  combo,
  createCountdown,
  createDesignBox,
  eventKey,
  find,
  fireOutcome,
  persistState,
  on,
  particles,
  preview,
  replay,
  readSettings,
  sfx,
  shot,
  createShowTimers,
  t,
  useAudio,
} from '../../kit/kit.ts';
import { finishCard } from './finishCard.ts';
import { type Push, type Viewer, viewersRace } from './race.ts';
import { raceHead } from './raceHead.ts';
import { raceTrack } from './raceTrack.ts';

/** From 3 to 2 to 1, ms */
const COUNT_MS = 800;
/** How far the demo's racers are, as shares of the goal */
const DEMO = {
  'comet.watcher': 0.72,
  topdonor_fan: 0.55,
  luneee: 0.41,
  nightowl99: 0.3,
  'mossy.jay': 0.16,
  sunny_xo: 0.08,
} as const;
const DEMO_WAITING = ['pixelpear', 'goldfin_gem', 'sunny_xo'] as const;

const config = readSettings(giftRace);
const box = createDesignBox(find('.race'), { width: giftRace.width, height: giftRace.height });
const field = particles(find<HTMLCanvasElement>('.wk-particles'), { max: 420, scale: box.scale });
const countTag = find('.count');
const race = viewersRace(config);
const head = raceHead(race, config.title, () => Math.ceil(lobby.remainingMs() / 1000));
const track = raceTrack(race, config, box, field);
const card = finishCard(box, field, config.color);
const gifts = combo();
const steps = createShowTimers();
let outcome: Outcome | undefined;
/** When 3, 2, 1 began, by the time of day */
let countsSince = 0;

const shout = (word: string, isGo = false): void => {
  countTag.hidden = false;
  countTag.textContent = word;
  countTag.classList.toggle('go', isGo);
  countTag.classList.remove('leaves');
  replay(countTag, 'wk-slam');
  if (isGo) sfx('race_go', { vol: 0.9 });
  else sfx('vote_tick', { vol: 0.55, rate: word === '1' ? 1.12 : 1 });
  steps.schedule(isGo ? 620 : 520, () => countTag.classList.add('leaves'));
};

const count = (): void => {
  race.count();
  head.tell();
  countSince(Date.now());
};

const countSince = (since: number): void => {
  countsSince = since;
  const passed = Date.now() - since;
  for (const [i, word] of ['3', '2', '1'].entries()) {
    if (i * COUNT_MS >= passed) steps.schedule(i * COUNT_MS - passed, () => shout(word));
  }
  steps.schedule(3 * COUNT_MS - passed, start);
};

const start = (): void => {
  for (const lane of race.start(Date.now())) track.dust(lane);
  shout(t('gift_race.go'), true);
  steps.schedule(1020, () => {
    countTag.hidden = true;
  });
  track.wake();
  head.tell();
};

const lobby = createCountdown({ onSecond: () => head.tell(), onEnd: count });

/** Two can race; the others have a moment to come. */
const gather = (): void => {
  const racers = race.racers().filter((racer) => racer !== undefined).length;
  if (race.phase() !== 'lobby' || racers < 2 || lobby.remainingMs() > 0) return;
  if (config.wait > 0) lobby.start(config.wait * 1000);
  else count();
};

const isClose = (): boolean => {
  const [, second = -1] = race.order();
  return (race.racers()[second]?.at ?? 0) >= 0.92 * config.goal;
};

/** By the like or the gift that brought the winner over the line. */
const finish = (winning: Partial<GiftEvent>): void => {
  const lane = race.winner();
  const racer = race.racers()[lane];
  if (!racer) return;
  outcome = fireOutcome(config.wg, config.ka, {
    // Without a message's id, the same likes in the next race would pass for these.
    key: eventKey(winning, winning.msgId ? 'race' : `race${race.number()}`),
    sender: racer.who,
    test: winning.test ?? false,
    cool: 4000,
  });
  steps.clear();
  countTag.hidden = true;
  replay(find('.flash'), 'on');
  shot(find('.flag'), 'waves', 2000);
  track.cheer(lane);
  card.show({ lane, racer, isClose: isClose(), outcome }, () => track.place(lane));
  pause.start(config.gap * 1000);
  head.tell();
};

const pause = createCountdown({
  onSecond: card.wait,
  onEnd() {
    outcome?.detachChip();
    race.next(Date.now());
    card.hide();
    track.line();
    head.showQueue();
    gather();
    head.tell();
  },
});

/** Answers whether the viewer has a lane. */
const took = (push: Push): boolean => {
  head.showQueue();
  if (push.lane < 0) return false;
  track.take(push);
  if (push.isNew) {
    gather();
    head.tell();
  }
  return true;
};

const viewerOf = ({ sender, nickname, profilePicture }: Partial<GiftEvent>): Viewer | undefined => {
  const who = sender || nickname;
  return who ? { who, avatar: profilePicture ?? '' } : undefined;
};

on('like', (like) => {
  // Of most likes, only the handle is known.
  const viewer = viewerOf(like);
  if (!viewer) return;
  const likes = Math.max(1, like.count || 1);
  const wasOver = race.phase() === 'done';
  const push = race.like(viewer, (likes * config.likes) / 10, Date.now());
  if (!took(push)) return;
  track.puffHearts(push.lane, likes);
  if (!wasOver && race.phase() === 'done') finish({ sender: viewer.who, count: likes });
});

on('gift', (gift) => {
  const count = gifts.delta(gift);
  const viewer = viewerOf(gift);
  if (count <= 0 || !viewer) return;
  const wasOver = race.phase() === 'done';
  const coins = Math.max(count, coinsOf(gift, count));
  const push = race.gift(viewer, (coins * config.coins) / 10, Date.now());
  if (!took(push)) return;
  track.popGift(push, gift);
  if (!wasOver && race.phase() === 'done') finish(gift);
});

persistState({
  isTransient: () => true,
  maxHiddenMs: 60_000,
  save: () => ({
    race: race.tell(),
    countsSince,
    startsAt: lobby.endsAt(),
    restsUntil: pause.endsAt(),
  }),
  restore(told) {
    race.goOn(told.race);
    track.line();
    const phase = race.phase();
    if (phase === 'lobby') {
      if (told.startsAt > 0) lobby.runUntil(told.startsAt);
      else gather();
    }
    if (phase === 'count') countSince(told.countsSince);
    if (phase === 'done') {
      const racer = race.racers()[race.winner()];
      if (racer) card.goOn({ lane: race.winner(), racer, isClose: isClose() });
      pause.runUntil(told.restsUntil || Date.now());
    }
    head.showQueue();
    head.tell();
  },
});

/** A race half run, in which nobody moves unless somebody likes. */
const showDemo = (): void => {
  const run = (who: string, by: number): void => {
    race.like({ who, avatar: '' }, by, Date.now());
  };
  const racers = Object.entries(DEMO).slice(0, config.lanes);
  for (const [who] of racers) run(who, 0);
  race.start(Date.now());
  for (const [who, share] of racers) {
    for (let left = share * config.goal; left > 0; left -= config.cap) run(who, left);
  }
  for (const who of DEMO_WAITING) run(who, 0);
  track.line('run');
};

/** What the race stands at, for whoever looks into a running page */
const snapshot = () => ({
  phase: race.phase(),
  race: race.number(),
  lanes: race
    .racers()
    .map((racer) =>
      racer ? { who: racer.who, dist: Math.round(racer.at * 10) / 10, bank: racer.headStart } : null,
    ),
  waiting: race.waiting().map(({ who }) => who),
  bank: Object.fromEntries(race.headStarts()),
});
Object.assign(window, { __race: snapshot });

useAudio(['bubble_pop', 'vote_tick', 'race_go', 'race_step', 'combo_up', 'prize_win']);
if (preview) showDemo();
head.tell();
head.showQueue();
head.lay();
