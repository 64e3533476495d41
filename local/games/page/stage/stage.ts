import { isInvertedEffect } from '../../../../src/shared/actions/effects.ts';
import type { GameAction } from '../gameConfig.ts';
import { EFFECTS, type Effect } from './effects.ts';
import { drawFlight, FLIGHT_SECONDS, type Flight } from './flights.ts';
import { drawHero, type Mood } from './hero.ts';
import { getGameStyle } from './gameStyle.ts';
import { createParticles } from './particles.ts';
import { createScenery } from './scenery.ts';
import { BLOCK_HEIGHT, createTower } from './tower.ts';

const START_HEIGHT = 12;
/**
 * If more gifts arrive at once, their actions run without a flight: the pictures would only cover each other.
 */
const MAX_FLIGHTS = 14;

/** An action to run, and who has caused it. */
export interface PlayedAction {
  action: GameAction;
  /** How often to run the action at once. */
  times: number;
  viewer: string;
  /** The gift's picture. */
  picture: CanvasImageSource | null;
}

export interface Stage {
  /** Lets the gift fly to the tower, and then runs the action. */
  playAction(playedAction: PlayedAction): void;
  /** Shows hearts for likes. */
  showHearts(count: number): void;
}

interface Score {
  height: number;
  wins: number;
}

const formatSigned = (value: number) => (value > 0 ? `+${value}` : `−${-value}`);

/**
 * The picture of the game: a soft toy on a tower of blocks. The viewers' gifts build the tower or destroy it.
 */
