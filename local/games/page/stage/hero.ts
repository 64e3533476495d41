import { mixColors, type GameStyle } from './gameStyle.ts';

export type Mood = 'happy' | 'wow' | 'ouch' | 'dizzy';

export interface HeroPose {
  /** Above 0, the hero is stretched, below 0 squashed. */
  stretch: number;
  rotation: number;
  mood: Mood;
  time: number;
}

const INK = '#2a1838';

function drawEars(
  canvas: CanvasRenderingContext2D,
  kind: GameStyle['ears'],
  colour: string,
  innerColor: string,
) {
  for (const side of [-1, 1]) {
    canvas.save();
    canvas.scale(side, 1);
    canvas.fillStyle = colour;
    canvas.strokeStyle = colour;
    canvas.beginPath();
    if (kind === 'cat') {
      canvas.lineJoin = 'round';
      canvas.lineWidth = 12;
      canvas.moveTo(20, -92);
      canvas.lineTo(46, -116);
      canvas.lineTo(52, -74);
      canvas.closePath();
      canvas.stroke();
    } else if (kind === 'bunny') canvas.ellipse(26, -128, 13, 38, 0.16, 0, 7);
    else if (kind === 'bear') canvas.arc(43, -98, 18, 0, 7);
    else if (kind === 'horns') canvas.ellipse(44, -104, 9, 22, 0.5, 0, 7);
    else {
      canvas.lineWidth = 6;
      canvas.moveTo(18, -98);
      canvas.quadraticCurveTo(24, -124, 38, -132);
      canvas.stroke();
      canvas.beginPath();
      canvas.arc(38, -134, 10, 0, 7);
    }
    canvas.fill();
    canvas.fillStyle = innerColor;
    canvas.beginPath();
    if (kind === 'bunny') canvas.ellipse(27, -126, 6, 26, 0.16, 0, 7);
    if (kind === 'bear') canvas.arc(44, -98, 9, 0, 7);
    canvas.fill();
    canvas.restore();
  }
}

function drawEye(canvas: CanvasRenderingContext2D, x: number, mood: Mood, time: number) {
  canvas.strokeStyle = INK;
  canvas.fillStyle = INK;
  canvas.lineWidth = 5;
  canvas.lineCap = 'round';
  const isBlinking = time % 3.7 < 0.12;
  canvas.beginPath();
  if (mood === 'ouch') {
    const direction = Math.sign(x) * 9;
    canvas.moveTo(x + direction, -75);
    canvas.lineTo(x - direction, -67);
    canvas.lineTo(x + direction, -59);
    canvas.stroke();
  } else if (mood === 'dizzy') {
    for (let step = 0; step < 22; step++) {
      const angle = step * 0.6 + time * 7;
      canvas.lineTo(x + Math.cos(angle) * step * 0.5, -67 + Math.sin(angle) * step * 0.5);
    }
    canvas.lineWidth = 3.5;
    canvas.stroke();
  } else if (isBlinking) {
    canvas.moveTo(x - 8, -66);
    canvas.lineTo(x + 8, -66);
    canvas.stroke();
  } else {
    const size = mood === 'wow' ? 12.5 : 10.5;
    canvas.ellipse(x, -67, size * 0.86, size, 0, 0, 7);
    canvas.fill();
    canvas.fillStyle = '#ffffff';
    canvas.beginPath();
    canvas.arc(x + 3.4, -71.5, 3.6, 0, 7);
    canvas.fill();
  }
}

function drawMouth(canvas: CanvasRenderingContext2D, mood: Mood) {
  canvas.strokeStyle = INK;
  canvas.fillStyle = '#8e2747';
  canvas.lineWidth = 4.5;
  canvas.beginPath();
  if (mood === 'happy') canvas.arc(0, -54, 10, 0.35, Math.PI - 0.35);
  else if (mood === 'wow') canvas.ellipse(0, -44, 10, 12, 0, 0, 7);
  else {
    canvas.moveTo(-12, -43);
    canvas.quadraticCurveTo(-6, -50, 0, -43);
    canvas.quadraticCurveTo(6, -36, 12, -43);
  }
  if (mood === 'wow') canvas.fill();
  canvas.stroke();
}

/** Draws the hero, a soft toy of about 130 pixels height. Its feet are at (0, 0). */
export function drawHero(
  canvas: CanvasRenderingContext2D,
  style: GameStyle,
  { stretch, rotation, mood, time }: HeroPose,
) {
  const { hero } = style;
  const breath = Math.sin(time * 3.2) * 0.015;
  canvas.save();
  canvas.translate(0, -55);
  canvas.rotate(rotation);
  canvas.translate(0, 55);
  canvas.scale(1 - stretch * 0.55 - breath, 1 + stretch + breath);

  const darkColor = mixColors(hero, INK, 0.28);
  canvas.fillStyle = darkColor;
  for (const side of [-1, 1]) {
    canvas.beginPath();
    canvas.ellipse(side * 24, -7, 19, 10, 0, 0, 7);
    canvas.fill();
    // The arms go up in all moods except "happy".
    canvas.beginPath();
    const lift = mood === 'happy' ? 0.5 + Math.sin(time * 3.2) * 0.12 : -0.7;
    canvas.ellipse(side * 59, -42 + (mood === 'happy' ? 6 : -12), 11, 20, -side * lift, 0, 7);
    canvas.fill();
  }
  drawEars(canvas, style.ears, mixColors(hero, INK, 0.08), mixColors(hero, '#ffffff', 0.45));

  const body = canvas.createRadialGradient(22, -88, 8, 0, -50, 76);
  body.addColorStop(0, mixColors(hero, '#ffffff', 0.5));
  body.addColorStop(0.45, hero);
  body.addColorStop(1, mixColors(hero, INK, 0.3));
  canvas.fillStyle = body;
  canvas.beginPath();
  canvas.moveTo(-58, -42);
  canvas.bezierCurveTo(-60, -128, 60, -128, 58, -42);
  canvas.bezierCurveTo(56, 4, -56, 4, -58, -42);
  canvas.fill();

  canvas.fillStyle = mixColors(hero, '#ffffff', 0.62);
  canvas.globalAlpha = 0.75;
  canvas.beginPath();
  canvas.ellipse(0, -20, 30, 17, 0, 0, 7);
  canvas.fill();
  canvas.globalAlpha = 0.55;
  canvas.fillStyle = '#ff6f91';
  for (const side of [-1, 1]) {
    canvas.beginPath();
    canvas.ellipse(side * 38, -50, 9, 6, 0, 0, 7);
    canvas.fill();
  }
  canvas.globalAlpha = 1;
  drawEye(canvas, -21, mood, time);
  drawEye(canvas, 21, mood, time);
  drawMouth(canvas, mood);
  canvas.restore();
}
