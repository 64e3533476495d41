import { Mesh, MeshBasicMaterial, PlaneGeometry } from 'three';
import type { RoomLevel } from '../../../data/account/virtualRoom.ts';
import { FLOOR_SIZE } from './roomDesign.ts';
import { createTexture, createCanvasContext } from './roomTextures3d.ts';

type Context = CanvasRenderingContext2D;

/** The area of the floor that an item covers, for its shadow. */
export interface RoomItemFootprint {
  x: number;
  z: number;
  yaw: number;
  width: number;
  depth: number;
}

const TEXTURE_SIZE = 256;
const PIXELS_PER_UNIT = TEXTURE_SIZE / FLOOR_SIZE;
const SHADOW_COLOUR = '46 22 10';

type LightSpot = readonly [x: number, z: number, radius: number, rgb: string, opacity: number];
/** The light of lamps, windows and LED strips on the floor. */
const LIGHT_SPOTS: Readonly<Record<RoomLevel, readonly LightSpot[]>> = {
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

/**
 * The two shadows of each item: a wide, soft one and a small, dark one. Each entry says how much wider than
 * the item the shadow is, its blur in px and its opacity.
 */
const SHADOWS = [
  [0.1, 9, 0.28],
  [-0.06, 3, 0.32],
] as const;

function drawLightSpots(context: Context, level: RoomLevel) {
  for (const [x, z, radius, colour, opacity] of LIGHT_SPOTS[level]) {
    const [centreX, centreZ] = [
      (x + FLOOR_SIZE / 2) * PIXELS_PER_UNIT,
      (z + FLOOR_SIZE / 2) * PIXELS_PER_UNIT,
    ];
    const gradient = context.createRadialGradient(
      centreX,
      centreZ,
      0,
      centreX,
      centreZ,
      radius * PIXELS_PER_UNIT,
    );
    gradient.addColorStop(0, `rgb(${colour} / ${opacity})`);
    gradient.addColorStop(0.5, `rgb(${colour} / ${opacity * 0.4})`);
    gradient.addColorStop(1, `rgb(${colour} / 0)`);
    context.fillStyle = gradient;
    context.fillRect(0, 0, TEXTURE_SIZE, TEXTURE_SIZE);
  }
}

/** Draws the sunlight that falls through the bedroom's window: four patches, one for each of its panes. */
function drawSunshine(context: Context) {
  // Returns the point of the texture that is lit through a point of the window. `u` and `v` go from 0 to 1.
  const project = (u: number, v: number) =>
    [
      (0.95 + u * 1.5 - v * 1.5 + FLOOR_SIZE / 2) * PIXELS_PER_UNIT,
      (-1.5 + v * 2.5 + FLOOR_SIZE / 2) * PIXELS_PER_UNIT,
    ] as const;
  context.filter = 'blur(2px)';
  context.fillStyle = 'rgb(255 232 170 / 0.42)';
  for (const u of [0, 0.53]) {
    for (const v of [0, 0.53]) {
      context.beginPath();
      context.moveTo(...project(u, v));
      context.lineTo(...project(u + 0.47, v));
      context.lineTo(...project(u + 0.47, v + 0.47));
      context.lineTo(...project(u, v + 0.47));
      context.fill();
    }
  }
  context.filter = 'none';
}

/** Darkens the floor along the two walls. */
function drawWallShadows(context: Context) {
  for (const [x, y] of [
    [50, 0],
    [0, 50],
  ] as const) {
    const gradient = context.createLinearGradient(0, 0, x, y);
    gradient.addColorStop(0, `rgb(${SHADOW_COLOUR} / 0.34)`);
    gradient.addColorStop(0.4, `rgb(${SHADOW_COLOUR} / 0.1)`);
    gradient.addColorStop(1, `rgb(${SHADOW_COLOUR} / 0)`);
    context.fillStyle = gradient;
    context.fillRect(0, 0, TEXTURE_SIZE, TEXTURE_SIZE);
  }
}

function drawShadows(context: Context, footprints: readonly RoomItemFootprint[]) {
  for (const [extraSize, blur, opacity] of SHADOWS) {
    context.filter = `blur(${blur}px)`;
    context.fillStyle = `rgb(${SHADOW_COLOUR} / ${opacity})`;
    for (const { x, z, yaw, width, depth } of footprints) {
      const [shadowWidth, shadowDepth] = [
        (width + extraSize) * PIXELS_PER_UNIT,
        (depth + extraSize) * PIXELS_PER_UNIT,
      ];
      context.save();
      context.translate((x + FLOOR_SIZE / 2) * PIXELS_PER_UNIT, (z + FLOOR_SIZE / 2) * PIXELS_PER_UNIT);
      context.rotate(-yaw);
      context.beginPath();
      context.roundRect(
        -shadowWidth / 2,
        -shadowDepth / 2,
        shadowWidth,
        shadowDepth,
        Math.min(shadowWidth, shadowDepth) * 0.4,
      );
      context.fill();
      context.restore();
    }
  }
  context.filter = 'none';
}

/**
 * Creates the light and the shadows on the floor and the rug. They are one flat texture, which is drawn again
 * only when the room changes. Real shadows would take time in each frame.
 */
export function createFloorLighting() {
  const context = createCanvasContext(TEXTURE_SIZE, TEXTURE_SIZE);
  const texture = createTexture(TEXTURE_SIZE, TEXTURE_SIZE, () => {});
  texture.image = context.canvas;
  const mesh = new Mesh(
    new PlaneGeometry(FLOOR_SIZE, FLOOR_SIZE).rotateX(-Math.PI / 2).translate(0, 0.02, 0),
    new MeshBasicMaterial({ map: texture, transparent: true, depthWrite: false }),
  );
  mesh.renderOrder = 2;
  return {
    mesh,
    draw(level: RoomLevel, footprints: readonly RoomItemFootprint[]) {
      context.clearRect(0, 0, TEXTURE_SIZE, TEXTURE_SIZE);
      drawLightSpots(context, level);
      if (level === 'bedroom') drawSunshine(context);
      drawWallShadows(context);
      drawShadows(context, footprints);
      texture.needsUpdate = true;
    },
  };
}