export function createStage(
  element: HTMLCanvasElement,
  gameId: string,
  /** Returns the height of the area that the list of actions doesn't cover, in pixels. */
  getFloorY: () => number,
  onScoreChange: (score: Score) => void,
): Stage {
  const style = getGameStyle(gameId);
  const scenery = createScenery(style);
  const tower = createTower(style);
  const particles = createParticles();
  const canvas = element.getContext('2d');
  const score: Score = { height: START_HEIGHT, wins: 0 };
  let hasScoreChanged = true;
  const hero = {
    jumpHeight: 0,
    speed: 0,
    jumpSpeed: 0,
    rotation: 0,
    stretch: 0,
    mood: 'happy' as Mood,
    moodUntil: 0,
  };
  const scoreTexts: { text: string; change: number; age: number }[] = [];
  let flights: (Flight & { playedAction: PlayedAction; effect: Effect })[] = [];
  let displayedHeight = 0;
  let shake = 0;
  let sway = 0;
  let flash: { colour: string; remainingSeconds: number } | null = null;
  let top = { x: 0, y: 0 };
  /** The size in the last frame. Measuring it for each like would force a reflow each time. */
  let size = { width: 0, ground: 0 };
  /** The time since the start, in seconds. */
  let time = 0;

  /**
   * Shows how the score has changed, for instance "+5". If the last change was less than 0.8 s ago, both are
   * added to one number.
   */
  function showScoreChange(change: number, unit: string) {
    const lastText = scoreTexts.at(-1);
    const isContinued =
      lastText && lastText.age < 0.8 && lastText.change * change > 0 && lastText.text.endsWith(unit);
    const total = change + (isContinued ? lastText.change : 0);
    if (isContinued) scoreTexts.pop();
    scoreTexts.push({ text: formatSigned(total) + unit, change: total, age: isContinued ? 0.06 : 0 });
  }

  function applyAction({ action, times }: PlayedAction, effect: Effect) {
    // In cleaning games, the tower is the dirt: "damage" increases it.
    const direction = isInvertedEffect(gameId, action.effect) ? -1 : 1;
    const amount = (action.amount ?? effect.defaultAmount) * times * direction;
    const previousHeight = score.height;
    score.height = effect.blocks === null ? 0 : Math.max(0, previousHeight + effect.blocks * amount);
    score.wins += effect.wins * times;
    hasScoreChanged = true;

    if (effect.blocks === null) scoreTexts.push({ text: 'RESET!', change: 0, age: 0 });
    else if (effect.wins !== 0) showScoreChange(effect.wins * times, ' WIN');
    else if (effect.blocks !== 0) showScoreChange(effect.blocks * amount, '');

    for (const burst of effect.bursts) particles.burst({ ...burst, x: top.x, y: top.y - 30 });
    const lostBlocks = Math.min(14, previousHeight - score.height);
    if (lostBlocks > 0) {
      particles.burst({
        shape: 'chip',
        x: top.x,
        y: top.y + 40,
        count: lostBlocks * 3,
        colours: style.blocks,
        speed: 980,
        size: 16,
        lifetime: 1.6,
        direction: -Math.PI / 2,
        spread: 2.8,
      });
    }
    // If the hero is already in the air, it gets a smaller push. Otherwise it would leave the picture.
    hero.jumpSpeed = effect.jump * (hero.jumpHeight > 0 ? 0.45 : 1);
    hero.speed = hero.jumpSpeed;
    hero.mood = effect.mood;
    hero.moodUntil = time + (effect.mood === 'dizzy' ? 3 : 1.4);
    shake = Math.max(shake, effect.shake);
    sway += effect.shake * (Math.random() < 0.5 ? -2 : 2);
    if (effect.flash) flash = { colour: effect.flash, remainingSeconds: 0.32 };
  }

  function update(seconds: number) {
    time += seconds;
    // The height approaches its new value in about a second, however large the difference is.
    displayedHeight += (score.height - displayedHeight) * (1 - Math.exp(-5 * seconds));
    if (Math.abs(score.height - displayedHeight) < 0.01) displayedHeight = score.height;
    shake *= Math.exp(-6 * seconds);
    sway *= Math.exp(-2.2 * seconds);
    if (flash && (flash.remainingSeconds -= seconds) <= 0) flash = null;

    hero.speed -= 2600 * seconds;
    hero.jumpHeight += hero.speed * seconds;
    hero.jumpHeight = Math.min(hero.jumpHeight, Math.max(60, top.y - 230));
    if (hero.jumpHeight <= 0) {
      if (hero.speed < -300) hero.stretch = -0.28;
      hero.jumpHeight = 0;
      hero.speed = 0;
    }
    const targetStretch = Math.min(0.22, Math.abs(hero.speed) / 4500);
    hero.stretch += (targetStretch - hero.stretch) * (1 - Math.exp(-13 * seconds));
    // The hero makes exactly one somersault in a jump of any height, and so lands on its feet.
    const isTumbling = hero.mood !== 'happy' && hero.jumpHeight > 0;
    hero.rotation = isTumbling ? (1 - hero.speed / hero.jumpSpeed) * Math.PI : 0;
    if (time > hero.moodUntil) hero.mood = 'happy';

    particles.update(seconds);
    for (const scoreText of scoreTexts) scoreText.age += seconds;
    while (scoreTexts[0] && scoreTexts[0].age > 1.5) scoreTexts.shift();
    const landedFlights = flights.filter((flight) => (flight.age += seconds) >= FLIGHT_SECONDS);
    flights = flights.filter(({ age }) => age < FLIGHT_SECONDS);
    for (const { playedAction, effect } of landedFlights) applyAction(playedAction, effect);
  }

  function draw(context: CanvasRenderingContext2D) {
    const { width, ground } = size;
    const heroHeight = ground * 0.56;
    // `displayedHeight` already changes smoothly, so the camera can follow it directly.
    const cameraHeight = Math.max(0, displayedHeight * BLOCK_HEIGHT - heroHeight);

    context.save();
    context.translate(Math.sin(time * 71) * shake, Math.cos(time * 83) * shake * 0.7);
    scenery.draw(context, { width, ground }, cameraHeight, time);
    top = tower.draw(
      context,
      { x: width / 2, ground: ground + cameraHeight, visible: ground + 400 },
      displayedHeight,
      sway,
      time,
    );
    context.fillStyle = 'rgb(36 18 56 / .2)';
    context.beginPath();
    context.ellipse(top.x, top.y + 7, Math.max(12, 52 - hero.jumpHeight * 0.12), 7, 0, 0, 7);
    context.fill();
    context.save();
    context.translate(top.x, top.y - hero.jumpHeight + 4);
    drawHero(context, style, { ...hero, time });
    context.restore();
    for (const flight of flights) drawFlight(context, flight, top, particles);
    particles.draw(context);
    context.restore();

    context.textAlign = 'center';
    context.lineJoin = 'round';
    for (const [index, { text, change, age }] of scoreTexts.entries()) {
      const fontSize = 66 * Math.min(1, age * 9) * (1 + Math.max(0, 0.16 - age) * 2);
      context.font = `700 ${fontSize}px Fredoka, sans-serif`;
      context.globalAlpha = Math.min(1, (1.5 - age) * 3);
      // Beside the hero, who may be jumping.
      const x = width / 2 - 215;
      const y = Math.max(390, top.y + 40 - age * 90 - (scoreTexts.length - 1 - index) * 64);
      context.lineWidth = 14;
      context.strokeStyle = '#2a1838';
      context.strokeText(text, x, y);
      context.fillStyle = change > 0 ? '#8dfc9f' : '#ff8d8d';
      context.fillText(text, x, y);
    }
    context.globalAlpha = 1;
    if (flash) {
      context.globalAlpha = Math.min(1, flash.remainingSeconds / 0.25);
      context.fillStyle = flash.colour;
      context.fillRect(0, 0, width, element.clientHeight);
      context.globalAlpha = 1;
    }
  }

  let lastFrameAt = performance.now();
  const drawFrame = (now: number) => {
    const scale = Math.min(2, devicePixelRatio);
    const [width, height] = [element.clientWidth, element.clientHeight];
    if (element.width !== Math.round(width * scale) || element.height !== Math.round(height * scale)) {
      element.width = Math.round(width * scale);
      element.height = Math.round(height * scale);
    }
    size = { width, ground: getFloorY() };
    update(Math.min(0.05, (now - lastFrameAt) / 1000));
    if (hasScoreChanged) onScoreChange({ ...score });
    hasScoreChanged = false;
    lastFrameAt = now;
    if (canvas) {
      canvas.setTransform(scale, 0, 0, scale, 0, 0);
      draw(canvas);
    }
    requestAnimationFrame(drawFrame);
  };
  requestAnimationFrame(drawFrame);

  return {
    playAction(playedAction) {
      const effect = EFFECTS[playedAction.action.effect];
      if (flights.length >= MAX_FLIGHTS) return applyAction(playedAction, { ...effect, bursts: [] });
      const side = flights.length % 2 === 0 ? -1 : 1;
      flights.push({
        flyingObject: effect.flyingObject,
        picture: playedAction.picture,
        viewer: playedAction.viewer,
        side,
        age: 0,
        playedAction,
        effect,
      });
    },
    showHearts(count) {
      particles.burst({
        shape: 'heart',
        x: size.width - 70,
        y: size.ground - 30,
        count: Math.min(12, count),
        colours: ['#ff5d8a', '#ff9dbb', '#ffcf3f', '#b27bff', '#ffffff'],
        speed: 620,
        size: 15,
        lifetime: 2.2,
        direction: -Math.PI / 2,
        spread: 0.7,
      });
    },
  };
}
