/*
 * Turns the age of a flying gift into a picture: its place on the path, the object it carries, its
 * token and the viewer's name. The stage adds to `ageSeconds` in its update, takes out gifts that
 * have reached `FLIGHT_SECONDS` and runs their actions; only the others are drawn here.
 * `drawFlyingGift` moves the origin to the gift, so the helpers work with fixed coordinates around
 * (0, 0) and rely on its `save` and `restore` to undo their settings. Drawing also has a side
 * effect, as each call adds a star to the shared particles.
 */
import type { ActionEffect } from './effects.ts';
import type { Particles } from './particles.ts';

/** How long a gift flies until its action runs, in seconds. */
export const FLIGHT_SECONDS = 0.85;

/** A gift on its way to the tower. */
export interface FlyingGift {
  /**
   * Chooses both the drawing and the path: "comet" falls from above, any other value flies in an
   * arc from the side.
   */
  carriedObject: ActionEffect['carriedObject'];
  /** The gift's picture. */
  giftPicture: CanvasImageSource | null;
  /**
   * May be empty; then no name is drawn.
   */
  viewerName: string;
  /** The side from which the gift comes: -1 is left, 1 is right. */
  startSide: -1 | 1;
  /** How long the gift has been flying, in seconds. */
  ageSeconds: number;
}

const INK = '#2a1838';

/**
 * Draws from back to front: fuse, body, spark. The arcs end at 7 radians, beyond a full turn, so
 * they are closed circles.
 */
function drawBomb(context: CanvasRenderingContext2D, ageSeconds: number) {
  const body = context.createRadialGradient(14, -16, 4, 0, 0, 48);
  body.addColorStop(0, '#9a8cc0');
  body.addColorStop(0.4, '#4b3a70');
  body.addColorStop(1, INK);
  context.strokeStyle = '#d9b78a';
  context.lineWidth = 7;
  context.beginPath();
  context.moveTo(14, -40);
  context.quadraticCurveTo(22, -64, 44, -60);
  context.stroke();
  context.fillStyle = body;
  context.beginPath();
  context.arc(0, 0, 44, 0, 7);
  context.fill();
  // The remainder runs from 0 to 0.12 s, and each half of it has its own colour, so the spark
  // flickers about eight times a second.
  context.fillStyle = ageSeconds % 0.12 < 0.06 ? '#fff3b0' : '#ff9b3d';
  context.beginPath();
  context.arc(45, -60, 11, 0, 7);
  context.fill();
}

/**
 * Paints the tail, then the rock over its root, then three dark spots. The spots lie fully inside
 * the rock: the largest reaches about 56 from the centre, and the rock's radius is 84.
 */
function drawComet(context: CanvasRenderingContext2D) {
  const tail = context.createLinearGradient(0, 0, 300, -420);
  tail.addColorStop(0, 'rgb(255 190 70 / .95)');
  tail.addColorStop(0.4, 'rgb(255 110 70 / .6)');
  tail.addColorStop(1, 'rgb(255 80 90 / 0)');
  context.fillStyle = tail;
  context.beginPath();
  context.moveTo(-70, -30);
  context.quadraticCurveTo(160, -260, 320, -440);
  context.quadraticCurveTo(200, -200, 66, 40);
  context.fill();
  const rock = context.createRadialGradient(28, -30, 10, 0, 0, 92);
  rock.addColorStop(0, '#ffd9a0');
  rock.addColorStop(0.5, '#c9714f');
  rock.addColorStop(1, '#6b2f45');
  context.fillStyle = rock;
  context.beginPath();
  context.arc(0, 0, 84, 0, 7);
  context.fill();
  context.fillStyle = 'rgb(70 20 50 / .32)';
  for (const [x, y, radius] of [
    [-28, -20, 18],
    [20, 26, 23],
    [34, -28, 10],
  ] as const) {
    context.beginPath();
    context.arc(x, y, radius, 0, 7);
    context.fill();
  }
}

/**
 * The handles are full rings; the cup painted after them hides the part that would show inside it.
 */
function drawTrophy(context: CanvasRenderingContext2D) {
  const gold = context.createLinearGradient(-40, 0, 40, 0);
  gold.addColorStop(0, '#ffb521');
  gold.addColorStop(0.45, '#fff0a6');
  gold.addColorStop(1, '#f09a16');
  context.strokeStyle = '#f5a91c';
  context.lineWidth = 9;
  for (const side of [-1, 1]) {
    context.beginPath();
    context.arc(side * 38, -32, 18, 0, 7);
    context.stroke();
  }
  context.fillStyle = gold;
  context.beginPath();
  context.moveTo(-42, -62);
  context.lineTo(42, -62);
  context.bezierCurveTo(42, -8, 18, 2, 10, 8);
  context.lineTo(10, 24);
  context.lineTo(-10, 24);
  context.lineTo(-10, 8);
  context.bezierCurveTo(-18, 2, -42, -8, -42, -62);
  context.fill();
  context.beginPath();
  context.roundRect(-28, 22, 56, 16, 7);
  context.fill();
}

