/*
 * Paints one gift at the point of its path that its age gives, and leaves a trail of stars behind
 * it. `drawFlight` works out the position, moves the canvas's origin there and lets the small draw
 * functions paint their object around (0, 0). They change colours and line widths freely, because
 * `drawFlight` saves the canvas state before them and restores it after them. Nothing here
 * advances `age` or removes a flight that has arrived: the caller has to do both.
 */
import type { Effect } from './effects.ts';
import type { Particles } from './particles.ts';

/** How long a gift flies until its action runs, in seconds. */
export const FLIGHT_SECONDS = 0.85;

/** A gift on its way to the tower. */
export interface Flight {
  flyingObject: Effect['flyingObject'];
  /** The gift's picture. */
  picture: CanvasImageSource | null;
  /**
   * An empty name draws no label.
   */
  viewer: string;
  /** The side from which the gift comes: -1 is left, 1 is right. */
  side: -1 | 1;
  /** How long the gift has been flying, in seconds. */
  age: number;
}

const INK = '#2a1838';

/**
 * The fuse comes first, so that the body covers its lower end: (14, -40) is about 42 from the
 * centre, inside the radius of 44. The end angle 7 is more than a full turn (about 6.28), which
 * gives a closed circle.
 */
function drawBomb(canvas: CanvasRenderingContext2D, age: number) {
  const body = canvas.createRadialGradient(14, -16, 4, 0, 0, 48);
  body.addColorStop(0, '#9a8cc0');
  body.addColorStop(0.4, '#4b3a70');
  body.addColorStop(1, INK);
  canvas.strokeStyle = '#d9b78a';
  canvas.lineWidth = 7;
  canvas.beginPath();
  canvas.moveTo(14, -40);
  canvas.quadraticCurveTo(22, -64, 44, -60);
  canvas.stroke();
  canvas.fillStyle = body;
  canvas.beginPath();
  canvas.arc(0, 0, 44, 0, 7);
  canvas.fill();
  // The spark changes its colour every 0.06 s: at age 0.05 it is pale yellow, at 0.07 orange.
  canvas.fillStyle = age % 0.12 < 0.06 ? '#fff3b0' : '#ff9b3d';
  canvas.beginPath();
  canvas.arc(45, -60, 11, 0, 7);
  canvas.fill();
}

/**
 * The tail points to the upper right, where `drawFlight` lets the comet start. Both ends of its
 * outline lie within the rock's radius of 84, so the rock, painted later, hides the tail's
 * straight closing edge.
 */
function drawComet(canvas: CanvasRenderingContext2D) {
  const tail = canvas.createLinearGradient(0, 0, 300, -420);
  tail.addColorStop(0, 'rgb(255 190 70 / .95)');
  tail.addColorStop(0.4, 'rgb(255 110 70 / .6)');
  tail.addColorStop(1, 'rgb(255 80 90 / 0)');
  canvas.fillStyle = tail;
  canvas.beginPath();
  canvas.moveTo(-70, -30);
  canvas.quadraticCurveTo(160, -260, 320, -440);
  canvas.quadraticCurveTo(200, -200, 66, 40);
  canvas.fill();
  const rock = canvas.createRadialGradient(28, -30, 10, 0, 0, 92);
  rock.addColorStop(0, '#ffd9a0');
  rock.addColorStop(0.5, '#c9714f');
  rock.addColorStop(1, '#6b2f45');
  canvas.fillStyle = rock;
  canvas.beginPath();
  canvas.arc(0, 0, 84, 0, 7);
  canvas.fill();
  canvas.fillStyle = 'rgb(70 20 50 / .32)';
  for (const [x, y, radius] of [
    [-28, -20, 18],
    [20, 26, 23],
    [34, -28, 10],
  ] as const) {
    canvas.beginPath();
    canvas.arc(x, y, radius, 0, 7);
    canvas.fill();
  }
}

/**
 * The rings of the handles are painted before the cup, which then covers their inner parts. The
 * base starts at y = 22 and the stem ends at 24, so no gap shows between them.
 */
function drawTrophy(canvas: CanvasRenderingContext2D) {
  const gold = canvas.createLinearGradient(-40, 0, 40, 0);
  gold.addColorStop(0, '#ffb521');
  gold.addColorStop(0.45, '#fff0a6');
  gold.addColorStop(1, '#f09a16');
  canvas.strokeStyle = '#f5a91c';
  canvas.lineWidth = 9;
  for (const side of [-1, 1]) {
    canvas.beginPath();
    canvas.arc(side * 38, -32, 18, 0, 7);
    canvas.stroke();
  }
  canvas.fillStyle = gold;
  canvas.beginPath();
  canvas.moveTo(-42, -62);
  canvas.lineTo(42, -62);
  canvas.bezierCurveTo(42, -8, 18, 2, 10, 8);
  canvas.lineTo(10, 24);
  canvas.lineTo(-10, 24);
  canvas.lineTo(-10, 8);
  canvas.bezierCurveTo(-18, 2, -42, -8, -42, -62);
  canvas.fill();
  canvas.beginPath();
  canvas.roundRect(-28, 22, 56, 16, 7);
  canvas.fill();
}

