import { bossBattle } from '../../../shared/widgets/bossBattle.ts';
import {
  type Outcome,
  createRateLimit,
  combo,
  createDesignBox,
  eventKey,
  createFaceElement,
  find,
  fireOutcome,
  persistState,
  on,
  particles,
  popText,
  preview,
  prefersReducedMotion,
  readSettings,
  sfx,
  shake,
  createShowTimers,
  t,
  createElement,
  useAudio,
} from '../../kit/kit.ts';
import { backlog } from './backlog.ts';
import { type Blow, blowsOfABeat } from './blows.ts';
import { bossAt, hitPoint } from './bosses.ts';
import { LIKE_HEART, fmtDamage, knockoutCard } from './card.ts';
import { bossEffects } from './effects.ts';
import { type FightRecord, type Knockout, bossFight, healthOf } from './fight.ts';
import { healthHud } from './health.ts';
import { bossRig } from './rig.ts';

const BEAT_MS = 110;
const POPS_MOST = 12;
/** Below this share he is dazed */
const LOW = 0.3;
/** A damage number stops short of the health bar, design px */
const CEILING = 150;
/** The shortest knockout that can still be read, ms */
const KNOCKOUT_LEAST = 2400;

const config = readSettings(bossBattle);
const element = find('.box');
const box = createDesignBox(element, bossBattle);
const field = particles(find<HTMLCanvasElement>('.wk-particles'), { max: 420, scale: box.scale });
const effects = bossEffects(field, box, config.color);
const rig = bossRig();
const hud = healthHud();
const card = knockoutCard(config.color, config.top);
const pops = find('.pops');
const steps = createShowTimers();
const mayClap = createRateLimit(140);
const mayRoar = createRateLimit(260);
const mayQuake = createRateLimit(300);

/** What is on screen. The fight may be ahead of it */
const shown = { level: 1, max: 1, hp: 1, is: 'fight' as 'fight' | 'knockout' | 'arrival', isLow: false };
let boss = bossAt(1, config.boss);
let levelPop: HTMLElement | null = null;
const waiting = backlog();
const beat = blowsOfABeat();
/** Each knockout asks the game at once, however long its show waits */
const outcomes = new WeakMap<Knockout, Outcome>();

const happened = (record: FightRecord): void => {
  if (record.type === 'knockout') {
    const { source, level, who, isTest } = record;
    const key = eventKey(source, `ko${level}`);
    outcomes.set(record, fireOutcome(config.wg, config.ka, { key, sender: who, test: isTest }));
  }
  waiting.add(record, shown.level);
  play();
};

const play = (): void => {
  while (shown.is === 'fight') {
    const record = waiting.take();
    if (!record) return;
    if (record.level !== shown.level) continue;
    if (record.type === 'knockout') {
      playBeat();
      knockOut(record);
      return;
    }
    if (!beating) {
      beating = true;
      beats.schedule(BEAT_MS, playBeat);
    }
    beat.add(record);
  }
};

const beats = createShowTimers();
let beating = false;
const playBeat = (): void => {
  beats.clear();
  beating = false;
  const now = beat.take(shown.max);
  if (!now) return;
  const { blows, hp, isBig, isOnlyLikes } = now;
  shown.hp = hp;
  for (const [i, blow] of blows.entries()) popDamage(blow, i, blows.length);
  rig.flash(isBig);
  rig.flinch(isBig);
  effects.hit(boss, isBig, isOnlyLikes);
  if (isBig && mayRoar()) {
    mayClap(0);
    sfx('boss_hit_big', { vol: 0.8 });
  } else if (mayClap()) {
    sfx('boss_hit', { vol: isOnlyLikes ? 0.28 : 0.45, rate: 0.92 + 0.18 * Math.random() });
  }
  if (isBig && mayQuake()) {
    shake(element);
    hud.shake();
  }
  hud.take(hp, shown.max);
  checkHealth();
};

/** A place of its own for each of a few, 0 to 1 */
const among = (i: number, count: number): number => (i + Math.random()) / count;
const between = (from: number, to: number): number => from + (to - from) * Math.random();

