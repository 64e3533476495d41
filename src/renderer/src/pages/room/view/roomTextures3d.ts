import { CanvasTexture, RepeatWrapping, SRGBColorSpace, type Texture } from 'three';
import type { RoomLevel } from '../../../data/account/room.ts';
import { ROOM_PALETTES } from './roomLooks.ts';

type Pen = CanvasRenderingContext2D;

export function openPen(width: number, height: number): Pen {
  const pen = Object.assign(document.createElement('canvas'), { width, height }).getContext('2d');
  if (!pen) throw new Error('This computer draws no pictures');
  return pen;
}

export function drawTexture(width: number, height: number, draw: (pen: Pen) => void): Texture {
  const pen = openPen(width, height);
  draw(pen);
  const texture = new CanvasTexture(pen.canvas);
  texture.colorSpace = SRGBColorSpace;
  return texture;
}

/** A quarter of the floor: planks, or a penthouse's tiles. */
export function floorTexture(level: RoomLevel): Texture {
  const { floor, floorLine } = ROOM_PALETTES[level];
  const texture = drawTexture(256, 256, (pen) => {
    pen.fillStyle = floor;
    pen.fillRect(0, 0, 256, 256);
    pen.fillStyle = floorLine;
    if (level === 'penthouse') {
      for (let at = 0; at < 256; at += 64) {
        pen.fillRect(at, 0, 2, 256);
        pen.fillRect(0, at, 256, 2);
      }
      return;
    }
    for (let row = 0; row < 8; row++) {
      pen.fillRect(0, row * 32, 256, 2);
      for (let x = (97 * row) % 128; x < 256; x += 128) pen.fillRect(x, row * 32, 2, 32);
    }
  });
  texture.wrapS = texture.wrapT = RepeatWrapping;
  texture.repeat.set(2, 2);
  texture.anisotropy = 4;
  return texture;
}

/** Around the sign, for its light. */
const SIGN_MARGIN = 96;
/** With that margin, in the room's measure. */
export const SIGN_SIZE = [256, 96].map((side) => ((side + 2 * SIGN_MARGIN) * 0.85) / 256) as [number, number];

export const onAirTexture = (isLive: boolean) =>
  drawTexture(256 + 2 * SIGN_MARGIN, 96 + 2 * SIGN_MARGIN, (pen) => {
    const plate = (colour: string, inset: number, round: number) => {
      pen.fillStyle = colour;
      pen.beginPath();
      pen.roundRect(inset, inset, 256 - 2 * inset, 96 - 2 * inset, round);
      pen.fill();
    };
    pen.translate(SIGN_MARGIN, SIGN_MARGIN);
    if (isLive) Object.assign(pen, { shadowColor: '#ff2d3a', shadowBlur: SIGN_MARGIN });
    plate('#2a2a2e', 0, 16);
    pen.shadowBlur = 0;
    plate(isLive ? '#ff2d3a' : '#5a2a2e', 10, 10);
    pen.fillStyle = isLive ? '#ffffff' : '#c99a9e';
    pen.font = 'bold 54px Fredoka, "Segoe UI", sans-serif';
    pen.textAlign = 'center';
    pen.textBaseline = 'middle';
    pen.fillText('ON AIR', 128, 52);
  });

/** From the middle outwards; white, for a material to colour. */
export const glowTexture = () =>
  drawTexture(64, 64, (pen) => {
    const light = pen.createRadialGradient(32, 32, 0, 32, 32, 32);
    for (const [at, strength] of [
      [0, 1],
      [0.25, 0.55],
      [0.55, 0.17],
      [1, 0],
    ] as const) {
      light.addColorStop(at, `rgb(255 255 255 / ${strength})`);
    }
    pen.fillStyle = light;
    pen.fillRect(0, 0, 64, 64);
  });

/** Twice as fine as its measures. */
export const skyTexture = (sky: 'day' | 'night') =>
  drawTexture(512, 320, (pen) => {
    pen.scale(2, 2);
    if (sky === 'day') drawDay(pen);
    else drawNight(pen);
  });

function fillSky(pen: Pen, ...stops: (readonly [number, string])[]) {
  const gradient = pen.createLinearGradient(0, 0, 0, 160);
  for (const [at, colour] of stops) gradient.addColorStop(at, colour);
  pen.fillStyle = gradient;
  pen.fillRect(0, 0, 256, 160);
}

const CLOUDS = [
  [60, 50, 18],
  [82, 46, 22],
  [104, 52, 16],
  [180, 80, 14],
  [198, 76, 18],
] as const;

function drawDay(pen: Pen) {
  fillSky(pen, [0, '#7ec8f2'], [1, '#d9f0fb']);
  pen.fillStyle = '#ffffff';
  for (const [x, y, radius] of CLOUDS) {
    pen.beginPath();
    pen.arc(x, y, radius, 0, Math.PI * 2);
    pen.fill();
  }
  pen.fillStyle = '#7bbf6a';
  pen.fillRect(0, 128, 256, 32);
}

function drawNight(pen: Pen) {
  fillSky(pen, [0, '#1a1e3f'], [0.65, '#e0884a'], [1, '#f2b468']);
  // Far away, where the evening is still light.
  drawCity(pen, 31, { wall: '#6d4a5c', lift: 14 });
  drawCity(pen, 7, { wall: '#20243b', windows: '#ffd27a' });
}

/** The same number gives the same city, every evening. */
function drawCity(pen: Pen, seed: number, look: { wall: string; windows?: string; lift?: number }) {
  const { wall, windows, lift = 0 } = look;
  let last = seed;
  const chance = () => (last = (9301 * last + 49297) % 233280) / 233280;
  for (let x = 0; x < 256; x += 2) {
    const width = 14 + 22 * chance();
    const height = 40 + 90 * chance() + lift;
    pen.fillStyle = wall;
    pen.fillRect(x, 160 - height, width, height);
    if (windows) {
      pen.fillStyle = windows;
      for (let row = 166 - height; row < 156; row += 8) {
        for (let column = x + 3; column < x + width - 3; column += 6) {
          if (chance() > 0.55) pen.fillRect(column, row, 2, 3);
        }
      }
    }
    x += width;
  }
}
