import { throne } from '../../../shared/widgets/throne.ts';
import {
  type ActionStatusDisplay,
  createRateLimit,
  combo,
  createScaledBox,
  eventKey,
  createProfilePictureElement,
  find,
  fireActionAndShowStatus,
  fmtN,
  registerRestorableState,
  on,
  runNowAndOnResize,
  particles,
  popText,
  preview,
  readSettings,
  sfx,
  createTimerGroup,
  shrinkToFit,
  createThrottledSums,
  useAudio,
} from '../../kit/kit.ts';
import {
  type ThroneEvent,
  type TributeOrChallengeGift,
  createThroneGame,
  createThroneAnimationQueue,
} from './throneGame.ts';
import { type DisplayedReign, createThroneTexts } from './throneTexts.ts';
import { createThroneAnimations } from './throneAnimations.ts';

const TICK_MS = 250;
const MAX_POPS = 10;
/**
 * Copies of the widget may crown a king at different gifts of the same streak. If a second request for the
 * action comes within this time, the launcher treats it as a duplicate. In ms.
 */
const REPEAT_PROTECTION_MS = 1500;

const config = readSettings(throne);
const designBox = createScaledBox(find('.box'), throne);
const particleField = particles(find<HTMLCanvasElement>('.wk-particles'), {
  max: 360,
  scale: designBox.scale,
});
const gainTextLayer = find('.pops');
const title = find('.title');
const game = createThroneGame(config, Date.now(), preview);
const displayedReign: DisplayedReign = {
  king: game.king(),
  startedAt: Date.now() - (preview ? 134_000 : 0),
  isAnimationRunning: false,
};
const texts = createThroneTexts(game, config);
const animationQueue = createThroneAnimationQueue();
const statusDisplays = new WeakMap<ThroneEvent, ActionStatusDisplay>();
const canBump = createRateLimit(300);

const endReignIfWon = (now: number): void => {
  const reignWin = game.endCompletedReign(now);
  if (reignWin) handleThroneEvent(reignWin);
};
const update = (): void => {
  const now = Date.now();
  endReignIfWon(now);
  texts.update(displayedReign, now);
};

const playNextAnimation = (): void => {
  const nextAnimation = displayedReign.isAnimationRunning ? undefined : animationQueue.takeNext();
  if (!nextAnimation) return;
  const { event, durationFactor } = nextAnimation;
  displayedReign.isAnimationRunning = true;
  if (event.type === 'takeover') animations.playTakeover(event, durationFactor, statusDisplays.get(event));
  else animations.playReignWin(event, durationFactor, statusDisplays.get(event));
};

const animations = createThroneAnimations({
  particleField,
  designBox,
  color: config.color,
  displayedReign,
  onKingShown(king, price) {
    texts.showKing(king, price);
    texts.update(displayedReign, Date.now());
  },
  onFinished() {
    displayedReign.isAnimationRunning = false;
    playNextAnimation();
    update();
  },
});

/** Requests the action at once, and adds the animation to the queue. */
const handleThroneEvent = (event: ThroneEvent): void => {
  const { type, king } = event;
  const options = { sender: king.who, test: king.isTest };
  statusDisplays.set(
    event,
    type === 'takeover'
      ? fireActionAndShowStatus(config.wg, config.ta, {
          ...options,
          key: eventKey(king.gift, 'take'),
          cool: REPEAT_PROTECTION_MS,
        })
      : fireActionAndShowStatus(config.wg, config.ka, { ...options, key: eventKey(king.gift, 'reign') }),
  );
  animationQueue.add(event);
  playNextAnimation();
};

const popGift = ({ type, who, avatar }: TributeOrChallengeGift, coins: number): void => {
  const isTribute = type === 'tribute';
  const side = Math.random() < 0.5 ? -1 : 1;
  popText(gainTextLayer, [createProfilePictureElement(avatar, who), `+${fmtN(coins)}`], {
    x: 230 + (isTribute ? 80 * Math.random() - 40 : side * (172 + 22 * Math.random())),
    y: isTribute ? 140 : 456,
    color: isTribute ? '#ffe08a' : '#ffffff',
    size: 30,
    rise: 70,
    drift: Math.round(60 * Math.random() - 30),
    dur: 1200,
    cls: 'gpop wk-fun',
    maxTexts: MAX_POPS,
  });
};
/** Each viewer's latest gift. Several gifts are shown as one sum, at the position of the latest. */
const lastContributions = new Map<string, TributeOrChallengeGift>();
const coinBatches = createThrottledSums<string>(650, (who, coins) => {
  const contribution = lastContributions.get(who);
  lastContributions.delete(who);
  if (contribution) popGift(contribution, coins);
});

title.textContent = config.title;
runNowAndOnResize(() => {
  shrinkToFit(title, { start: 38, floor: 14 });
});
useAudio(config.vol > 0 ? ['throne_take', 'prize_win', 'coin_land'] : []);
/** Shows the king without an animation. */
const showInstantly = (): void => {
  animations.showInstantly();
  texts.showKing(displayedReign.king, game.priceAt(Date.now()), false);
  update();
};
showInstantly();
const tickTimers = createTimerGroup();
const updateRegularly = (): void => {
  tickTimers.schedule(TICK_MS, updateRegularly);
  update();
};
tickTimers.schedule(TICK_MS, updateRegularly);
registerRestorableState({
  skipsOldEvents: true,
  save: game.save,
  restore(saved) {
    game.restore(saved, Date.now());
    Object.assign(displayedReign, { king: game.king(), startedAt: game.getReignStart() });
    showInstantly();
  },
});

const giftCounter = combo();
on('gift', (gift) => {
  const count = giftCounter.delta(gift);
  if (count === 0) return;
  const now = Date.now();
  // End the reign first if the king has won before this gift came: the timer may not have noticed it yet.
  endReignIfWon(now);
  const result = game.addGift(gift, count, now);
  if (!result) return;
  if (result.type === 'takeover') {
    handleThroneEvent(result);
    return;
  }
  lastContributions.set(result.who, result);
  coinBatches.add(result.who, result.coins);
  if (result.type === 'tribute') return;
  sfx('coin_land', { vol: 0.32, rate: 0.95 + 0.15 * Math.random(), gap: 320 });
  update();
  if (canBump()) texts.bumpChallenger();
});

/** The state of the game, for tests and for the browser's console. */
const snapshot = () => ({
  king: game.king()?.who ?? null,
  price: game.priceAt(Date.now()),
  setPrice: game.getPriceAtReignStart(),
  tot: game.getChallengerTotals(),
  best: game.best() ?? null,
  busy: displayedReign.isAnimationRunning,
  q: animationQueue.count(),
});
Object.assign(window, { __throne: snapshot });
