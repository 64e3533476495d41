import type { GiftEvent, LikeEvent } from '../../../shared/records/live.ts';
import { giftRace } from '../../../shared/widgets/giftRace.ts';
import {
  type Outcome,
  atMostEvery,
  bursts,
  coinsOf,
  combo,
  compact,
  countdown,
  designBox,
  eventKey,
  find,
  fireOutcome,
  fitText,
  frameLoop,
  on,
  onLayout,
  particles,
  popText,
  preview,
  replay,
  settings,
  sfx,
  shot,
  showTimers,
  showWaiting,
  shrinkToFit,
  t,
  tag,
  tn,
  useAudio,
} from '../../kit/kit.ts';
import { finishCard } from './finishCard.ts';
import { type Push, viewersRace } from './race.ts';
import { racerView } from './racerView.ts';
import { TRACK, trackSizes } from './trackSizes.ts';

const COUNT_MS = 800;
/** A racer goes on running for so long after it got there, ms: the next like may be on its way */
const STRIDE_MS = 180;
const HEARTS = ['#ff5a8a', '#ff8fb3', '#ff3d6e', '#ffc2d6'] as const;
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

const config = settings(giftRace);
const { lanes, goal } = config;
const sizes = trackSizes(lanes);

const root = find('.race');
const box = designBox(root, { width: giftRace.width, height: giftRace.height });
const field = particles(find<HTMLCanvasElement>('.wk-particles'), { max: 420, k: box.k });
const title = find('.title');
const status = find('.status .wk-line');
const queue = find('.queue');
const pops = find('.pops');
const countTag = find('.count');
const card = finishCard(box, field, config.color);
const race = viewersRace(config);
const views = Array.from({ length: lanes }, (_, lane) => racerView(lane, goal, sizes));
const laneTags = views.map((_, lane) =>
  tag('div', 'lane', tag('b', '', String(lane + 1)), tag('span', 'call', t('gift_race.laneJoin'))),
);
const gifts = combo();
const steps = showTimers();
const mayPuff = views.map(() => atMostEvery(140));
const stopsAt = views.map(() => -Infinity);
let outcome: Outcome | undefined;

/** A spot of a racer, as shares of its own width and its lane's height, in design pixels. */
const spotOf = (lane: number, across: number, down: number) => {
  const x = TRACK.left + (views[lane]?.x() ?? 0) + sizes.size * across;
  return { x, y: TRACK.top + sizes.lane * (lane + down) };
};
const burstAt = (
  lane: number,
  across: number,
  down: number,
  burst: Parameters<typeof field.burst>[2],
): void => {
  const spot = spotOf(lane, across, down);
  const { x, y } = box.toScreen(spot.x, spot.y);
  field.burst(x, y, burst);
};

/** What the race waits for, and who waits for the next one. */
const tell = (): void => {
  const racers = race.racers().filter((racer) => racer !== undefined).length;
  const free = lanes - racers;
  const phase = race.phase();
  status.textContent =
    phase === 'count'
      ? t('gift_race.ready')
      : phase === 'done'
        ? t('gift_race.done', { n: race.number() })
        : phase === 'race'
          ? free > 0
            ? tn('gift_race.lanesFree', free)
            : t('gift_race.firstFlag')
          : racers === 0
            ? t('gift_race.join')
            : racers === 1
              ? t('gift_race.oneMore')
              : t('gift_race.startingIn', { n: Math.max(1, Math.ceil(lobby.left() / 1000)) });
  root.dataset.phase = phase;
  root.classList.toggle('calls', phase === 'lobby' && racers > 0);
  fitHead();
};

let shownQueue = '';
const showQueue = (): void => {
  const waiting = race.waiting();
  const first = waiting.slice(0, 3);
  const key = JSON.stringify([waiting.length, ...first.map(({ who }) => who)]);
  if (key === shownQueue) return;
  shownQueue = key;
  queue.hidden = waiting.length === 0;
  showWaiting(find('.wk-waiting'), first);
  find('.queue .words').replaceChildren(tag('b', '', `+${waiting.length}`), ` ${t('gift_race.waiting')}`);
  fitHead();
};

const fitTitle = (): number => shrinkToFit(title, { start: 36, floor: 14 });
/** The status shrinks first; then the title gives way. */
const fitHead = (): void => {
  fitText(status, 0.75);
  for (let step = 0; step < 16 && status.scrollWidth > status.clientWidth + 1; step++) {
    const width = title.clientWidth - 10;
    if (width < 150) break;
    title.style.maxWidth = `${width}px`;
    fitTitle();
    fitText(status, 0.75);
  }
};

const rank = (): void => {
  const phase = race.phase();
  const places = new Map(race.order().map((lane, i) => [lane, i + 1]));
  for (const [lane, view] of views.entries()) {
    const isPlaced = phase === 'done' || (phase === 'race' && (race.racers()[lane]?.at ?? 0) > 0);
    view.rank(isPlaced ? (places.get(lane) ?? 0) : 0);
  }
};

