import { PLINKO_PRIZES, plinko as widget } from '../../../shared/widgets/plinko.ts';
import {
  type GiftTriggerHit,
  type ActionStatusDisplay,
  createScaledBox,
  ease,
  fadeOut,
  createProfilePictureElement,
  find,
  fireActionAndShowStatus,
  fitText,
  createAnimationLoop,
  giftTrigger,
  isDark,
  mixHex,
  runNowAndOnResize,
  particles,
  assignPrizeColors,
  prizes,
  prefersReducedMotion,
  replay,
  readSettings,
  sfx,
  showShockwave,
  createAnimationQueue,
  createTimerGroup,
  shrinkToFit,
  stage,
  t,
  tInto,
  createElement,
  useAudio,
} from '../../kit/kit.ts';
import { createBall, showBallPicture } from './ball.ts';
import { createPlinkoBoard } from './board.ts';
import { type BallDrop, getBallPosition, planDrop } from './drop.ts';
import { BOARD, HOPPER_Y, PLATES, createPegGrid } from './pegGrid.ts';

const isMotionReduced = prefersReducedMotion();
/** How long the ball pops up in the hopper, and then shakes before it falls. In ms. */
const INTRO_MS = isMotionReduced ? 120 : 300;
const SHUFFLE_MS = isMotionReduced ? 0 : 240;
const RELEASE_MS = INTRO_MS + SHUFFLE_MS;
/** The pauses before the next ball, and between the landing and the display of the prize. In ms. */
const NEXT_BALL_MS = 240;
const PRIZE_DELAY_MS = 260;
const SIGN_HEIGHT = 56;
/** How many waiting viewers are shown at the hopper. The others are only counted: "+3". */
const MAX_SHOWN_WAITING = 4;

const config = readSettings(widget);
const entries = prizes({
  n: config.n,
  min: 3,
  max: PLINKO_PRIZES.length,
  demo: PLINKO_PRIZES.map((key) => t(key)),
});
const colors = assignPrizeColors(entries.map((entry) => entry.color));
const buckets = entries.map((entry, i) => ({ ...entry, color: colors[i] ?? entry.color }));
const weights = buckets.map((bucket) => bucket.weight);
const dropMs = isMotionReduced ? Math.min(config.drop, 1400) : config.drop;

const cabinet = find('.cabinet');
const game = find('.game');
const sign = find('.sign');
const winner = find('.winner');
const prizeText = find('.prize');
const signHeight = config.title ? SIGN_HEIGHT : 0;
const box = createScaledBox(cabinet, {
  width: BOARD.width,
  height: BOARD.height + signHeight,
  minScale: 0,
  maxWindowShare: 0.985,
});
const toScreen = (x: number, y: number): [number, number] => {
  const point = box.toScreen(x, y + signHeight);
  return [point.x, point.y];
};
const particleField = particles(find<HTMLCanvasElement>('.wk-particles'), { max: 420, scale: box.scale });
const pegGrid = createPegGrid(buckets.length, config.rows);
game.style.setProperty('--ball', `${pegGrid.ballRadius}px`);
const board = createPlinkoBoard(pegGrid, buckets);
const ball = createBall(find('.ball'), config.ball);
const timers = createTimerGroup();
const exitTimers = createTimerGroup();

let currentPlay: { drop: BallDrop; startedAt: number; hitCount: number } | undefined;
let statusDisplay: ActionStatusDisplay | undefined;

/**
 * Plays the effects of all pegs that the ball has hit so far. After a slow frame, there may be several new
 * ones.
 */
const hitPegsUntil = (seconds: number, now: number): void => {
  if (!currentPlay) return;
  for (const pegHit of currentPlay.drop.pegHits.slice(currentPlay.hitCount)) {
    if (pegHit.time > seconds) return;
    currentPlay.hitCount++;
    const { x, y, row, halfColumn, peg } = pegHit;
    const depth = row / Math.max(1, pegGrid.rows - 1);
    const angle = Math.atan2(y - peg.y, x - peg.x);
    board.lightPeg(row, halfColumn);
    ball.squash(0.75 + 0.25 * depth, angle, now);
    particleField.burst(...toScreen((x + peg.x) / 2, (y + peg.y) / 2), {
      kind: 'spark',
      count: 5,
      angle,
      spread: 1.7,
      speed: [110, 230],
      gravity: 700,
      life: [220, 380],
      lineWidth: 2.2,
      colors: [config.color, '#ffffff', '#fff1c2'],
    });
    const rate = 0.92 + 0.16 * depth + 0.04 * (Math.random() - 0.5);
    sfx('plinko_peg', { vol: 0.45, voices: 5, rate, gap: 60 });
  }
};

