import { isInvertedEffect } from '../../../../src/shared/actions/effects.ts';
import type { GameAction } from '../gameFacts.ts';
import { EFFECTS, type Effect } from './effects.ts';
import { drawFlight, HERALD_SECONDS, type Flight } from './heralds.ts';
import { drawHero, type Mood } from './hero.ts';
import { lookOf } from './look.ts';
import { createParticles } from './particles.ts';
import { createScenery } from './scenery.ts';
import { BLOCK_HEIGHT, createTower } from './tower.ts';

const START_HEIGHT = 12;
/** More at once would only hide each other; the rest counts without a show. */
const MOST_FLIGHTS = 14;

export interface Act {
  action: GameAction;
  /** How many times at once. */
  times: number;
  who: string;
  picture: CanvasImageSource | null;
}

export interface Stage {
  play(act: Act): void;
  /** Hearts rise for likes. */
  cheer(count: number): void;
}

interface Score {
  height: number;
  wins: number;
}

const signed = (value: number) => (value > 0 ? `+${value}` : `−${-value}`);

/** The game itself: a toy on its tower of soft blocks, and all that viewers do to it. */
export function createStage(
  element: HTMLCanvasElement,
  gameId: string,
  /** The height of the stage that nothing covers. */
  floor: () => number,
  onScore: (score: Score) => void,
): Stage {
  const look = lookOf(gameId);
  const scenery = createScenery(look);
  const tower = createTower(look);
  const particles = createParticles();
  const canvas = element.getContext('2d');
  const score: Score = { height: START_HEIGHT, wins: 0 };
  let isScoreNew = true;
  const hero = { lift: 0, speed: 0, jump: 0, turn: 0, stretch: 0, mood: 'happy' as Mood, moodUntil: 0 };
  const words: { text: string; change: number; age: number }[] = [];
  let flights: (Flight & { act: Act; effect: Effect })[] = [];
  let shownHeight = 0;
  let shake = 0;
  let sway = 0;
  let flash: { colour: string; left: number } | null = null;
  let top = { x: 0, y: 0 };
  /** As of the last frame: to ask the page for each like would have it laid out each time. */
  let size = { width: 0, ground: 0 };
  let time = 0;

  /** What comes in quick succession adds up to one large number. */
  function tellChange(change: number, unit: string) {
    const last = words.at(-1);
    const goesOn = last && last.age < 0.8 && last.change * change > 0 && last.text.endsWith(unit);
    const total = change + (goesOn ? last.change : 0);
    if (goesOn) words.pop();
    words.push({ text: signed(total) + unit, change: total, age: goesOn ? 0.06 : 0 });
  }

  function happen({ action, times }: Act, effect: Effect) {
    // In a cleaning game the tower is the mess.
    const direction = isInvertedEffect(gameId, action.effect) ? -1 : 1;
    const amount = (action.amount ?? effect.defaultAmount) * times * direction;
    const before = score.height;
    score.height = effect.blocks === null ? 0 : Math.max(0, before + effect.blocks * amount);
    score.wins += effect.wins * times;
    isScoreNew = true;

    if (effect.blocks === null) words.push({ text: 'RESET!', change: 0, age: 0 });
    else if (effect.wins !== 0) tellChange(effect.wins * times, ' WIN');
    else if (effect.blocks !== 0) tellChange(effect.blocks * amount, '');

    for (const burst of effect.bursts) particles.burst({ ...burst, x: top.x, y: top.y - 30 });
    const lost = Math.min(14, before - score.height);
    if (lost > 0) {
      particles.burst({
        shape: 'chip',
        x: top.x,
        y: top.y + 40,
        count: lost * 3,
        colours: look.blocks,
        speed: 980,
        size: 16,
        life: 1.6,
        towards: -Math.PI / 2,
        fan: 2.8,
      });
    }
    // Who is in the air already gets a smaller push, and stays in the picture.
    hero.jump = effect.jump * (hero.lift > 0 ? 0.45 : 1);
    hero.speed = hero.jump;
    hero.mood = effect.mood;
    hero.moodUntil = time + (effect.mood === 'dizzy' ? 3 : 1.4);
    shake = Math.max(shake, effect.shake);
    sway += effect.shake * (Math.random() < 0.5 ? -2 : 2);
    if (effect.flash) flash = { colour: effect.flash, left: 0.32 };
  }

  function update(seconds: number) {
    time += seconds;
    // Far ways are covered in about a second, whatever their length.
    shownHeight += (score.height - shownHeight) * (1 - Math.exp(-5 * seconds));
    if (Math.abs(score.height - shownHeight) < 0.01) shownHeight = score.height;
    shake *= Math.exp(-6 * seconds);
    sway *= Math.exp(-2.2 * seconds);
    if (flash && (flash.left -= seconds) <= 0) flash = null;

    hero.speed -= 2600 * seconds;
    hero.lift += hero.speed * seconds;
    hero.lift = Math.min(hero.lift, Math.max(60, top.y - 230));
    if (hero.lift <= 0) {
      if (hero.speed < -300) hero.stretch = -0.28;
      hero.lift = 0;
      hero.speed = 0;
    }
    const wanted = Math.min(0.22, Math.abs(hero.speed) / 4500);
    hero.stretch += (wanted - hero.stretch) * (1 - Math.exp(-13 * seconds));
    // One somersault, however high the jump, so that it lands on its feet.
    const isTumbling = hero.mood !== 'happy' && hero.lift > 0;
    hero.turn = isTumbling ? (1 - hero.speed / hero.jump) * Math.PI : 0;
    if (time > hero.moodUntil) hero.mood = 'happy';

    particles.update(seconds);
    for (const word of words) word.age += seconds;
    while (words[0] && words[0].age > 1.5) words.shift();
    const landed = flights.filter((flight) => (flight.age += seconds) >= HERALD_SECONDS);
    flights = flights.filter(({ age }) => age < HERALD_SECONDS);
    for (const { act, effect } of landed) happen(act, effect);
  }

  function draw(context: CanvasRenderingContext2D) {
    const { width, ground } = size;
    const heroHeight = ground * 0.56;
    // The height moves softly by itself, so the camera can keep to it and never loses the toy.
    const camera = Math.max(0, shownHeight * BLOCK_HEIGHT - heroHeight);

    context.save();
    context.translate(Math.sin(time * 71) * shake, Math.cos(time * 83) * shake * 0.7);
    scenery.draw(context, { width, ground }, camera, time);
    top = tower.draw(
      context,
      { x: width / 2, ground: ground + camera, visible: ground + 400 },
      shownHeight,
      sway,
      time,
    );
    context.fillStyle = 'rgb(36 18 56 / .2)';
    context.beginPath();
    context.ellipse(top.x, top.y + 7, Math.max(12, 52 - hero.lift * 0.12), 7, 0, 0, 7);
    context.fill();
    context.save();
    context.translate(top.x, top.y - hero.lift + 4);
    drawHero(context, look, { ...hero, time });
    context.restore();
    for (const flight of flights) drawFlight(context, flight, top, particles);
    particles.draw(context);
    context.restore();

    context.textAlign = 'center';
    context.lineJoin = 'round';
    for (const [index, { text, change, age }] of words.entries()) {
      const size = 66 * Math.min(1, age * 9) * (1 + Math.max(0, 0.16 - age) * 2);
      context.font = `700 ${size}px Fredoka, sans-serif`;
      context.globalAlpha = Math.min(1, (1.5 - age) * 3);
      // Beside the toy, which is jumping just now.
      const x = width / 2 - 215;
      const y = Math.max(390, top.y + 40 - age * 90 - (words.length - 1 - index) * 64);
      context.lineWidth = 14;
      context.strokeStyle = '#2a1838';
      context.strokeText(text, x, y);
      context.fillStyle = change > 0 ? '#8dfc9f' : '#ff8d8d';
      context.fillText(text, x, y);
    }
    context.globalAlpha = 1;
    if (flash) {
      context.globalAlpha = Math.min(1, flash.left / 0.25);
      context.fillStyle = flash.colour;
      context.fillRect(0, 0, width, element.clientHeight);
      context.globalAlpha = 1;
    }
  }

  let last = performance.now();
  const frame = (now: number) => {
    const scale = Math.min(2, devicePixelRatio);
    const [width, height] = [element.clientWidth, element.clientHeight];
    if (element.width !== Math.round(width * scale) || element.height !== Math.round(height * scale)) {
      element.width = Math.round(width * scale);
      element.height = Math.round(height * scale);
    }
    size = { width, ground: floor() };
    update(Math.min(0.05, (now - last) / 1000));
    if (isScoreNew) onScore({ ...score });
    isScoreNew = false;
    last = now;
    if (canvas) {
      canvas.setTransform(scale, 0, 0, scale, 0, 0);
      draw(canvas);
    }
    requestAnimationFrame(frame);
  };
  requestAnimationFrame(frame);

  return {
    play(act) {
      const effect = EFFECTS[act.action.effect];
      if (flights.length >= MOST_FLIGHTS) return happen(act, { ...effect, bursts: [] });
      const side = flights.length % 2 === 0 ? -1 : 1;
      flights.push({ herald: effect.herald, picture: act.picture, who: act.who, side, age: 0, act, effect });
    },
    cheer(count) {
      particles.burst({
        shape: 'heart',
        x: size.width - 70,
        y: size.ground - 30,
        count: Math.min(12, count),
        colours: ['#ff5d8a', '#ff9dbb', '#ffcf3f', '#b27bff', '#ffffff'],
        speed: 620,
        size: 15,
        life: 2.2,
        towards: -Math.PI / 2,
        fan: 0.7,
      });
    },
  };
}
