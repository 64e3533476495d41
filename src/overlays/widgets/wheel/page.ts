/*
 * Runs the prize wheel: a gift that triggers it spins the disc, and the prize's action is fired
 * when the disc has stopped. Hits go into the animation queue, which shows the stage and then
 * calls `startSpin`. From there, timers lead to `showResult` and `endAnimation`, which tells the
 * queue that it may go on. The animation loop only draws; it reads `state` to choose between
 * spinning and idling, and shares `rotation` with the timers. Whoever starts a movement has to
 * wake the loop.
 */
import { wheel as widget } from '../../../shared/widgets/wheel.ts';
import {
  type GiftTriggerHit,
  type ActionStatusDisplay,
  find,
  fireActionAndShowStatus,
  createAnimationLoop,
  giftTrigger,
  runNowAndOnResize,
  particles,
  punch,
  readSettings,
  sfx,
  createAnimationQueue,
  createTimerGroup,
  stage,
  tick,
  useAudio,
} from '../../kit/kit.ts';
import { createMarqueeLamps } from '../marquee_lamps/lamps.ts';
import { createWinnerBanner } from './banner.ts';
import { createWinConfetti } from './confetti.ts';
import { createWheelFace } from './face.ts';
import { createWheelLabels } from './labels.ts';
import { getWheelSizes } from './layout.ts';
import { createTitleSign } from './titleSign.ts';
import { createWheelPointer } from './pointer.ts';
import { createWheelShowman } from './showman.ts';
import { SETTLE_MS, type WheelSpin, planSpin, getRotation } from './spin.ts';
import { readWheelPrizes } from './wheelPrizes.ts';

/** How far the idle wheel turns in each frame, in degrees. */
const DRIFT_PER_FRAME = 0.09;
const FLASH_MS = 110;
const LAMPS_MS = 450;
const WINNING_LAMPS_MS = 130;

const config = readSettings(widget);
const prizes = readWheelPrizes();
const wedgeAngle = 360 / prizes.length;

const wheel = find('.wheel');
const stand = find('.stand');
const disc = find('.disc');
const face = createWheelFace(disc, prizes);
const labels = createWheelLabels(face.labels, prizes);
const titleSign = createTitleSign(config.title, config.tent);
/**
 * Pass a function and not the number: `sizes` is declared further down and replaced on every
 * resize.
 */
const banner = createWinnerBanner(() => sizes.prize);
const showman = config.barker ? createWheelShowman(find('.showman')) : undefined;
const lamps = config.bulbs ? createMarqueeLamps(find('.wk-bulbs'), 18, 1.5) : undefined;
const confetti = createWinConfetti(
  particles(find<HTMLCanvasElement>('.confetti')),
  prizes.map((prize) => prize.color),
);
const playClick = (strength: number): void => {
  if (config.tick) tick(strength, { ignoresWidgetSound: true });
};
const pointer = createWheelPointer(find('.pointer'), prizes.length, playClick);
const timers = createTimerGroup();

/**
 * The wheel's rotation in degrees, which only ever decreases. It starts at a random angle, so that the wheels
 * of two scenes don't look the same.
 */
let rotation = config.idle ? -360 * Math.random() : -wedgeAngle / 2;
/**
 * Goes from `rest` to `spin` to `result` and back. Each phase carries just the data that it needs,
 * so the spin's plan is gone once the result is shown.
 */
let state:
  | { phase: 'rest' }
  | { phase: 'spin'; spin: WheelSpin; startedAt: number }
  | { phase: 'result'; statusDisplay: ActionStatusDisplay } = { phase: 'rest' };
let sizes = getWheelSizes(window.innerWidth, window.innerHeight, config.title !== '');

const turnDisc = (): void => {
  disc.style.transform = `rotate(${(rotation % 360).toFixed(3)}deg)`;
};

const drawIdle = (): void => {
  turnDisc();
  labels.turnUpright(rotation);
  pointer.resetSpeed();
  showman?.crank();
};

const isDrifting = (): boolean => config.idle && wheelStage.isVisible() && state.phase === 'rest';

const loop = createAnimationLoop((_, now) => {
  if (state.phase === 'spin') {
    const { spin, startedAt } = state;
    rotation = getRotation(spin, now - startedAt, config.spin);
    turnDisc();
    pointer.kickByPegs(rotation, now);
    showman?.crank(rotation - spin.startRotation);
  } else {
    if (isDrifting()) rotation -= DRIFT_PER_FRAME;
    drawIdle();
  }
  // Keep drawing while the pointer still swings, even if the disc already stands still.
  const isPointerMoving = pointer.swingBack(rotation);
  return isPointerMoving || state.phase === 'spin' || isDrifting();
});

/**
 * The winning wedge is settled here, before the first frame, from the weights and the random
 * numbers of the hit. The animation only plays the plan.
 */
