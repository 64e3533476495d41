import { bossBattle } from '../../../shared/widgets/bossBattle.ts';
import {
  type ActionStatusDisplay,
  createRateLimit,
  combo,
  createScaledBox,
  eventKey,
  createProfilePictureElement,
  find,
  fireActionAndShowStatus,
  registerRestorableState,
  on,
  particles,
  popText,
  preview,
  prefersReducedMotion,
  readSettings,
  sfx,
  shake,
  createTimerGroup,
  t,
  createElement,
  useAudio,
} from '../../kit/kit.ts';
import { createFightEventQueue } from './fightEventQueue.ts';
import { type ViewerHit, createHitCollector } from './hitCollector.ts';
import { getBoss, getHitPoint } from './bosses.ts';
import { LIKE_HEART, formatDamage, createKnockoutCard } from './knockoutCard.ts';
import { createBossEffects } from './bossEffects.ts';
import { type FightEvent, type Knockout, createFight, getBossHp } from './fight.ts';
import { createBossHud } from './bossHud.ts';
import { createBossFigure } from './bossFigure.ts';

/** Hits within this time are added up and shown together, in ms. */
const BATCH_MS = 110;
const MAX_POPUPS = 12;
/** The boss is dazed when it has less than this share of its health. */
const DAZED_BELOW = 0.3;
/** Damage numbers rise up to this y, in design pixels. Higher ones would cover the health bar. */
const MIN_POPUP_Y = 150;
/** The shortest time for which a knockout is shown, in ms. Viewers have to read the names on the card. */
const MIN_KNOCKOUT_MS = 2400;

const config = readSettings(bossBattle);
const boxElement = find('.box');
const box = createScaledBox(boxElement, bossBattle);
const particleField = particles(find<HTMLCanvasElement>('.wk-particles'), { max: 420, scale: box.scale });
const effects = createBossEffects(particleField, box, config.color);
const bossFigure = createBossFigure();
const hud = createBossHud();
const knockoutCard = createKnockoutCard(config.color, config.top);
const popupLayer = find('.pops');
const timers = createTimerGroup();
const canPlayHitSound = createRateLimit(140);
const canPlayBigHitSound = createRateLimit(260);
const canShake = createRateLimit(300);

/** What is on screen. The fight itself may already have reached a later boss. */
const shownState = { level: 1, max: 1, hp: 1, is: 'fight' as 'fight' | 'knockout' | 'arrival', isLow: false };
let boss = getBoss(1, config.boss);
let levelPopup: HTMLElement | null = null;
const fightEventQueue = createFightEventQueue();
const hitCollector = createHitCollector();
/**
 * Whether the game has run the action of each knockout. The action is requested at once, although the
 * knockout may be shown much later.
 */
const statusDisplays = new WeakMap<Knockout, ActionStatusDisplay>();

const handleFightEvent = (event: FightEvent): void => {
  if (event.type === 'knockout') {
    const { source, level, who, isTest } = event;
    const key = eventKey(source, `ko${level}`);
    statusDisplays.set(
      event,
      fireActionAndShowStatus(config.wg, config.ka, { key, sender: who, test: isTest }),
    );
  }
  fightEventQueue.add(event, shownState.level);
  playQueuedEvents();
};

const playQueuedEvents = (): void => {
  while (shownState.is === 'fight') {
    const event = fightEventQueue.takeNext();
    if (!event) return;
    if (event.level !== shownState.level) continue;
    if (event.type === 'knockout') {
      showBatch();
      playKnockout(event);
      return;
    }
    if (!isBatchScheduled) {
      isBatchScheduled = true;
      batchTimers.schedule(BATCH_MS, showBatch);
    }
    hitCollector.add(event);
  }
};

const batchTimers = createTimerGroup();
let isBatchScheduled = false;
const showBatch = (): void => {
  batchTimers.clear();
  isBatchScheduled = false;
  const batch = hitCollector.takeBatch(shownState.max);
  if (!batch) return;
  const { hits, hp, isBig, isOnlyLikes } = batch;
  shownState.hp = hp;
  for (const [i, hit] of hits.entries()) showDamageNumber(hit, i, hits.length);
  bossFigure.flash(isBig);
  bossFigure.flinch(isBig);
  effects.showHit(boss, isBig, isOnlyLikes);
  if (isBig && canPlayBigHitSound()) {
    canPlayHitSound(0);
    sfx('boss_hit_big', { vol: 0.8 });
  } else if (canPlayHitSound()) {
    sfx('boss_hit', { vol: isOnlyLikes ? 0.28 : 0.45, rate: 0.92 + 0.18 * Math.random() });
  }
  if (isBig && canShake()) {
    shake(boxElement);
    hud.shake();
  }
  hud.showDamage(hp, shownState.max);
  updateDazedState();
};

/**
 * Divides the range from 0 to 1 into `count` parts, and returns a random number from part `i`. So several
 * items don't cover each other.
 */
const getSpreadShare = (i: number, count: number): number => (i + Math.random()) / count;
const randomBetween = (from: number, to: number): number => from + (to - from) * Math.random();

/**
 * Shows the damage of a viewer as a number. The numbers that appear together are spread over the boss's
 * width.
 */
