import { Mesh, MeshBasicMaterial, PlaneGeometry } from 'three';
import type { RoomLevel } from '../../../data/account/room.ts';
import { FLOOR } from './roomLooks.ts';
import { drawTexture, openPen } from './roomTextures3d.ts';

type Pen = CanvasRenderingContext2D;

/** What stands on the floor, seen from above. */
export interface Footprint {
  x: number;
  z: number;
  yaw: number;
  width: number;
  depth: number;
}

const PIXELS = 256;
const SCALE = PIXELS / FLOOR;
const SHADOW = '46 22 10';

/** Lamps, windows and strips of light shine on the floor: where, how far, in which colour and how much. */
const POOLS: Readonly<Record<RoomLevel, readonly [number, number, number, string, number][]>> = {
  bedroom: [[0.4, 0.6, 3.4, '255 226 170', 0.22]],
  studio: [
    [-3, 0.5, 3.6, '62 230 214', 0.32],
    [0.8, -3, 3.4, '255 154 61', 0.32],
    [0.6, 0.8, 2.6, '255 214 170', 0.16],
  ],
  penthouse: [
    [1.4, -2.4, 3.6, '255 150 80', 0.3],
    [0.6, 0.8, 3, '255 244 220', 0.3],
  ],
};

/** A wide soft one around a small dark one: how much larger than the thing, how soft and how dark. */
const SHADOWS = [
  [0.1, 9, 0.28],
  [-0.06, 3, 0.32],
] as const;

function drawPools(pen: Pen, level: RoomLevel) {
  for (const [x, z, radius, colour, strength] of POOLS[level]) {
    const [px, pz] = [(x + FLOOR / 2) * SCALE, (z + FLOOR / 2) * SCALE];
    const light = pen.createRadialGradient(px, pz, 0, px, pz, radius * SCALE);
    light.addColorStop(0, `rgb(${colour} / ${strength})`);
    light.addColorStop(0.5, `rgb(${colour} / ${strength * 0.4})`);
    light.addColorStop(1, `rgb(${colour} / 0)`);
    pen.fillStyle = light;
    pen.fillRect(0, 0, PIXELS, PIXELS);
  }
}

/** The sun comes in by the bedroom's window, between its bars. */
function drawSunshine(pen: Pen) {
  const corner = (u: number, v: number) =>
    [(0.95 + u * 1.5 - v * 1.5 + FLOOR / 2) * SCALE, (-1.5 + v * 2.5 + FLOOR / 2) * SCALE] as const;
  pen.filter = 'blur(2px)';
  pen.fillStyle = 'rgb(255 232 170 / 0.42)';
  for (const u of [0, 0.53]) {
    for (const v of [0, 0.53]) {
      pen.beginPath();
      pen.moveTo(...corner(u, v));
      pen.lineTo(...corner(u + 0.47, v));
      pen.lineTo(...corner(u + 0.47, v + 0.47));
      pen.lineTo(...corner(u, v + 0.47));
      pen.fill();
    }
  }
  pen.filter = 'none';
}

function drawCorners(pen: Pen) {
  for (const [x, y] of [
    [50, 0],
    [0, 50],
  ] as const) {
    const dark = pen.createLinearGradient(0, 0, x, y);
    dark.addColorStop(0, `rgb(${SHADOW} / 0.34)`);
    dark.addColorStop(0.4, `rgb(${SHADOW} / 0.1)`);
    dark.addColorStop(1, `rgb(${SHADOW} / 0)`);
    pen.fillStyle = dark;
    pen.fillRect(0, 0, PIXELS, PIXELS);
  }
}

function drawShadows(pen: Pen, prints: readonly Footprint[]) {
  for (const [larger, softness, strength] of SHADOWS) {
    pen.filter = `blur(${softness}px)`;
    pen.fillStyle = `rgb(${SHADOW} / ${strength})`;
    for (const { x, z, yaw, width, depth } of prints) {
      const [w, d] = [(width + larger) * SCALE, (depth + larger) * SCALE];
      pen.save();
      pen.translate((x + FLOOR / 2) * SCALE, (z + FLOOR / 2) * SCALE);
      pen.rotate(-yaw);
      pen.beginPath();
      pen.roundRect(-w / 2, -d / 2, w, d, Math.min(w, d) * 0.4);
      pen.fill();
      pen.restore();
    }
  }
  pen.filter = 'none';
}

/**
 * Light and shadow on the floor and the rug, as one picture that is drawn anew when something else stands there: real
 * shadows would cost each frame.
 */
export function createFloorLight() {
  const pen = openPen(PIXELS, PIXELS);
  const map = drawTexture(PIXELS, PIXELS, () => {});
  map.image = pen.canvas;
  const thing = new Mesh(
    new PlaneGeometry(FLOOR, FLOOR).rotateX(-Math.PI / 2).translate(0, 0.02, 0),
    new MeshBasicMaterial({ map, transparent: true, depthWrite: false }),
  );
  thing.renderOrder = 2;
  return {
    thing,
    draw(level: RoomLevel, prints: readonly Footprint[]) {
      pen.clearRect(0, 0, PIXELS, PIXELS);
      drawPools(pen, level);
      if (level === 'bedroom') drawSunshine(pen);
      drawCorners(pen);
      drawShadows(pen, prints);
      map.needsUpdate = true;
    },
  };
}
