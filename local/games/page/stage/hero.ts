/*
 * Draws the hero from simple shapes, with colors mixed from the style's `heroColor`. `drawHero`
 * sets up one transformation for stretch and rotation, then paints from back to front: feet and
 * arms, ears, body, belly and cheeks, eyes and mouth. The helpers use the same coordinates, with
 * the feet at y = 0 and negative y upwards. No state is kept between calls: the pose holds the
 * mood and the time from which breathing, waving and blinking follow.
 */
import { mixColors, type GameStyle } from './gameStyle.ts';

/**
 * Selects the eyes, the mouth and the arms. "ouch" and "dizzy" share the wavy mouth and differ in
 * their eyes.
 */
export type Mood = 'happy' | 'wow' | 'ouch' | 'dizzy';

export interface HeroPose {
  /** Above 0, the hero is stretched, below 0 squashed. */
  stretch: number;
  /**
   * In radians, clockwise. The hero turns around a point 55 pixels above its feet.
   */
  rotation: number;
  mood: Mood;
  /**
   * A running clock; its differences matter, not its start.
   */
  elapsedSeconds: number;
}

/**
 * Also an input of `mixColors`, so it has to keep the form "#rrggbb".
 */
const INK = '#2a1838';

function drawEars(
  context: CanvasRenderingContext2D,
  kind: GameStyle['earKind'],
  color: string,
  innerColor: string,
) {
  for (const side of [-1, 1]) {
    context.save();
    // Mirrors the drawing for side -1, so each kind of ear is described only once, for the right
    // side.
    context.scale(side, 1);
    context.fillStyle = color;
    context.strokeStyle = color;
    context.beginPath();
    if (kind === 'cat') {
      context.lineJoin = 'round';
      // The wide stroke with round joins adds 6 pixels around the triangle and softens its
      // corners.
      context.lineWidth = 12;
      context.moveTo(20, -92);
      context.lineTo(46, -116);
      context.lineTo(52, -74);
      context.closePath();
      context.stroke();
    } else if (kind === 'bunny') context.ellipse(26, -128, 13, 38, 0.16, 0, 7);
    else if (kind === 'bear') context.arc(43, -98, 18, 0, 7);
    else if (kind === 'horns') context.ellipse(44, -104, 9, 22, 0.5, 0, 7);
    else {
      context.lineWidth = 6;
      context.moveTo(18, -98);
      context.quadraticCurveTo(24, -124, 38, -132);
      context.stroke();
      // Starts a new path for the antenna's ball. Otherwise the `fill` below would also fill the
      // curve of the stem.
      context.beginPath();
      context.arc(38, -134, 10, 0, 7);
    }
    context.fill();
    context.fillStyle = innerColor;
    // Clears the outer ear from the path. For the kinds without an inner part, the next `fill`
    // then paints nothing.
    context.beginPath();
    if (kind === 'bunny') context.ellipse(27, -126, 6, 26, 0.16, 0, 7);
    if (kind === 'bear') context.arc(44, -98, 9, 0, 7);
    context.fill();
    context.restore();
  }
}

function drawEye(context: CanvasRenderingContext2D, x: number, mood: Mood, elapsedSeconds: number) {
  context.strokeStyle = INK;
  context.fillStyle = INK;
  context.lineWidth = 5;
  context.lineCap = 'round';
  // The eyes close for 0.12 s every 3.7 s. This only shows in "happy" and "wow", as the other
  // moods are handled first.
  const isBlinking = elapsedSeconds % 3.7 < 0.12;
  context.beginPath();
  if (mood === 'ouch') {
    // Turns the tip of each angle towards the nose: at x = 21 the line runs from 30 to 12 and back
    // to 30.
    const direction = Math.sign(x) * 9;
    context.moveTo(x + direction, -75);
    context.lineTo(x - direction, -67);
    context.lineTo(x + direction, -59);
    context.stroke();
  } else if (mood === 'dizzy') {
    // A spiral of about two turns, up to 10.5 pixels wide from its center; the time makes it spin.
    // The first `lineTo` on an empty path acts as `moveTo`.
    for (let step = 0; step < 22; step++) {
      const angle = step * 0.6 + elapsedSeconds * 7;
      context.lineTo(x + Math.cos(angle) * step * 0.5, -67 + Math.sin(angle) * step * 0.5);
    }
    context.lineWidth = 3.5;
    context.stroke();
  } else if (isBlinking) {
    context.moveTo(x - 8, -66);
    context.lineTo(x + 8, -66);
    context.stroke();
  } else {
    const size = mood === 'wow' ? 12.5 : 10.5;
    context.ellipse(x, -67, size * 0.86, size, 0, 0, 7);
    context.fill();
    context.fillStyle = '#ffffff';
    context.beginPath();
    context.arc(x + 3.4, -71.5, 3.6, 0, 7);
    context.fill();
  }
}