const showDamageNumber = (viewerHit: ViewerHit, i: number, count: number): void => {
  const { who, nick, avatar, isLike, damage, isCrit, isOverkill } = viewerHit;
  const isBig = isCrit || isOverkill;
  const hitPoint = getHitPoint(boss);
  const y = hitPoint.y - 12 - 70 * getSpreadShare(i, count) - 16 * i;
  const size = Math.min(80, (27 + 7 * Math.log10(1 + damage)) * (isBig ? 1.22 : 1) * (isLike ? 0.86 : 1));
  const rise = (isBig ? 130 : 90) + randomBetween(0, 24);
  const heart = createElement('img', '') as HTMLImageElement;
  if (isLike) heart.src = LIKE_HEART;
  const parts = [
    isLike ? heart : createProfilePictureElement(avatar, who || nick || '?'),
    `-${formatDamage(damage)}`,
  ];
  if (isBig) {
    const labelKey = isOverkill ? 'boss_battle.overkill' : 'boss_battle.crit';
    parts.push(createElement('span', 'tag wk-fun', t(labelKey)));
  }
  popText(popupLayer, parts, {
    x: hitPoint.x - 112 + 224 * getSpreadShare((i * 3 + 1) % count, count),
    y,
    size,
    rise: Math.min(rise, Math.max(28, y - MIN_POPUP_Y - size / 2)),
    drift: randomBetween(-46, 46),
    dur: isBig ? 1500 : 1100,
    cls: isBig ? 'blowing big' : 'blowing',
    maxTexts: MAX_POPUPS,
  });
};

const updateDazedState = (): void => {
  const isLow = shownState.hp > 0 && shownState.hp / shownState.max < DAZED_BELOW;
  if (isLow === shownState.isLow) return;
  shownState.isLow = isLow;
  bossFigure.setDazed(isLow);
  hud.setLow(isLow);
  if (isLow) bossFigure.flinch(true);
};

const playKnockout = (knockout: Knockout): void => {
  shownState.is = 'knockout';
  // If more knockouts are waiting, each is shown for a shorter time.
  const totalMs = Math.max(
    MIN_KNOCKOUT_MS,
    Math.round(config.respawn / (1 + fightEventQueue.countKnockouts())),
  );
  const durationFactor = Math.min(1, (totalMs - 1100) / 2900);
  const plateDelayMs = Math.round(1300 * durationFactor);
  const finalHitDelayMs = plateDelayMs + Math.round(320 * durationFactor) + 40;
  const topAttackersDelayMs = finalHitDelayMs + Math.round(300 * durationFactor) + 40;

  levelPopup?.remove();
  shownState.hp = 0;
  shownState.isLow = false;
  hud.showDamage(0, shownState.max, 240);
  hud.setLow(false);
  hud.startExit();
  bossFigure.setDazed(true);
  bossFigure.flash(true);
  bossFigure.flyOff(Math.round(1500 * Math.max(0.6, durationFactor)));
  effects.explode(boss);
  shake(boxElement, 2.2);
  hud.shake(2);
  sfx('boss_ko');

  const statusDisplay = statusDisplays.get(knockout);
  timers.schedule(plateDelayMs, () => {
    knockoutCard.show(knockout);
    effects.throwConfetti();
  });
  timers.schedule(finalHitDelayMs, knockoutCard.showFinalHit);
  timers.schedule(topAttackersDelayMs, knockoutCard.showTopAttackers);
  timers.schedule(topAttackersDelayMs + 320, () => statusDisplay?.attachStatusChip(knockoutCard.inGameChip));
  timers.schedule(totalMs - 660, () => {
    knockoutCard.startExit();
    statusDisplay?.detachStatusChip();
  });
  timers.schedule(totalMs - 470, () => playArrival(fightEventQueue.getNextBossLevel(knockout.level)));
  timers.schedule(totalMs - 370, knockoutCard.hide);
};

const playArrival = (level: number, isFirst = false): void => {
  const max = getBossHp(config, level);
  Object.assign(shownState, { is: 'arrival', level, max, hp: max });
  updateBoss();
  updateDazedState();
  bossFigure.setDazed(false);
  hud.enter();
  hud.refill(max);
  const landingMs = bossFigure.dropIn();
  timers.schedule(landingMs, () => {
    effects.showLanding();
    shake(boxElement, isFirst ? 0.6 : 1.3);
    if (isFirst) return;
    sfx('boss_appear', { vol: 0.85 });
    if (!config.level) return;
    levelPopup = popText(popupLayer, t('common.level', { n: level }), {
      x: 260,
      y: 172,
      size: 40,
      rise: 40,
      dur: 1400,
    });
  });
  timers.schedule(prefersReducedMotion() ? 380 : 780, () => {
    bossFigure.endEntrance();
    shownState.is = 'fight';
    playQueuedEvents();
  });
};

const updateBoss = (): void => {
  boss = getBoss(shownState.level, config.boss);
  bossFigure.setBoss(boss);
  hud.showBoss(config.name.trim() || t(boss.nameKey), shownState.level, shownState.max);
};

// In Studio's preview, the boss has already lost some health, so that the streamer sees both colors of the
// bar.
const fight = createFight(config, handleFightEvent, preview ? 0.7 : 1);
/** Shows the current boss without animations. */
const showCurrentBoss = (): void => {
  Object.assign(shownState, { is: 'fight', level: fight.level(), max: fight.max(), hp: fight.hp() });
  updateBoss();
  hud.showHealth(shownState.hp, shownState.max);
  updateDazedState();
};
find('.hud').classList.toggle('plainly', !config.level);
useAudio(config.vol > 0 ? ['boss_hit', 'boss_hit_big', 'boss_ko', 'boss_appear'] : []);
showCurrentBoss();
if (!preview) playArrival(1, true);
registerRestorableState({
  resetOnChangeOf: [config.dmg],
  save: fight.save,
  restore(saved) {
    timers.clear();
    fight.restore(saved);
    bossFigure.endEntrance();
    showCurrentBoss();
  },
});

const giftCounter = combo();
on('gift', (gift) => {
  const count = giftCounter.delta(gift);
  if (count > 0) fight.addGift(gift, count);
});
if (config.likes > 0) on('like', fight.addLikes);
