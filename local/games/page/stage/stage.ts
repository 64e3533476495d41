import { isInvertedEffect } from '../../../../src/shared/actions/effects.ts';
import type { GameAction } from '../gameConfig.ts';
import { EFFECTS, type ActionEffect } from './effects.ts';
import { drawFlyingGift, FLIGHT_SECONDS, type FlyingGift } from './flyingGifts.ts';
import { drawHero, type Mood } from './hero.ts';
import { getGameStyle } from './gameStyle.ts';
import { createParticles } from './particles.ts';
import { createScenery } from './scenery.ts';
import { BLOCK_HEIGHT, createTower } from './tower.ts';

const START_HEIGHT = 12;
/**
 * The most gifts that fly at the same time. The actions of further gifts run at once: more flying pictures
 * would only cover each other.
 */
const MAX_FLYING_GIFTS = 14;

/** An action to run, and the viewer and gift that have fired it. */
export interface PlayedAction {
  action: GameAction;
  /** How often to run the action at once. */
  playCount: number;
  viewerName: string;
  /** The gift's picture. */
  giftPicture: CanvasImageSource | null;
}

export interface Stage {
  /** Lets the gift fly to the tower, and then runs the action. */
  playAction(playedAction: PlayedAction): void;
  /** Shows hearts for likes. */
  showHearts(count: number): void;
}

interface Score {
  towerHeight: number;
  wins: number;
}

const formatSigned = (value: number) => (value > 0 ? `+${value}` : `−${-value}`);

/**
 * The picture of the game: a soft toy on a tower of blocks. The viewers' gifts build the tower or destroy it.
 */