// This loop only draws. The ball lands by a timer, because a hidden page draws no frames.
const loop = createAnimationLoop((_, now) => {
  if (!currentPlay) return false;
  const sinceStartMs = now - currentPlay.startedAt;
  const hopperPosition = { x: BOARD.middle, y: HOPPER_Y, rotation: 0 };
  if (sinceStartMs < INTRO_MS) {
    const riseShare = ease.outBack(Math.max(0, sinceStartMs) / INTRO_MS);
    ball.moveTo({ ...hopperPosition, y: HOPPER_Y + 10 * (1 - riseShare) }, now, Math.max(0.01, riseShare));
    return true;
  }
  if (sinceStartMs < RELEASE_MS) {
    const progress = (sinceStartMs - INTRO_MS) / SHUFFLE_MS;
    const sway = Math.sin(4 * Math.PI * progress) * (1 - progress);
    ball.moveTo({ ...hopperPosition, x: BOARD.middle + 2.2 * sway, rotation: 0.16 * sway }, now);
    return true;
  }
  const seconds = (sinceStartMs - RELEASE_MS) / 1000;
  const { drop } = currentPlay;
  hitPegsUntil(Math.min(seconds, drop.reachesBucketAt), now);
  ball.moveTo(getBallPosition(drop, pegGrid.ballRadius, seconds), now);
  if (seconds < drop.reachesBucketAt)
    ball.drawTrail((secondsAgo) => getBallPosition(drop, pegGrid.ballRadius, seconds - secondsAgo));
  else ball.clearTrail();
  return seconds < drop.liesStillAt;
});

const reset = (): void => {
  board.reset();
  ball.clearTrail();
  winner.classList.remove('up');
  statusDisplay?.detachStatusChip();
};

const fitPrize = (): void => {
  if (prizeText.textContent) shrinkToFit(prizeText, { start: 46, floor: 21, steps: 24 });
};

const celebrate = (
  hit: GiftTriggerHit,
  bucket: (typeof buckets)[number],
  firedActionStatus: ActionStatusDisplay,
): void => {
  prizeText.textContent = bucket.text;
  prizeText.hidden = !bucket.text;
  prizeText.style.setProperty('--c', bucket.color);
  prizeText.classList.toggle('dark', isDark(bucket.color));
  const credit = find('.credit', winner);
  credit.textContent = '';
  tInto(credit, 'plinko.who', { who: createElement('bdi', '', `@${hit.who}`) });
  credit.hidden = !config.who || !hit.who;
  firedActionStatus.attachStatusChip(find('.wk-ingame', winner));
  replay(winner, 'up');
  fitText(credit);
  fitPrize();
  // If the prize stays for long, a light crosses it. Otherwise, the widget would seem to hang.
  timers.schedule(2800, () => replay(prizeText, 'go'));
  const middle = BOARD.left + ((bucket.index + 0.5) * (BOARD.right - BOARD.left)) / buckets.length;
  particleField.burst(...toScreen(middle, PLATES.top - 30), {
    count: 46,
    spread: 1.25,
    speed: [260, 560],
    gravity: 620,
    size: [7, 11],
    life: [1100, 1700],
    colors: [bucket.color, '#ffffff', config.color, mixHex(bucket.color, '#ffffff', 0.45, '#ffffff')],
  });
};

