import { wheel as widget } from '../../../shared/widgets/wheel.ts';
import {
  type GiftTriggerHit,
  type Outcome,
  find,
  fireOutcome,
  createFrameLoop,
  giftTrigger,
  onLayout,
  particles,
  punch,
  readSettings,
  sfx,
  createShowQueue,
  createShowTimers,
  stage,
  tick,
  useAudio,
} from '../../kit/kit.ts';
import { createMarqueeLamps } from '../marquee_lamps/lamps.ts';
import { winnerBanner } from './banner.ts';
import { winnersConfetti } from './confetti.ts';
import { wheelFace } from './face.ts';
import { wheelLabels } from './labels.ts';
import { wheelSizes } from './layout.ts';
import { marquee } from './marquee.ts';
import { wheelPointer } from './pointer.ts';
import { showman } from './showman.ts';
import { SETTLE_MS, type Spin, drawSpin, rotationAt } from './spin.ts';
import { readWedges } from './wedges.ts';

/** Degrees a frame */
const DRIFT = 0.09;
const FLASH_MS = 110;
const LAMPS_MS = 450;
const WINNING_LAMPS_MS = 130;

const config = readSettings(widget);
const prizes = readWedges();
const wedge = 360 / prizes.length;

const wheel = find('.wheel');
const stand = find('.stand');
const disc = find('.disc');
const face = wheelFace(disc, prizes);
const labels = wheelLabels(face.labels, prizes);
const sign = marquee(config.title, config.tent);
const banner = winnerBanner(() => sizes.prize);
const man = config.barker ? showman(find('.showman')) : undefined;
const lamps = config.bulbs ? createMarqueeLamps(find('.wk-bulbs'), 18, 1.5) : undefined;
const party = winnersConfetti(
  particles(find<HTMLCanvasElement>('.confetti')),
  prizes.map((prize) => prize.color),
);
const click = (strength: number): void => {
  if (config.tick) tick(strength, { ignoresWidgetSound: true });
};
const pointer = wheelPointer(find('.pointer'), prizes.length, click);
const steps = createShowTimers();

/** Degrees clockwise, and falling for ever. Two scenes that wait don't open on the same picture. */
let rotation = config.idle ? -360 * Math.random() : -wedge / 2;
let state:
  | { at: 'rest' }
  | { at: 'spin'; spin: Spin; startedAt: number }
  | { at: 'result'; outcome: Outcome } = { at: 'rest' };
let sizes = wheelSizes(window.innerWidth, window.innerHeight, config.title !== '');

const turnDisc = (): void => {
  disc.style.transform = `rotate(${(rotation % 360).toFixed(3)}deg)`;
};

const rest = (): void => {
  turnDisc();
  labels.orient(rotation);
  pointer.rest();
  man?.crank();
};

const isDrifting = (): boolean => config.idle && show.isVisible() && state.at === 'rest';

const loop = createFrameLoop((_, now) => {
  if (state.at === 'spin') {
    const { spin, startedAt } = state;
    rotation = rotationAt(spin, now - startedAt, config.spin);
    turnDisc();
    pointer.spin(rotation, now);
    man?.crank(rotation - spin.from);
  } else {
    if (isDrifting()) rotation -= DRIFT;
    rest();
  }
  const swings = pointer.swing(rotation);
  return swings || state.at === 'spin' || isDrifting();
});

const start = (hit: GiftTriggerHit): void => {
  const spin = drawSpin(
    prizes.map((prize) => prize.weight),
    hit.rng,
    rotation,
  );
  state = { at: 'spin', spin, startedAt: performance.now() };
  // By the clock and not by the last frame: a surface that nobody looks at draws none, and its prize counts too.
  steps.schedule(config.spin + SETTLE_MS, () => land(spin, hit));
  // Now, while the start hides it: the labels read upright where the wheel will stop.
  labels.orient(spin.to, false);
  sfx('spin_whoosh', { vol: 0.7 });
  loop.wake();
};

const land = (spin: Spin, hit: GiftTriggerHit): void => {
  steps.schedule(config.hold, clear);
  const prize = prizes[spin.winner];
  if (!prize) return;
  const { key, test, who: sender } = hit;
  const outcome = fireOutcome(config.wg, prize.action, { key, test, sender });
  state = { at: 'result', outcome };

  rotation = spin.to;
  rest();
  loop.wake();
  stand.style.setProperty('--from', `${(spin.winner * wedge + rotation) % 360}deg`);
  wheel.style.setProperty('--win', prize.color);
  wheel.classList.add('won');
  banner.raise(prize.text, config.who ? hit.who : '', outcome);
  for (let flash = 0; flash < 6; flash++) {
    steps.schedule(flash * FLASH_MS, () => face.paint(prize.index, flash % 2 === 0 ? '#ffffff' : undefined));
  }
  lamps?.blink(WINNING_LAMPS_MS);
  party.burst(stand.getBoundingClientRect());
  // Inwards: the wheel fills its frame.
  punch(stand, 0.955, 420);
  click(1);
  sfx('prize_win');
  man?.cheer();
};

const clear = (): void => {
  if (state.at === 'result') state.outcome.detachChip();
  state = { at: 'rest' };
  wheel.classList.remove('won');
  banner.lower();
  lamps?.blink(LAMPS_MS);
  shows.finishShow();
  loop.wake();
};

const shows = createShowQueue<GiftTriggerHit>({
  canWait: config.queue,
  cycleMs: config.spin + config.hold,
  exactCycleMs: config.spin + SETTLE_MS + config.hold,
  play(hit) {
    man?.arrive();
    show.show(() => start(hit));
  },
  onIdle: () => show.hide(),
});

const show = stage(wheel, {
  auto: config.auto,
  enterMs: 400,
  busy: shows.isBusy,
  onShow() {
    if (!shows.isBusy()) man?.appear();
    lamps?.blink(LAMPS_MS);
    loop.wake();
  },
  onHide() {
    man?.leave();
    lamps?.stop();
    party.clear();
  },
});

wheel.style.setProperty('--accent', config.accent);
wheel.style.setProperty('--label', config.text);
wheel.style.setProperty('--wedge', `${wedge}deg`);
if (show.isVisible()) lamps?.blink(LAMPS_MS);
if (!config.auto) man?.appear();

onLayout(() => {
  sizes = wheelSizes(window.innerWidth, window.innerHeight, config.title !== '');
  for (const [name, px] of Object.entries(sizes)) wheel.style.setProperty(`--${name}`, `${px.toFixed(2)}px`);
  sign.fit(sizes.title);
  banner.fit();
  labels.fit();
});
labels.orient(rotation, false);
rest();
loop.wake();

useAudio(['spin_whoosh', 'prize_win']);
giftTrigger(config, shows.add);
