import { CanvasTexture, RepeatWrapping, SRGBColorSpace, type Texture } from 'three';
import type { RoomLevel } from '../../../data/account/virtualRoom.ts';
import { ROOM_PALETTES } from './roomDesign.ts';

type Context = CanvasRenderingContext2D;

export function createCanvasContext(width: number, height: number): Context {
  const context = Object.assign(document.createElement('canvas'), { width, height }).getContext('2d');
  if (!context) throw new Error('This computer draws no pictures');
  return context;
}

/** Creates a texture from what `draw` draws on a canvas. */
export function createTexture(width: number, height: number, draw: (context: Context) => void): Texture {
  const context = createCanvasContext(width, height);
  draw(context);
  const texture = new CanvasTexture(context.canvas);
  texture.colorSpace = SRGBColorSpace;
  return texture;
}

/** Creates a quarter of the floor, which is repeated: planks, or tiles in the penthouse. */
export function floorTexture(level: RoomLevel): Texture {
  const { floor, floorLine } = ROOM_PALETTES[level];
  const texture = createTexture(256, 256, (context) => {
    context.fillStyle = floor;
    context.fillRect(0, 0, 256, 256);
    context.fillStyle = floorLine;
    if (level === 'penthouse') {
      for (let position = 0; position < 256; position += 64) {
        context.fillRect(position, 0, 2, 256);
        context.fillRect(0, position, 256, 2);
      }
      return;
    }
    for (let row = 0; row < 8; row++) {
      context.fillRect(0, row * 32, 256, 2);
      for (let x = (97 * row) % 128; x < 256; x += 128) context.fillRect(x, row * 32, 2, 32);
    }
  });
  texture.wrapS = texture.wrapT = RepeatWrapping;
  texture.repeat.set(2, 2);
  texture.anisotropy = 4;
  return texture;
}

/** The space around the sign for its glow, in px. */
const SIGN_MARGIN = 96;
/** The width and height of the sign with that margin, in units of the 3D scene. */
export const SIGN_SIZE = [256, 96].map((side) => ((side + 2 * SIGN_MARGIN) * 0.85) / 256) as [number, number];

/** Draws the "ON AIR" sign, which is lit while the room's owner is live. */
export const onAirTexture = (isLive: boolean) =>
  createTexture(256 + 2 * SIGN_MARGIN, 96 + 2 * SIGN_MARGIN, (context) => {
    const drawPlate = (colour: string, inset: number, radius: number) => {
      context.fillStyle = colour;
      context.beginPath();
      context.roundRect(inset, inset, 256 - 2 * inset, 96 - 2 * inset, radius);
      context.fill();
    };
    context.translate(SIGN_MARGIN, SIGN_MARGIN);
    if (isLive) Object.assign(context, { shadowColor: '#ff2d3a', shadowBlur: SIGN_MARGIN });
    drawPlate('#2a2a2e', 0, 16);
    context.shadowBlur = 0;
    drawPlate(isLive ? '#ff2d3a' : '#5a2a2e', 10, 10);
    context.fillStyle = isLive ? '#ffffff' : '#c99a9e';
    context.font = 'bold 54px Fredoka, "Segoe UI", sans-serif';
    context.textAlign = 'center';
    context.textBaseline = 'middle';
    context.fillText('ON AIR', 128, 52);
  });

/** A round glow that fades towards its edge. It is white, so that each material can give it a colour. */
export const glowTexture = () =>
  createTexture(64, 64, (context) => {
    const gradient = context.createRadialGradient(32, 32, 0, 32, 32, 32);
    for (const [offset, opacity] of [
      [0, 1],
      [0.25, 0.55],
      [0.55, 0.17],
      [1, 0],
    ] as const) {
      gradient.addColorStop(offset, `rgb(255 255 255 / ${opacity})`);
    }
    context.fillStyle = gradient;
    context.fillRect(0, 0, 64, 64);
  });

/** The view from the window. It is drawn with coordinates up to 256 × 160, at twice that resolution. */
export const skyTexture = (sky: 'day' | 'night') =>
  createTexture(512, 320, (context) => {
    context.scale(2, 2);
    if (sky === 'day') drawDay(context);
    else drawNight(context);
  });

function fillSky(context: Context, ...stops: (readonly [number, string])[]) {
  const gradient = context.createLinearGradient(0, 0, 0, 160);
  for (const [offset, colour] of stops) gradient.addColorStop(offset, colour);
  context.fillStyle = gradient;
  context.fillRect(0, 0, 256, 160);
}

const CLOUDS = [
  [60, 50, 18],
  [82, 46, 22],
  [104, 52, 16],
  [180, 80, 14],
  [198, 76, 18],
] as const;

function drawDay(context: Context) {
  fillSky(context, [0, '#7ec8f2'], [1, '#d9f0fb']);
  context.fillStyle = '#ffffff';
  for (const [x, y, radius] of CLOUDS) {
    context.beginPath();
    context.arc(x, y, radius, 0, Math.PI * 2);
    context.fill();
  }
  context.fillStyle = '#7bbf6a';
  context.fillRect(0, 128, 256, 32);
}

function drawNight(context: Context) {
  fillSky(context, [0, '#1a1e3f'], [0.65, '#e0884a'], [1, '#f2b468']);
  // The distant houses, in front of the evening sky.
  drawCity(context, 31, { wall: '#6d4a5c', extraHeight: 14 });
  drawCity(context, 7, { wall: '#20243b', windows: '#ffd27a' });
}

/** Draws a row of houses. The same `seed` always gives the same houses. */
function drawCity(
  context: Context,
  seed: number,
  style: { wall: string; windows?: string; extraHeight?: number },
) {
  const { wall, windows, extraHeight = 0 } = style;
  let randomState = seed;
  const getRandom = () => (randomState = (9301 * randomState + 49297) % 233280) / 233280;
  for (let x = 0; x < 256; x += 2) {
    const width = 14 + 22 * getRandom();
    const height = 40 + 90 * getRandom() + extraHeight;
    context.fillStyle = wall;
    context.fillRect(x, 160 - height, width, height);
    if (windows) {
      context.fillStyle = windows;
      for (let row = 166 - height; row < 156; row += 8) {
        for (let column = x + 3; column < x + width - 3; column += 6) {
          if (getRandom() > 0.55) context.fillRect(column, row, 2, 3);
        }
      }
    }
    x += width;
  }
}