function drawBalloons(canvas: CanvasRenderingContext2D, age: number) {
  for (const [x, y, colour] of [
    [-34, -46, '#ff5d7a'],
    [32, -52, '#4aa8ff'],
    [0, -78, '#ffcf3f'],
  ] as const) {
    // `x` shifts the phase, so the three balloons don't bob in step. Each moves by up to 4 pixels
    // up and down.
    const bob = Math.sin(age * 9 + x) * 4;
    canvas.strokeStyle = 'rgb(255 255 255 / .85)';
    canvas.lineWidth = 2;
    canvas.beginPath();
    canvas.moveTo(0, 4);
    // The string ends 4 pixels inside the balloon, whose half height is 28. The balloon is painted
    // over that end.
    canvas.lineTo(x, y + 24 + bob);
    canvas.stroke();
    canvas.fillStyle = colour;
    canvas.beginPath();
    canvas.ellipse(x, y + bob, 23, 28, 0, 0, 7);
    canvas.fill();
    canvas.fillStyle = 'rgb(255 255 255 / .6)';
    canvas.beginPath();
    canvas.ellipse(x + 8, y - 10 + bob, 5, 8, 0.5, 0, 7);
    canvas.fill();
  }
}

function drawGiftToken(canvas: CanvasRenderingContext2D, picture: CanvasImageSource | null) {
  canvas.fillStyle = '#ffffff';
  canvas.beginPath();
  canvas.arc(0, 0, 37, 0, 7);
  canvas.fill();
  // The corners of the picture are about 36.8 from the centre, so a square picture just fits on
  // the disc of radius 37. Without a picture, the plain disc remains.
  if (picture) canvas.drawImage(picture, -26, -26, 52, 52);
}

export function drawFlight(
  canvas: CanvasRenderingContext2D,
  { flyingObject, picture, viewer, side, age }: Flight,
  target: { x: number; y: number },
  particles: Particles,
) {
  // Capped at 1, so a flight drawn after its time stays at the target.
  const progress = Math.min(1, age / FLIGHT_SECONDS);
  // Starts and ends slowly: progress 0.25 gives about 0.16, and 0.5 gives 0.5.
  const easedProgress = progress * progress * (3 - 2 * progress);
  const isFalling = flyingObject === 'comet';
  // A comet comes from the upper right and ignores `side`. The path is worked out anew from
  // `target` in each call, so a gift still arrives when the target moves.
  const fromX = isFalling ? target.x + 420 : target.x + side * 620;
  const fromY = isFalling ? target.y - 900 : target.y + 130;
  const x = fromX + (target.x - fromX) * (isFalling ? progress * progress : easedProgress);
  const arc = isFalling ? 0 : Math.sin(progress * Math.PI) * 280;
  // Ends 60 pixels above the target. Halfway, a thrown gift is at target.y + 35 - 280, which is
  // 245 above it. A comet has then covered only a quarter of its way, because it speeds up.
  const y = fromY + (target.y - 60 - fromY) * (isFalling ? progress * progress : easedProgress) - arc;
  // One star for each call, so the trail depends on how often the flight is drawn. The position is
  // in the caller's coordinates, not in those set by `translate` below.
  particles.burst({
    shape: 'star',
    x,
    y,
    count: 1,
    colours: ['#ffffff', '#ffe27a'],
    speed: 90,
    size: 8,
    lifetime: 0.5,
  });

  canvas.save();
  canvas.translate(x, y);
  if (flyingObject === 'comet') drawComet(canvas);
  else {
    // Painted before the rotation, so only the token sways under the balloons.
    if (flyingObject === 'balloons') drawBalloons(canvas, age);
    const isTumbling = flyingObject === 'bomb' || flyingObject === 'trophy';
    // A bomb or trophy starts turned by 5 radians and is upright on arrival.
    canvas.rotate(isTumbling ? -side * (1 - progress) * 5 : Math.sin(age * 12) * 0.12);
    if (flyingObject === 'bomb') drawBomb(canvas, age);
    if (flyingObject === 'trophy') drawTrophy(canvas);
    // Takes back the tumbling, so that the gift's picture stays upright while the object turns.
    canvas.rotate(isTumbling ? side * (1 - progress) * 5 : 0);
    if (isTumbling) canvas.scale(0.62, 0.62);
    // Counts in scaled units: the token moves about 25 pixels left and 26 down, to the object's
    // lower left.
    if (isTumbling) canvas.translate(-40, 42);
    drawGiftToken(canvas, picture);
  }
  canvas.restore();
  // The label follows after `restore`, so it neither turns nor shrinks. Its font and colours stay
  // set on the canvas afterwards.
  if (viewer && !isFalling) {
    canvas.font = '600 21px Fredoka, sans-serif';
    canvas.textAlign = 'center';
    canvas.lineWidth = 6;
    canvas.strokeStyle = 'rgb(36 18 56 / .75)';
    canvas.fillStyle = '#ffffff';
    canvas.strokeText(viewer, x, y + 66);
    canvas.fillText(viewer, x, y + 66);
  }
}