export function createStage(
  canvasElement: HTMLCanvasElement,
  gameId: string,
  /** Returns the y position of the ground: the upper edge of the list of actions, in pixels. */
  getGroundY: () => number,
  onScoreChange: (score: Score) => void,
): Stage {
  const style = getGameStyle(gameId);
  const scenery = createScenery(style);
  const tower = createTower(style);
  const particles = createParticles();
  const canvasContext = canvasElement.getContext('2d');
  const score: Score = { towerHeight: START_HEIGHT, wins: 0 };
  let hasScoreChanged = true;
  const hero = {
    jumpHeight: 0,
    verticalSpeed: 0,
    takeOffSpeed: 0,
    rotation: 0,
    stretch: 0,
    mood: 'happy' as Mood,
    moodUntil: 0,
  };
  const scoreTexts: { text: string; change: number; ageSeconds: number }[] = [];
  let flyingGifts: (FlyingGift & { playedAction: PlayedAction; effect: ActionEffect })[] = [];
  let displayedHeight = 0;
  let shake = 0;
  let sway = 0;
  let currentFlash: { color: string; remainingSeconds: number } | null = null;
  let towerTop = { x: 0, y: 0 };
  /** The canvas's size in the last frame. Measuring it again for each like would force a reflow each time. */
  let size = { width: 0, groundY: 0 };
  /** The time since the start, in seconds. */
  let elapsedSeconds = 0;

  /**
   * Shows how the score has changed, for instance "+5". If the last change was less than 0.8 s ago, both are
   * added to one number.
   */
  function showScoreChange(change: number, unit: string) {
    const lastText = scoreTexts.at(-1);
    const isContinued =
      lastText && lastText.ageSeconds < 0.8 && lastText.change * change > 0 && lastText.text.endsWith(unit);
    const total = change + (isContinued ? lastText.change : 0);
    if (isContinued) scoreTexts.pop();
    scoreTexts.push({ text: formatSigned(total) + unit, change: total, ageSeconds: isContinued ? 0.06 : 0 });
  }

  function applyAction({ action, playCount }: PlayedAction, effect: ActionEffect) {
    // In cleaning games, the tower is the dirt: "damage" increases it.
    const direction = isInvertedEffect(gameId, action.effect) ? -1 : 1;
    const amount = (action.amount ?? effect.defaultBlockCount) * playCount * direction;
    const previousHeight = score.towerHeight;
    score.towerHeight =
      effect.blockDirection === null ? 0 : Math.max(0, previousHeight + effect.blockDirection * amount);
    score.wins += effect.winDirection * playCount;
    hasScoreChanged = true;

    if (effect.blockDirection === null) scoreTexts.push({ text: 'RESET!', change: 0, ageSeconds: 0 });
    else if (effect.winDirection !== 0) showScoreChange(effect.winDirection * playCount, ' WIN');
    else if (effect.blockDirection !== 0) showScoreChange(effect.blockDirection * amount, '');

    for (const burst of effect.bursts) particles.addBurst({ ...burst, x: towerTop.x, y: towerTop.y - 30 });
    const lostBlocks = Math.min(14, previousHeight - score.towerHeight);
    if (lostBlocks > 0) {
      particles.addBurst({
        shape: 'chip',
        x: towerTop.x,
        y: towerTop.y + 40,
        count: lostBlocks * 3,
        colors: style.blockColors,
        speed: 980,
        size: 16,
        lifetimeSeconds: 1.6,
        direction: -Math.PI / 2,
        spreadAngle: 2.8,
      });
    }
    // If the hero is already in the air, it gets a smaller push. Otherwise it would leave the picture.
    hero.takeOffSpeed = effect.jumpSpeed * (hero.jumpHeight > 0 ? 0.45 : 1);
    hero.verticalSpeed = hero.takeOffSpeed;
    hero.mood = effect.mood;
    hero.moodUntil = elapsedSeconds + (effect.mood === 'dizzy' ? 3 : 1.4);
    shake = Math.max(shake, effect.shakePixels);
    sway += effect.shakePixels * (Math.random() < 0.5 ? -2 : 2);
    if (effect.flashColor) currentFlash = { color: effect.flashColor, remainingSeconds: 0.32 };
  }

  function update(seconds: number) {
    elapsedSeconds += seconds;
    // The height approaches its new value in about a second, however large the difference is.
    displayedHeight += (score.towerHeight - displayedHeight) * (1 - Math.exp(-5 * seconds));
    if (Math.abs(score.towerHeight - displayedHeight) < 0.01) displayedHeight = score.towerHeight;
    shake *= Math.exp(-6 * seconds);
    sway *= Math.exp(-2.2 * seconds);
    if (currentFlash && (currentFlash.remainingSeconds -= seconds) <= 0) currentFlash = null;

    hero.verticalSpeed -= 2600 * seconds;
    hero.jumpHeight += hero.verticalSpeed * seconds;
    hero.jumpHeight = Math.min(hero.jumpHeight, Math.max(60, towerTop.y - 230));
    if (hero.jumpHeight <= 0) {
      if (hero.verticalSpeed < -300) hero.stretch = -0.28;
      hero.jumpHeight = 0;
      hero.verticalSpeed = 0;
    }
    const targetStretch = Math.min(0.22, Math.abs(hero.verticalSpeed) / 4500);
    hero.stretch += (targetStretch - hero.stretch) * (1 - Math.exp(-13 * seconds));
    // Turn the hero exactly once in each jump, however high it is. So the hero lands on its feet.
    const isTumbling = hero.mood !== 'happy' && hero.jumpHeight > 0;
    hero.rotation = isTumbling ? (1 - hero.verticalSpeed / hero.takeOffSpeed) * Math.PI : 0;
    if (elapsedSeconds > hero.moodUntil) hero.mood = 'happy';

    particles.update(seconds);
    for (const scoreText of scoreTexts) scoreText.ageSeconds += seconds;
    while (scoreTexts[0] && scoreTexts[0].ageSeconds > 1.5) scoreTexts.shift();
    const landedGifts = flyingGifts.filter(
      (flyingGift) => (flyingGift.ageSeconds += seconds) >= FLIGHT_SECONDS,
    );
    flyingGifts = flyingGifts.filter(({ ageSeconds }) => ageSeconds < FLIGHT_SECONDS);
    for (const { playedAction, effect } of landedGifts) applyAction(playedAction, effect);
  }

  function draw(context: CanvasRenderingContext2D) {
    const { width, groundY } = size;
    const heroHeight = groundY * 0.56;
    // `displayedHeight` already changes smoothly, so the camera can follow it directly.
    const cameraHeight = Math.max(0, displayedHeight * BLOCK_HEIGHT - heroHeight);

    context.save();
    context.translate(Math.sin(elapsedSeconds * 71) * shake, Math.cos(elapsedSeconds * 83) * shake * 0.7);
    scenery.draw(context, { width, groundY }, cameraHeight, elapsedSeconds);
    towerTop = tower.draw(
      context,
      { x: width / 2, groundY: groundY + cameraHeight, visibleHeight: groundY + 400 },
      displayedHeight,
      sway,
      elapsedSeconds,
    );
    context.fillStyle = 'rgb(36 18 56 / .2)';
    context.beginPath();
    context.ellipse(towerTop.x, towerTop.y + 7, Math.max(12, 52 - hero.jumpHeight * 0.12), 7, 0, 0, 7);
    context.fill();
    context.save();
    context.translate(towerTop.x, towerTop.y - hero.jumpHeight + 4);
    drawHero(context, style, { ...hero, elapsedSeconds });
    context.restore();
    for (const flyingGift of flyingGifts) drawFlyingGift(context, flyingGift, towerTop, particles);
    particles.draw(context);
    context.restore();

    context.textAlign = 'center';
    context.lineJoin = 'round';
    for (const [index, { text, change, ageSeconds }] of scoreTexts.entries()) {
      const fontSize = 66 * Math.min(1, ageSeconds * 9) * (1 + Math.max(0, 0.16 - ageSeconds) * 2);
      context.font = `700 ${fontSize}px Fredoka, sans-serif`;
      context.globalAlpha = Math.min(1, (1.5 - ageSeconds) * 3);
      // Show the text beside the hero, who may be jumping.
      const x = width / 2 - 215;
      const y = Math.max(390, towerTop.y + 40 - ageSeconds * 90 - (scoreTexts.length - 1 - index) * 64);
      context.lineWidth = 14;
      context.strokeStyle = '#2a1838';
      context.strokeText(text, x, y);
      context.fillStyle = change > 0 ? '#8dfc9f' : '#ff8d8d';
      context.fillText(text, x, y);
    }
    context.globalAlpha = 1;
    if (currentFlash) {
      context.globalAlpha = Math.min(1, currentFlash.remainingSeconds / 0.25);
      context.fillStyle = currentFlash.color;
      context.fillRect(0, 0, width, canvasElement.clientHeight);
      context.globalAlpha = 1;
    }
  }

  let lastFrameAt = performance.now();
  const drawFrame = (now: number) => {
    const scale = Math.min(2, devicePixelRatio);
    const [width, height] = [canvasElement.clientWidth, canvasElement.clientHeight];
    if (
      canvasElement.width !== Math.round(width * scale) ||
      canvasElement.height !== Math.round(height * scale)
    ) {
      canvasElement.width = Math.round(width * scale);
      canvasElement.height = Math.round(height * scale);
    }
    size = { width, groundY: getGroundY() };
    update(Math.min(0.05, (now - lastFrameAt) / 1000));
    if (hasScoreChanged) onScoreChange({ ...score });
    hasScoreChanged = false;
    lastFrameAt = now;
    if (canvasContext) {
      canvasContext.setTransform(scale, 0, 0, scale, 0, 0);
      draw(canvasContext);
    }
    requestAnimationFrame(drawFrame);
  };
  requestAnimationFrame(drawFrame);

  return {
    playAction(playedAction) {
      const effect = EFFECTS[playedAction.action.effect];
      if (flyingGifts.length >= MAX_FLYING_GIFTS) return applyAction(playedAction, { ...effect, bursts: [] });
      const side = flyingGifts.length % 2 === 0 ? -1 : 1;
      flyingGifts.push({
        carriedObject: effect.carriedObject,
        giftPicture: playedAction.giftPicture,
        viewerName: playedAction.viewerName,
        startSide: side,
        ageSeconds: 0,
        playedAction,
        effect,
      });
    },
    showHearts(count) {
      particles.addBurst({
        shape: 'heart',
        x: size.width - 70,
        y: size.groundY - 30,
        count: Math.min(12, count),
        colors: ['#ff5d8a', '#ff9dbb', '#ffcf3f', '#b27bff', '#ffffff'],
        speed: 620,
        size: 15,
        lifetimeSeconds: 2.2,
        direction: -Math.PI / 2,
        spreadAngle: 0.7,
      });
    },
  };
}