function drawBalloons(context: CanvasRenderingContext2D, ageSeconds: number) {
  for (const [x, y, color] of [
    [-34, -46, '#ff5d7a'],
    [32, -52, '#4aa8ff'],
    [0, -78, '#ffcf3f'],
  ] as const) {
    // The balloon's x position serves as the phase, which keeps the three from moving together.
    // One bob takes about 0.7 s.
    const bob = Math.sin(ageSeconds * 9 + x) * 4;
    context.strokeStyle = 'rgb(255 255 255 / .85)';
    context.lineWidth = 2;
    context.beginPath();
    context.moveTo(0, 4);
    // Uses the same `bob` as the balloon, so the string stays attached to it.
    context.lineTo(x, y + 24 + bob);
    context.stroke();
    context.fillStyle = color;
    context.beginPath();
    context.ellipse(x, y + bob, 23, 28, 0, 0, 7);
    context.fill();
    context.fillStyle = 'rgb(255 255 255 / .6)';
    context.beginPath();
    context.ellipse(x + 8, y - 10 + bob, 5, 8, 0.5, 0, 7);
    context.fill();
  }
}

/**
 * The disc has a radius of 37, just enough for the corners of the 52-pixel picture. If the picture
 * is null, the disc is drawn alone.
 */
function drawGiftToken(context: CanvasRenderingContext2D, picture: CanvasImageSource | null) {
  context.fillStyle = '#ffffff';
  context.beginPath();
  context.arc(0, 0, 37, 0, 7);
  context.fill();
  if (picture) context.drawImage(picture, -26, -26, 52, 52);
}

export function drawFlyingGift(
  context: CanvasRenderingContext2D,
  { carriedObject, giftPicture, viewerName, startSide, ageSeconds }: FlyingGift,
  towerTop: { x: number; y: number },
  particles: Particles,
) {
  // The quotient is 0 at the start and 0.5 after 0.425 s. The cap keeps a late gift from flying
  // past the tower.
  const progress = Math.min(1, ageSeconds / FLIGHT_SECONDS);
  // Smooths the start and the end of the flight; 0, 0.5 and 1 keep their values.
  const easedProgress = progress * progress * (3 - 2 * progress);
  const isFalling = carriedObject === 'comet';
  // The start is relative to the current tower top, so the whole path shifts with the tower and
  // the gift still meets it.
  const fromX = isFalling ? towerTop.x + 420 : towerTop.x + startSide * 620;
  const fromY = isFalling ? towerTop.y - 900 : towerTop.y + 130;
  const x = fromX + (towerTop.x - fromX) * (isFalling ? progress * progress : easedProgress);
  // Lifts the path by 0 at both ends and by 280 pixels in the middle.
  const arc = isFalling ? 0 : Math.sin(progress * Math.PI) * 280;
  // The goal is 60 pixels above the tower top. A comet uses the squared progress, so it gets
  // faster until it hits: halfway through its time it has covered a quarter of the way.
  const y = fromY + (towerTop.y - 60 - fromY) * (isFalling ? progress * progress : easedProgress) - arc;
  // Must use the untranslated x and y, as the particles are drawn later in the stage's
  // coordinates. When the particle limit is reached, no star is added.
  particles.addBurst({
    shape: 'star',
    x,
    y,
    count: 1,
    colors: ['#ffffff', '#ffe27a'],
    speed: 90,
    size: 8,
    lifetimeSeconds: 0.5,
  });

  context.save();
  context.translate(x, y);
  if (carriedObject === 'comet') drawComet(context);
  else {
    // Has to come before `rotate`: the balloons stay upright while the token swings by up to 0.12
    // radians.
    if (carriedObject === 'balloons') drawBalloons(context, ageSeconds);
    const isTumbling = carriedObject === 'bomb' || carriedObject === 'trophy';
    // The turn shrinks from 5 radians to 0, and its direction depends on the side the gift comes
    // from.
    context.rotate(isTumbling ? -startSide * (1 - progress) * 5 : Math.sin(ageSeconds * 12) * 0.12);
    if (carriedObject === 'bomb') drawBomb(context, ageSeconds);
    if (carriedObject === 'trophy') drawTrophy(context);
    // The exact opposite of the turn above, so the token is upright again. Change both lines
    // together.
    context.rotate(isTumbling ? startSide * (1 - progress) * 5 : 0);
    if (isTumbling) context.scale(0.62, 0.62);
    // Runs after `scale`, so the shift is 0.62 times as large on the screen: about 25 pixels left
    // and 26 down.
    if (isTumbling) context.translate(-40, 42);
    drawGiftToken(context, giftPicture);
  }
  context.restore();
  // Drawn outside the saved state, so the name stays level. The outline goes first, or it would
  // cover the letters.
  if (viewerName && !isFalling) {
    context.font = '600 21px Fredoka, sans-serif';
    context.textAlign = 'center';
    context.lineWidth = 6;
    context.strokeStyle = 'rgb(36 18 56 / .75)';
    context.fillStyle = '#ffffff';
    context.strokeText(viewerName, x, y + 66);
    context.fillText(viewerName, x, y + 66);
  }
}