/** Those of one beat share the width between them, so that each can be read. */
const popDamage = (blow: Blow, i: number, count: number): void => {
  const { who, nick, avatar, isLike, damage, isCrit, isOverkill } = blow;
  const isBig = isCrit || isOverkill;
  const hit = hitPoint(boss);
  const y = hit.y - 12 - 70 * among(i, count) - 16 * i;
  const size = Math.min(80, (27 + 7 * Math.log10(1 + damage)) * (isBig ? 1.22 : 1) * (isLike ? 0.86 : 1));
  const rise = (isBig ? 130 : 90) + between(0, 24);
  const heart = createElement('img', '') as HTMLImageElement;
  if (isLike) heart.src = LIKE_HEART;
  const parts = [isLike ? heart : createFaceElement(avatar, who || nick || '?'), `-${fmtDamage(damage)}`];
  if (isBig) {
    const word = isOverkill ? 'boss_battle.overkill' : 'boss_battle.crit';
    parts.push(createElement('span', 'tag wk-fun', t(word)));
  }
  popText(pops, parts, {
    x: hit.x - 112 + 224 * among((i * 3 + 1) % count, count),
    y,
    size,
    rise: Math.min(rise, Math.max(28, y - CEILING - size / 2)),
    drift: between(-46, 46),
    dur: isBig ? 1500 : 1100,
    cls: isBig ? 'blowing big' : 'blowing',
    maxTexts: POPS_MOST,
  });
};

const checkHealth = (): void => {
  const isLow = shown.hp > 0 && shown.hp / shown.max < LOW;
  if (isLow === shown.isLow) return;
  shown.isLow = isLow;
  rig.daze(isLow);
  hud.low(isLow);
  if (isLow) rig.flinch(true);
};

const knockOut = (record: Knockout): void => {
  shown.is = 'knockout';
  // When more of them wait, each takes less time.
  const whole = Math.max(KNOCKOUT_LEAST, Math.round(config.respawn / (1 + waiting.knockouts())));
  const pace = Math.min(1, (whole - 1100) / 2900);
  const plateAt = Math.round(1300 * pace);
  const blowAt = plateAt + Math.round(320 * pace) + 40;
  const topAt = blowAt + Math.round(300 * pace) + 40;

  levelPop?.remove();
  shown.hp = 0;
  shown.isLow = false;
  hud.take(0, shown.max, 240);
  hud.low(false);
  hud.out();
  rig.daze(true);
  rig.flash(true);
  rig.fall(Math.round(1500 * Math.max(0.6, pace)));
  effects.explode(boss);
  shake(element, 2.2);
  hud.shake(2);
  sfx('boss_ko');

  const outcome = outcomes.get(record);
  steps.schedule(plateAt, () => {
    card.show(record);
    effects.party();
  });
  steps.schedule(blowAt, card.blow);
  steps.schedule(topAt, card.top);
  steps.schedule(topAt + 320, () => outcome?.attachChip(card.chip));
  steps.schedule(whole - 660, () => {
    card.leave();
    outcome?.detachChip();
  });
  steps.schedule(whole - 470, () => arrive(waiting.levelAfter(record.level)));
  steps.schedule(whole - 370, card.hide);
};

const arrive = (level: number, isFirst = false): void => {
  const max = healthOf(config, level);
  Object.assign(shown, { is: 'arrival', level, max, hp: max });
  dress();
  checkHealth();
  rig.daze(false);
  hud.enter();
  hud.refill(max);
  const landsAfter = rig.arrive();
  steps.schedule(landsAfter, () => {
    effects.land();
    shake(element, isFirst ? 0.6 : 1.3);
    if (isFirst) return;
    sfx('boss_appear', { vol: 0.85 });
    if (!config.level) return;
    levelPop = popText(pops, t('common.level', { n: level }), {
      x: 260,
      y: 172,
      size: 40,
      rise: 40,
      dur: 1400,
    });
  });
  steps.schedule(prefersReducedMotion() ? 380 : 780, () => {
    rig.settle();
    shown.is = 'fight';
    play();
  });
};

const dress = (): void => {
  boss = bossAt(shown.level, config.boss);
  rig.set(boss);
  hud.boss(config.name.trim() || t(boss.name), shown.level, shown.max);
};

// On Studio's canvas he has lost some of his health, so that the whole bar can be seen.
const fight = bossFight(config, happened, preview ? 0.7 : 1);
/** Who stands there, without news */
const stand = (): void => {
  Object.assign(shown, { is: 'fight', level: fight.level(), max: fight.max(), hp: fight.hp() });
  dress();
  hud.set(shown.hp, shown.max);
  checkHealth();
};
find('.hud').classList.toggle('plainly', !config.level);
useAudio(config.vol > 0 ? ['boss_hit', 'boss_hit_big', 'boss_ko', 'boss_appear'] : []);
stand();
if (!preview) arrive(1, true);
persistState({
  dependsOn: [config.dmg],
  save: fight.tell,
  restore(told) {
    steps.clear();
    fight.goOn(told);
    rig.settle();
    stand();
  },
});

const gifts = combo();
on('gift', (gift) => {
  const count = gifts.delta(gift);
  if (count > 0) fight.gift(gift, count);
});
if (config.likes > 0) on('like', fight.like);