const loop = frameLoop((seconds, now) => {
  let [isRunning, moves] = [false, false];
  for (const [lane, view] of views.entries()) {
    const target = race.racers()[lane]?.at ?? 0;
    const gap = target - view.at;
    if (Math.abs(gap) > 0.01) {
      const step = Math.max(5 * Math.abs(gap) * seconds, 0.05 * goal * seconds);
      view.place(step >= Math.abs(gap) ? target : view.at + Math.sign(gap) * step);
      stopsAt[lane] = now + STRIDE_MS;
      isRunning = true;
    }
    const goesOn = now < (stopsAt[lane] ?? 0);
    view.run(goesOn ? (Math.abs(gap) > 0.06 * goal ? 'sprint' : 'run') : '');
    moves ||= goesOn;
  }
  if (isRunning) sfx('race_step', { vol: 0.2, rate: 0.9 + 0.25 * Math.random(), gap: 300 });
  rank();
  return moves;
});

const dust = (lane: number, isBig = false): void =>
  burstAt(lane, 0.12, 0.82, {
    ...bursts.dust,
    count: isBig ? 12 : 6,
    angle: Math.PI,
    spread: 1.2,
    speed: [90, 230],
    size: [6, 12],
    gravity: -40,
    life: [380, 640],
  });

const units = (value: number): string =>
  value >= 100 ? compact(value) : String(Math.round(value * 10) / 10);

const popGift = (lane: number, { by, result }: Push, gift: GiftEvent): void => {
  const word =
    result === 'headStart' ? t('gift_race.headStart') : result === 'banked' ? t('gift_race.banked') : '';
  const words = by > 0 ? `+${units(by)} ${word}`.trim() : '♥';
  const { x, y } = spotOf(lane, 0.7, 0.05);
  const picture = new Image();
  picture.alt = '';
  picture.onerror = () => picture.remove();
  if (gift.image) picture.src = gift.image;
  popText(pops, gift.image ? [picture, words] : words, {
    x: Math.min(720, x),
    y: Math.max(104, y),
    size: Math.min(34, Math.max(22, 0.42 * sizes.lane)),
    rise: 46,
    drift: 32 * Math.random() - 16,
    dur: 1200,
    most: 12,
    cls: 'gain',
  });
  if (by <= 0) return;
  dust(lane, by >= 0.6 * config.cap);
  sfx('combo_up', { vol: 0.42, rate: 0.95 + 0.15 * Math.random(), gap: 260 });
};

const lobby = countdown({ second: () => tell(), end: () => count() });
const pause = countdown({ second: card.wait, end: () => startAnew() });

const gather = (): void => {
  const racers = race.racers().filter((racer) => racer !== undefined).length;
  if (race.phase() !== 'lobby' || racers < 2 || lobby.left() > 0) return;
  if (config.wait > 0) lobby.start(config.wait * 1000);
  else count();
};

const shout = (word: string, isGo = false): void => {
  countTag.hidden = false;
  countTag.textContent = word;
  countTag.classList.toggle('go', isGo);
  countTag.classList.remove('leaves');
  replay(countTag, 'wk-slam');
  if (isGo) sfx('race_go', { vol: 0.9 });
  else sfx('vote_tick', { vol: 0.55, rate: word === '1' ? 1.12 : 1 });
};

const count = (): void => {
  race.count();
  tell();
  for (const [i, word] of ['3', '2', '1'].entries()) {
    steps.later(i * COUNT_MS, () => shout(word));
    steps.later(i * COUNT_MS + 520, () => countTag.classList.add('leaves'));
  }
  steps.later(3 * COUNT_MS, () => {
    for (const lane of race.start(performance.now())) dust(lane);
    shout(t('gift_race.go'), true);
    steps.later(620, () => countTag.classList.add('leaves'));
    steps.later(1020, () => {
      countTag.hidden = true;
    });
    loop.wake();
    tell();
  });
};

const finish = (gift: GiftEvent | undefined, likes: { sender: string; count: number }): void => {
  const lane = race.winner();
  const racer = race.racers()[lane];
  if (!racer) return;
  const [, second = -1] = race.order();
  // Without a message's id, the same likes in the next race would pass for this one's.
  const slot = gift?.msgId ? 'race' : `race${race.number()}`;
  outcome = fireOutcome(config.wg, config.ka, {
    key: eventKey(gift ?? likes, slot),
    sender: racer.who,
    test: gift?.test ?? false,
    cool: 4000,
  });
  steps.clear();
  countTag.hidden = true;
  rank();
  loop.wake();
  replay(find('.flash'), 'on');
  shot(find('.flag'), 'waves', 2000);
  views[lane]?.element.classList.add('won');
  const isClose = (race.racers()[second]?.at ?? 0) >= 0.92 * goal;
  card.show({ lane, racer, isClose, outcome }, () => views[lane]?.place(goal));
  pause.start(config.gap * 1000);
  tell();
};

