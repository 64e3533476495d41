import {
  type ScaledBox,
  type ActionStatusDisplay,
  type ParticleField,
  burstPresets,
  ease,
  find,
  fitText,
  fmtTime,
  createGoldStarBurst,
  handle,
  isDark,
  replay,
  setAvatar,
  sfx,
  shake,
  shot,
  createTimerGroup,
  shrinkToFit,
  t,
  tInto,
  createElement,
} from '../../kit/kit.ts';
import { HOVERING, SEATED, createThroneCrown } from './crown.ts';
import type { King, CompletedReign, Takeover } from './throneGame.ts';
import type { DisplayedReign } from './throneTexts.ts';

const LEAVE_MS = 320;

export interface ThroneAnimationDeps {
  particleField: ParticleField;
  designBox: ScaledBox;
  color: string;
  displayedReign: DisplayedReign;
  /** Called when the throne changes hands on screen. From then on, the texts show the new king and price. */
  onKingShown: (king: King | undefined, price: number) => void;
  onFinished: () => void;
}

/**
 * The two long animations: a viewer takes the throne, and a king wins. All their times are multiplied by
 * `durationFactor`.
 */
export const createThroneAnimations = ({
  particleField,
  designBox,
  color,
  displayedReign,
  onKingShown,
  onFinished,
}: ThroneAnimationDeps) => {
  const root = find('.box');
  const stage = find('.stage');
  const throne = find('.throne');
  const rays = find('.rays');
  const ribbon = find('.ribbon');
  const card = find('.card');
  const portraits = [...stage.querySelectorAll<HTMLElement>('.portrait')] as [HTMLElement, HTMLElement];
  const crown = createThroneCrown();
  const throwStars = createGoldStarBurst(particleField);
  const timers = createTimerGroup();
  const ribbonTimers = createTimerGroup();
  let portraitIndex = 0;

  for (const plate of root.querySelectorAll('.wk-plate')) plate.classList.toggle('dark', isDark(color));

  const getPortrait = (): HTMLElement => portraits[portraitIndex] as HTMLElement;
  const setPortrait = (element: HTMLElement, { who, nick, avatar }: King): void => {
    setAvatar(find<HTMLImageElement>('img', element), avatar, who || nick || '?');
  };
  const removeClasses = (element: HTMLElement, ...classNames: string[]): void =>
    element.classList.remove(...classNames);

  /** Hides the title while the ribbon or the card is visible. */
  const updateTitle = (): void => {
    const isAnnouncing = [ribbon, card].some(
      (message) => !message.hidden && !message.classList.contains('leaving'),
    );
    root.classList.toggle('announcing', isAnnouncing);
  };

  const showRibbon = (
    king: King,
    previousKing: King | undefined,
    holdMs: number,
    statusDisplay?: ActionStatusDisplay,
  ): void => {
    const plate = find('.wk-plate', ribbon);
    ribbonTimers.clear();
    ribbon.hidden = false;
    ribbon.classList.remove('leaving');
    updateTitle();
    find('bdi', plate).textContent = handle(king.who, king.nick);
    const subtitle = find('small', plate);
    subtitle.textContent = '';
    if (previousKing)
      tInto(subtitle, 'throne.dethroned', {
        who: createElement('bdi', '', handle(previousKing.who, previousKing.nick)),
      });
    else subtitle.textContent = t('throne.claims');
    shrinkToFit(plate, { start: 29, floor: 14, overflows: ({ offsetWidth }) => offsetWidth > 448 });
    replay(plate, 'wk-slam');
    statusDisplay?.attachStatusChip(find('.wk-ingame', ribbon));
    ribbonTimers.schedule(holdMs, () => {
      ribbon.classList.add('leaving');
      updateTitle();
      statusDisplay?.detachStatusChip();
      ribbonTimers.schedule(LEAVE_MS, () => {
        ribbon.hidden = true;
      });
    });
  };

  const showCrowningEffects = (): void => {
    const crownPosition = designBox.toScreen(230, 150);
    const confettiPosition = designBox.toScreen(230, 120);
    throwStars(crownPosition.x, crownPosition.y, {
      count: 18,
      colors: ['#ffd84a', '#fff1a8', '#ffffff', color],
      speed: [240, 560],
      size: [18, 36],
      gravity: 620,
      life: [700, 1200],
      spin: 7,
    });
    particleField.burst(crownPosition.x, crownPosition.y, {
      ...burstPresets.ring,
      color: '#fff3c0',
      size: 40,
      grow: 380,
      life: 420,
      lineWidth: 7,
    });
    particleField.burst(confettiPosition.x, confettiPosition.y, {
      ...burstPresets.confetti,
      count: 46,
      speed: [320, 700],
      size: [7, 12],
      life: [1400, 2200],
    });
    shot(rays, 'flare', 1300);
  };

  return {
    /** Shows the king without an animation, when the page opens. */
    showInstantly(): void {
      if (displayedReign.king) {
        setPortrait(getPortrait(), displayedReign.king);
        getPortrait().classList.add('on');
      }
      crown.setPose(displayedReign.king ? SEATED : HOVERING);
      crown.setHovering(!displayedReign.king);
    },

    playTakeover(
      { king, price, happenedAt }: Takeover,
      durationFactor: number,
      statusDisplay?: ActionStatusDisplay,
    ): void {
      const previousKing = displayedReign.king;
      const oldPortrait = getPortrait();
      const newPortrait = portraits[1 - portraitIndex] as HTMLElement;
      const runAfter = (ms: number, action: () => void): void => timers.schedule(ms * durationFactor, action);

      sfx('throne_take', { vol: 0.9 });
      shake(stage);
      crown.setHovering(false);
      if (previousKing)
        crown.fly({ x: -120, y: -150, rotation: -380, scale: 0.82 }, 520 * durationFactor, {
          isThrown: true,
        });
      else
        crown.fly({ x: 0, y: -140, rotation: -20, scale: 0.95 }, 480 * durationFactor, {
          ease: ease.outBack,
        });
      if (previousKing) {
        runAfter(60, () => {
          oldPortrait.style.setProperty('--pk', `${Math.round(720 * durationFactor)}ms`);
          removeClasses(oldPortrait, 'drop', 'ascend');
          replay(oldPortrait, 'knock');
        });
      }
      runAfter(160, () => showRibbon(king, previousKing, 2400 * durationFactor, statusDisplay));
      runAfter(380, () => {
        setPortrait(newPortrait, king);
        newPortrait.style.setProperty('--pd', `${Math.round(520 * durationFactor)}ms`);
        removeClasses(newPortrait, 'knock', 'ascend', 'on');
        replay(newPortrait, 'drop');
        newPortrait.classList.add('on');
        portraitIndex = 1 - portraitIndex;
      });
      runAfter(700, () => {
        crown.setPose({ x: 0, y: -170, rotation: -14, scale: 1.05 });
        crown.fly(SEATED, 440 * durationFactor, { ease: ease.outBounce });
      });
      runAfter(860, () => {
        showCrowningEffects();
        displayedReign.king = king;
        displayedReign.startedAt = happenedAt;
        onKingShown(king, price);
        shot(throne, 'wk-jelly', 520);
      });
      runAfter(1150, () => removeClasses(oldPortrait, 'on', 'drop', 'knock'));
      runAfter(1700, onFinished);
    },

    playReignWin(
      { reignMs, price, happenedAt }: CompletedReign,
      durationFactor: number,
      statusDisplay?: ActionStatusDisplay,
    ): void {
      const oldPortrait = getPortrait();
      const plate = find('.wk-plate', card);
      const reignText = find('.reigned', card);
      const runAfter = (delayMs: number, action: () => void): void =>
        timers.schedule(delayMs * durationFactor, action);

      sfx('prize_win', { vol: 0.95 });
      reignText.textContent = t('throne.reigned', { t: fmtTime(reignMs) });
      card.hidden = false;
      card.classList.remove('leaving');
      root.classList.add('winning');
      updateTitle();
      fitText(plate, 0.5);
      replay(plate, 'wk-slam');
      rays.classList.add('flare');
      shot(throne, 'wk-jelly', 520);
      const confettiPosition = designBox.toScreen(230, 120);
      const starsPosition = designBox.toScreen(230, 180);
      particleField.burst(confettiPosition.x, confettiPosition.y, {
        ...burstPresets.confetti,
        count: 80,
        spread: 2.6,
        speed: [380, 820],
        size: [8, 14],
        gravity: 950,
        life: [1700, 2600],
      });
      throwStars(starsPosition.x, starsPosition.y, {
        count: 22,
        speed: [260, 620],
        size: [20, 40],
        gravity: 600,
        life: [900, 1500],
        spin: 7,
      });
      runAfter(260, () => replay(reignText, 'wk-in'));
      runAfter(600, () => statusDisplay?.attachStatusChip(find('.wk-ingame', card)));
      runAfter(3300, () => {
        card.classList.add('leaving');
        updateTitle();
        root.classList.remove('winning');
        rays.classList.remove('flare');
        statusDisplay?.detachStatusChip();
        removeClasses(oldPortrait, 'drop', 'knock');
        replay(oldPortrait, 'ascend');
        crown.fly(HOVERING, 700 * durationFactor, {
          ease: ease.outBack,
          onEnd: () => crown.setHovering(true),
        });
        displayedReign.king = undefined;
        displayedReign.startedAt = happenedAt;
        onKingShown(undefined, price);
      });
      runAfter(4300, () => {
        card.hidden = true;
        removeClasses(oldPortrait, 'on', 'ascend');
        onFinished();
      });
    },
  };
};