const land = (hit: GiftTriggerHit, drop: BallDrop): void => {
  const bucket = buckets[drop.bucket];
  if (!bucket) return;
  const now = performance.now();
  hitPegsUntil(drop.reachesBucketAt, now);
  const { key, test, who: sender } = hit;
  const firedActionStatus = fireActionAndShowStatus(config.wg, bucket.action, { key, test, sender });
  statusDisplay = firedActionStatus;

  const { x, y } = getBallPosition(drop, pegGrid.ballRadius, drop.reachesBucketAt);
  ball.squash(1, -Math.PI / 2, now);
  board.joltBucket(drop.bucket);
  const [left, floor] = toScreen(x, y + 0.6 * pegGrid.ballRadius);
  if (!isMotionReduced) {
    const lightColor = mixHex(bucket.color, '#ffffff', 0.4);
    showShockwave(left, floor, 4.4 * pegGrid.ballRadius * box.scale(), lightColor, 4 * box.scale());
  }
  particleField.burst(left, floor, {
    kind: 'circle',
    count: 8,
    spread: 2.6,
    speed: [60, 150],
    gravity: 380,
    life: [260, 460],
    size: [3, 6],
    colors: [bucket.color, '#ffffff'],
  });
  const thump = sfx('plinko_land', { vol: 0.9 });
  timers.schedule(110, () => board.highlightBucket(drop.bucket));
  timers.schedule(PRIZE_DELAY_MS, () => {
    celebrate(hit, bucket, firedActionStatus);
    if (!bucket.action) return;
    fadeOut(thump, 160);
    sfx('prize_win', { vol: 0.85 });
  });
  timers.schedule(PRIZE_DELAY_MS + config.hold, () => {
    winner.classList.remove('up');
    firedActionStatus.detachStatusChip();
    ball.hide();
    animationQueue.finishAnimation();
  });
};

const startDrop = (hit: GiftTriggerHit): void => {
  exitTimers.clear();
  reset();
  const drop = planDrop(pegGrid, { weights, seconds: dropMs / 1000, isMotionReduced }, hit.rng);
  const now = performance.now();
  currentPlay = { drop, startedAt: now, hitCount: 0 };
  ball.setViewer(hit);
  ball.moveTo({ x: BOARD.middle, y: HOPPER_Y, rotation: 0 }, now, 0.01);
  timers.schedule(RELEASE_MS, () => {
    sfx('spin_whoosh', { vol: 0.32, rate: 1.08 });
    replay(find('.front'), 'gulp');
  });
  timers.schedule(RELEASE_MS + 1000 * drop.reachesBucketAt, () => land(hit, drop));
  loop.wake();
};

/** Shows the viewers who wait for their ball, alternately on the left and on the right of the hopper. */
const showWaiting = (): void => {
  const waiting = animationQueue.waitingTriggers();
  const firstOffset = pegGrid.ballRadius + 19;
  const faces = waiting.slice(0, MAX_SHOWN_WAITING).map((hit, i) => {
    const face = createProfilePictureElement(hit.avatar, hit.nick);
    const picture = face.querySelector('img');
    if (picture) showBallPicture(picture, config.ball, hit);
    const offset = firstOffset + 27 * Math.floor(i / 2);
    face.style.left = `${BOARD.middle + (i % 2 ? offset : -offset)}px`;
    return face;
  });
  const moreChip = createElement('span', 'wk-chip ink-text thin', `+${waiting.length - MAX_SHOWN_WAITING}`);
  moreChip.style.left = `${BOARD.middle + firstOffset + 48}px`;
  const queue = find('.queue');
  queue.replaceChildren(...faces, ...(waiting.length > MAX_SHOWN_WAITING ? [moreChip] : []));
};

const animationQueue = createAnimationQueue<GiftTriggerHit>({
  canAnimationsWait: config.queue,
  estimatedAnimationMs: config.drop + config.hold + 1400,
  animationIntervalMs: NEXT_BALL_MS + RELEASE_MS + dropMs + PRIZE_DELAY_MS + config.hold,
  playAnimation(hit, isNext) {
    if (isNext) {
      showWaiting();
      timers.schedule(NEXT_BALL_MS, () => startDrop(hit));
      return;
    }
    // If the widget isn't on the screen yet, it enters with an empty board. The viewer's ball then pops up.
    if (!plinkoStage.isVisible()) ball.hide(true);
    plinkoStage.show(() => startDrop(hit));
  },
  onIdle() {
    plinkoStage.hide();
    exitTimers.schedule(280, () => {
      if (animationQueue.isBusy()) return;
      currentPlay = undefined;
      particleField.clear();
      reset();
      ball.returnToHopper();
    });
  },
});
const plinkoStage = stage(find('.plinko'), { auto: config.auto, busy: animationQueue.isBusy });

sign.textContent = config.title;
sign.hidden = !config.title;
ball.returnToHopper();
runNowAndOnResize(() => {
  if (config.title) shrinkToFit(sign, { start: 28, floor: 12, factor: 0.92 });
  fitPrize();
});
useAudio(['spin_whoosh', 'plinko_peg', 'plinko_land', 'prize_win']);
giftTrigger(config, (hit) => {
  const isAccepted = animationQueue.add(hit);
  if (isAccepted) showWaiting();
  return isAccepted;
});