const startAnew = (): void => {
  outcome?.hide();
  race.next(performance.now());
  card.hide();
  for (const [lane, view] of views.entries()) {
    view.element.classList.remove('won');
    dress(lane);
    view.place(0);
  }
  showQueue();
  rank();
  gather();
  tell();
};

const dress = (lane: number, isNew = false): void => {
  const racer = race.racers()[lane];
  views[lane]?.dress(racer, isNew);
  laneTags[lane]?.classList.toggle('taken', racer !== undefined);
};

/** A viewer has liked or given: the same for both, but for what shows over the racer. */
const took = (push: Push): boolean => {
  const { lane, isNew, result } = push;
  showQueue();
  const view = views[lane];
  if (!view) return false;
  if (isNew) {
    dress(lane, true);
    if (race.phase() !== 'race') view.place(0);
    sfx('bubble_pop', { vol: 0.35, rate: 0.95 + 0.2 * Math.random() });
    gather();
    tell();
  }
  if (result === 'moved' || isNew) loop.wake();
  else if (race.phase() !== 'done') view.rev();
  return true;
};

on('like', (like) => {
  // The launcher's likes carry a handle only; a relay's may say more.
  const { nickname = '', profilePicture = '' }: LikeEvent & Partial<GiftEvent> = like;
  const who = like.sender || nickname;
  if (!who) return;
  const likes = Math.max(1, like.count || 1);
  const wasOver = race.phase() === 'done';
  const push = race.like(
    { who, nick: nickname || who, avatar: profilePicture },
    (likes * config.likes) / 10,
    performance.now(),
  );
  if (!took(push)) return;
  if (mayPuff[push.lane]?.()) {
    burstAt(push.lane, 0.3, 0.3, {
      kind: 'heart',
      count: Math.min(5, 1 + Math.floor(likes / 4)),
      colors: HEARTS,
      spread: 1.3,
      speed: [110, 220],
      size: [11, 18],
      gravity: -60,
      life: [700, 1100],
      spin: 2,
      wobble: 0.8,
    });
  }
  if (!wasOver && race.phase() === 'done') finish(undefined, { sender: who, count: likes });
});

on('gift', (gift) => {
  const count = gifts.delta(gift);
  const who = gift.sender || gift.nickname;
  if (count <= 0 || !who) return;
  const wasOver = race.phase() === 'done';
  const push = race.gift(
    { who, nick: gift.nickname || who, avatar: gift.profilePicture },
    (Math.max(count, coinsOf(gift, count)) * config.coins) / 10,
    performance.now(),
  );
  if (!took(push)) return;
  popGift(push.lane, push, gift);
  if (!wasOver && race.phase() === 'done') finish(gift, { sender: who, count });
});

/** A race half run, in which nobody moves unless somebody likes. */
const showDemo = (): void => {
  const run = (who: string, by: number): void => {
    race.like({ who, nick: who, avatar: '' }, by, performance.now());
  };
  const racers = Object.entries(DEMO).slice(0, lanes);
  for (const [who] of racers) run(who, 0);
  race.start(performance.now());
  for (const [who, share] of racers) {
    for (let left = share * goal; left > 0; left -= config.cap) run(who, left);
  }
  for (const who of DEMO_WAITING) run(who, 0);
  for (const [lane, view] of views.entries()) {
    dress(lane);
    view.place(race.racers()[lane]?.at ?? 0);
    view.run('run');
  }
};

/** What the race stands at, for whoever looks into a running page */
const snapshot = () => ({
  phase: race.phase(),
  race: race.number(),
  lanes: race
    .racers()
    .map((racer) => racer && { who: racer.who, dist: Math.round(racer.at * 10) / 10, bank: racer.headStart })
    .map((racer) => racer ?? null),
  waiting: race.waiting().map(({ who }) => who),
  bank: Object.fromEntries(race.headStarts()),
});
Object.assign(window, { __race: snapshot });

useAudio(['bubble_pop', 'vote_tick', 'race_go', 'race_step', 'combo_up', 'prize_win']);
const [first = '', ...others] = config.title.trim().split(/(?=\s)/);
title.replaceChildren(others.length > 0 ? tag('span', 'first', first) : first, others.join(''));
for (const [name, value] of Object.entries({ lane: sizes.lane, size: sizes.size, start: sizes.startX }))
  root.style.setProperty(`--${name}`, `${value}px`);
find('.lanes').append(...laneTags);
find('.racers').append(...views.map(({ element }) => element));
if (preview) showDemo();
showQueue();
rank();
onLayout(() => {
  title.style.maxWidth = '';
  fitTitle();
  tell();
});