const startSpin = (hit: GiftTriggerHit): void => {
  const spin = planSpin(
    prizes.map((prize) => prize.weight),
    hit.rng,
    rotation,
  );
  state = { phase: 'spin', spin, startedAt: performance.now() };
  // End the spin with a timer, and not with its last frame. A hidden page draws no frames, but its prizes
  // count, too.
  timers.schedule(config.spin + SETTLE_MS, () => showResult(spin, hit));
  // Turn the labels now, while the wheel speeds up and nobody notices. They will be upright when it stops.
  labels.turnUpright(spin.endRotation, false);
  sfx('spin_whoosh', { vol: 0.7 });
  loop.wake();
};

const showResult = (spin: WheelSpin, hit: GiftTriggerHit): void => {
  // Schedule the end before the early return below. Otherwise, a missing prize would leave the
  // queue waiting forever.
  timers.schedule(config.hold, endAnimation);
  const prize = prizes[spin.winningWedge];
  if (!prize) return;
  const { key, test, who: sender } = hit;
  const statusDisplay = fireActionAndShowStatus(config.wg, prize.action, { key, test, sender });
  state = { phase: 'result', statusDisplay };

  // Set the final angle here, because a hidden page may not have drawn the last frames of the
  // spin.
  rotation = spin.endRotation;
  drawIdle();
  loop.wake();
  // The angle at which the winning wedge starts on the screen. With 8 prizes, wedge 2 and a
  // rotation of -1190, it is (90 - 1190) % 360 = -20 degrees.
  stand.style.setProperty('--from', `${(spin.winningWedge * wedgeAngle + rotation) % 360}deg`);
  wheel.style.setProperty('--win', prize.color);
  wheel.classList.add('won');
  banner.show(prize.text, config.who ? hit.who : '', statusDisplay);
  // White at 0, 220 and 440 ms, the prize's color at 110, 330 and 550 ms. The count must stay
  // even, or the wedge would stay white.
  for (let flash = 0; flash < 6; flash++) {
    timers.schedule(flash * FLASH_MS, () => face.paint(prize.index, flash % 2 === 0 ? '#ffffff' : undefined));
  }
  lamps?.blink(WINNING_LAMPS_MS);
  confetti.burst(stand.getBoundingClientRect());
  // The wheel fills its frame, so this effect makes it smaller and not larger.
  punch(stand, 0.955, 420);
  playClick(1);
  sfx('prize_win');
  showman?.cheer();
};

const endAnimation = (): void => {
  if (state.phase === 'result') state.statusDisplay.detachStatusChip();
  // Reset the state before `finishAnimation`. If that call starts the next spin, a later reset
  // would erase it.
  state = { phase: 'rest' };
  wheel.classList.remove('won');
  banner.hide();
  lamps?.blink(LAMPS_MS);
  animationQueue.finishAnimation();
  loop.wake();
};

/**
 * The interval is the sum of the two timers that lead from `startSpin` to `endAnimation`. Change
 * them together.
 */
const animationQueue = createAnimationQueue<GiftTriggerHit>({
  canAnimationsWait: config.queue,
  estimatedAnimationMs: config.spin + config.hold,
  animationIntervalMs: config.spin + SETTLE_MS + config.hold,
  playAnimation(hit) {
    showman?.enter();
    wheelStage.show(() => startSpin(hit));
  },
  onIdle: () => wheelStage.hide(),
});

const wheelStage = stage(wheel, {
  auto: config.auto,
  enterMs: 400,
  busy: animationQueue.isBusy,
  onShow() {
    // During an animation, `playAnimation` has already let the showman enter.
    if (!animationQueue.isBusy()) showman?.showInstantly();
    lamps?.blink(LAMPS_MS);
    loop.wake();
  },
  onHide() {
    showman?.exit();
    lamps?.stop();
    confetti.clear();
  },
});

wheel.style.setProperty('--accent', config.accent);
wheel.style.setProperty('--label', config.text);
wheel.style.setProperty('--wedge', `${wedgeAngle}deg`);
if (wheelStage.isVisible()) lamps?.blink(LAMPS_MS);
if (!config.auto) showman?.showInstantly();

// Set the style properties before fitting the texts, because the fits measure the page as these
// sizes lay it out.
runNowAndOnResize(() => {
  sizes = getWheelSizes(window.innerWidth, window.innerHeight, config.title !== '');
  for (const [name, px] of Object.entries(sizes)) wheel.style.setProperty(`--${name}`, `${px.toFixed(2)}px`);
  titleSign.fitText(sizes.title);
  banner.fit();
  labels.fit();
});
labels.turnUpright(rotation, false);
drawIdle();
loop.wake();

useAudio(['spin_whoosh', 'prize_win']);
// Listen for gifts last, when everything that a spin uses exists.
giftTrigger(config, animationQueue.add);