function drawMouth(context: CanvasRenderingContext2D, mood: Mood) {
  context.strokeStyle = INK;
  context.fillStyle = '#8e2747';
  context.lineWidth = 4.5;
  context.beginPath();
  // With y pointing down, these angles give the lower part of the circle, which is a smile.
  if (mood === 'happy') context.arc(0, -54, 10, 0.35, Math.PI - 0.35);
  else if (mood === 'wow') context.ellipse(0, -44, 10, 12, 0, 0, 7);
  else {
    context.moveTo(-12, -43);
    context.quadraticCurveTo(-6, -50, 0, -43);
    context.quadraticCurveTo(6, -36, 12, -43);
  }
  if (mood === 'wow') context.fill();
  context.stroke();
}

/** Draws the hero, a soft toy of about 130 pixels height. Its feet are at (0, 0). */
export function drawHero(
  context: CanvasRenderingContext2D,
  style: GameStyle,
  { stretch, rotation, mood, elapsedSeconds }: HeroPose,
) {
  const { heroColor } = style;
  const breath = Math.sin(elapsedSeconds * 3.2) * 0.015;
  context.save();
  context.translate(0, -55);
  context.rotate(rotation);
  context.translate(0, 55);
  // Scales from the feet, so they stay on the ground. The width changes against the height: a
  // stretch of 0.2 gives 1.2 times the height and 0.89 times the width, apart from the breath.
  context.scale(1 - stretch * 0.55 - breath, 1 + stretch + breath);

  const darkColor = mixColors(heroColor, INK, 0.28);
  context.fillStyle = darkColor;
  for (const side of [-1, 1]) {
    context.beginPath();
    context.ellipse(side * 24, -7, 19, 10, 0, 0, 7);
    context.fill();
    // The arms go up in all moods except "happy".
    context.beginPath();
    // A positive angle lets the arms hang outwards and sway, a negative one raises them.
    const armAngle = mood === 'happy' ? 0.5 + Math.sin(elapsedSeconds * 3.2) * 0.12 : -0.7;
    context.ellipse(side * 59, -42 + (mood === 'happy' ? 6 : -12), 11, 20, -side * armAngle, 0, 7);
    context.fill();
  }
  drawEars(context, style.earKind, mixColors(heroColor, INK, 0.08), mixColors(heroColor, '#ffffff', 0.45));

  const body = context.createRadialGradient(22, -88, 8, 0, -50, 76);
  body.addColorStop(0, mixColors(heroColor, '#ffffff', 0.5));
  body.addColorStop(0.45, heroColor);
  body.addColorStop(1, mixColors(heroColor, INK, 0.3));
  context.fillStyle = body;
  context.beginPath();
  context.moveTo(-58, -42);
  context.bezierCurveTo(-60, -128, 60, -128, 58, -42);
  context.bezierCurveTo(56, 4, -56, 4, -58, -42);
  context.fill();

  context.fillStyle = mixColors(heroColor, '#ffffff', 0.62);
  context.globalAlpha = 0.75;
  context.beginPath();
  context.ellipse(0, -20, 30, 17, 0, 0, 7);
  context.fill();
  context.globalAlpha = 0.55;
  context.fillStyle = '#ff6f91';
  for (const side of [-1, 1]) {
    context.beginPath();
    context.ellipse(side * 38, -50, 9, 6, 0, 0, 7);
    context.fill();
  }
  // Makes the face opaque again after the translucent belly and cheeks.
  context.globalAlpha = 1;
  drawEye(context, -21, mood, elapsedSeconds);
  drawEye(context, 21, mood, elapsedSeconds);
  drawMouth(context, mood);
  context.restore();
}
