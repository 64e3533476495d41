/*
 * Composes each frame of the aquarium from back to front on one canvas. Slow drawing happens ahead
 * of time: `redrawBitmaps` fills the layers, gradients and sprites for the current resolution, and
 * runs once before the drawing object is returned and again whenever the canvas is resized. The
 * creature pictures arrive later, and `buildSprites` then runs by itself. `draw` reads the water,
 * school, effects and light it is given, and works in design pixels under a transform set anew for
 * each frame.
 */
import { loadImage, createSharpCanvas } from '../../kit/kit.ts';
import { causticTile } from './causticTile.ts';
import { type Rgb, formatColor, rgbOf, getWaterColors } from './colors.ts';
import { drawCreature } from './drawCreature.ts';
import {
  CHEST_HEIGHT,
  type BigWaveLightEffects,
  drawChest,
  drawBigWaveBeamAndFlash,
  drawWeeds,
} from './drawDecor.ts';
import { drawBubbles, drawEffects } from './drawEffects.ts';
import type { Effects } from './effects.ts';
import type { NameTags } from './nameTags.ts';
import {
  createVerticalGradient,
  drawTankBack,
  drawTankFront,
  drawUnderwaterScenery,
  traceTankOutline,
} from './scenery.ts';
import type { FishSchool } from './fishSchool.ts';
import { CHEST_BOUNDS, SPECIES } from './species.ts';
import { CHEST, DESIGN_HEIGHT, SAND, SURFACE_Y, DESIGN_WIDTH } from './tank.ts';
import { type Water, surfX } from './water.ts';

type Pen = CanvasRenderingContext2D;

/** The rays of sunlight: x, width, and the phase of their flickering. */
const RAYS = [
  [120, 46, 0],
  [250, 84, 1.4],
  [395, 54, 2.6],
  [520, 92, 3.7],
  [640, 40, 5.1],
] as const;

/** What is drawn in a frame. */
export interface TankState {
  water: Water;
  school: FishSchool;
  effects: Effects;
  light: BigWaveLightEffects;
}

export interface TankPictureOptions {
  scale: () => number;
  accent: string;
  nameTags: NameTags | undefined;
  hasChest: boolean;
  isMotionReduced: boolean;
  /** Called when the canvas has a new resolution. Bitmaps such as the name tags must then be drawn again. */
  onRescale: (scale: number) => void;
}

/**
 * Draws the tank with everything in it. Scenery and creatures are drawn once for each resolution, as bitmaps.
 * In a frame, they are only copied.
 */
export const createTankPicture = (
  canvas: HTMLCanvasElement,
  { scale, accent, nameTags, hasChest, isMotionReduced, onRescale }: TankPictureOptions,
) => {
  // `redrawBitmaps` is a constant initialised further down. The arrow function looks it up only
  // when called, whereas passing it directly would throw here.
  const sharpCanvas = createSharpCanvas(canvas, { scale, onResize: () => redrawBitmaps() });
  const { pen } = sharpCanvas;
  const accentRgb: Rgb = rgbOf(pen, accent);
  const [topColor, middleColor, bottomColor] = getWaterColors(accentRgb);
  // The loaded pictures are kept, so that a new resolution can rebuild the sprites without loading
  // them again.
  const pictures = new Map<string, HTMLImageElement>();
  const sprites = new Map<string, HTMLCanvasElement>();
  const tile = causticTile();
  let layers: readonly HTMLCanvasElement[] = [];
  let waterGradient: CanvasGradient | undefined;
  let rayGradient: CanvasGradient | undefined;
  let causticPattern: CanvasPattern | null = null;

  const createBitmap = (width: number, height: number, draw: (pen: Pen) => void): HTMLCanvasElement => {
    const bitmap = document.createElement('canvas');
    // A canvas with a side of 0 makes `drawImage` throw, hence at least 1 px. A width of 69 at a
    // pixel ratio of 2 gives 138 px.
    bitmap.width = Math.max(1, Math.round(width * sharpCanvas.pixelRatio));
    bitmap.height = Math.max(1, Math.round(height * sharpCanvas.pixelRatio));
    const bitmapPen = bitmap.getContext('2d');
    if (bitmapPen) draw(bitmapPen);
    return bitmap;
  };

  /** Draws the bitmaps of all creatures and of the chest, as far as their pictures have loaded. */
  const buildSprites = (): void => {
    const drawSprite = (
      id: string,
      [left, top, right, bottom]: readonly [number, number, number, number],
      width: number,
      height: number,
    ): void => {
      // Without a picture there is no sprite, and `draw` then skips that creature or the chest.
      const picture = pictures.get(id);
      if (!picture) return;
      const sprite = createBitmap(width, height, (bitmapPen) => {
        bitmapPen.imageSmoothingQuality = 'high';
        const { width: w, height: h } = bitmapPen.canvas;
        // Cuts the body out of its picture and stretches it over the whole bitmap. Species heights
        // follow the box's proportions, so nothing is distorted: the clown's box of 243 × 176 px
        // becomes about 69 × 50 px at a pixel ratio of 1.
        bitmapPen.drawImage(picture, left, top, right - left, bottom - top, 0, 0, w, h);
      });
      sprites.set(id, sprite);
    };
    for (const { id, bb, w, h } of SPECIES) drawSprite(id, bb, 1.15 * w, 1.15 * h);
    drawSprite('chest', CHEST_BOUNDS, 1.1 * CHEST.width, 1.1 * CHEST_HEIGHT);
  };

  const redrawBitmaps = (): void => {
    const createLayer = (draw: (layerPen: Pen) => void) =>
      createBitmap(DESIGN_WIDTH, DESIGN_HEIGHT, (layerPen) => {
        // Layers are drawn in design pixels, so they need this scale. Sprites don't, because they
        // use the bitmap's real size.
        layerPen.scale(sharpCanvas.pixelRatio, sharpCanvas.pixelRatio);
        draw(layerPen);
      });
    layers = [
      createLayer((layerPen) => drawTankBack(layerPen, sharpCanvas.pixelRatio)),
      createLayer((layerPen) => drawUnderwaterScenery(layerPen, bottomColor)),
      createLayer(drawTankFront),
    ];
    if (pen) {
      // The water becomes more opaque with depth, so the back layer shows through more near the
      // surface.
      const colors = [
        [0, formatColor(topColor, 0.84)],
        [0.45, formatColor(middleColor, 0.88)],
        [1, formatColor(bottomColor, 0.93)],
      ] as const;
      waterGradient = createVerticalGradient(pen, 36, 472, ...colors);
      rayGradient = createVerticalGradient(
        pen,
        SURFACE_Y,
        SAND,
        [0, 'rgba(255,255,255,.20)'],
        [1, 'rgba(255,255,255,0)'],
      );
      causticPattern = pen.createPattern(tile, 'repeat');
    }
    buildSprites();
    // The first call comes before `createTankPicture` has returned, so the callback must not rely
    // on the returned object yet.
    onRescale(sharpCanvas.pixelRatio);
  };

  const drawLayer = (target: Pen, i: number): void => {
    const layer = layers[i];
    if (layer) target.drawImage(layer, 0, 0, DESIGN_WIDTH, DESIGN_HEIGHT);
  };

  const traceSurface = (target: Pen, { surfYs }: Water): void => {
    // The path stays open: `draw` extends it downwards to fill the water, and later strokes it
    // alone as the surface line.
    target.beginPath();
    for (const [i, x] of surfX.entries()) target.lineTo(x, surfYs[i] ?? SURFACE_Y);
  };

  const drawLight = (target: Pen, now: number): void => {
    // Light is added to the colors below it. The mode and the alpha must be set back at the end,
    // or the scenery drawn next would be added too.
    target.globalCompositeOperation = 'lighter';
    target.fillStyle = rayGradient ?? 'transparent';
    for (const [x, width, phase] of RAYS) {
      // The product of the sines lies between -1 and 1, so the alpha stays between 0.3 and 1.
      target.globalAlpha = isMotionReduced
        ? 0.5
        : 0.65 + 0.35 * Math.sin(0.45 * now + phase) * Math.sin(0.27 * now + 2 * phase);
      target.beginPath();
      target.moveTo(x, 62);
      target.lineTo(x + width, 62);
      // A ray leans to the left and widens to 2.2 times its width. The one at x 250 with width 84
      // spans 250 to 334 at the top, and 79.6 to 264.4 at the bottom.
      target.lineTo(x + 1.6 * width - 120, 430);
      target.lineTo(x - 0.6 * width - 120, 430);
      target.fill();
    }
    // Skips the caustics if there is no pattern, or if the browser can't transform one.
    if (causticPattern && 'setTransform' in causticPattern) {
      const time = isMotionReduced ? 0 : now;
      target.fillStyle = causticPattern;
      // Two copies of the tile differ in size and drift, so their overlap keeps changing. At time
      // 10 their offsets are (90, 50) and (-30, 47).
      for (const [x, y, size, alpha] of [
        [9 * time, 5 * time, 2.4, 0.16],
        [40 - 7 * time, 17 + 3 * time, 3.3, 0.11],
      ] as const) {
        causticPattern.setTransform(new DOMMatrix([size, 0, 0, size, x, y]));
        target.globalAlpha = alpha;
        target.fillRect(20, 66, 680, 406);
      }
    }
    target.globalAlpha = 1;
    target.globalCompositeOperation = 'source-over';
  };

  redrawBitmaps();
  // Sprites are built once all loads have settled on a result. A picture that came back empty is
  // left out, and the others still appear. Layers and gradients don't depend on pictures, so they
  // aren't redrawn.
  void Promise.all(
    [...SPECIES.map(({ id }) => id), 'chest'].map(async (id) => {
      const picture = await loadImage(`art/sea/${id}.webp`);
      if (picture) pictures.set(id, picture);
    }),
  ).then(buildSprites);

  return {
    scale: () => sharpCanvas.pixelRatio,
    draw({ water, school, effects, light }: TankState, dt: number) {
      if (!pen) return;
      const now = school.now();
      const creatures = school.creatures();
      // Clearing needs the identity transform, because the canvas's width and height are in real
      // pixels.
      pen.setTransform(1, 0, 0, 1, 0, 0);
      pen.clearRect(0, 0, canvas.width, canvas.height);
      pen.setTransform(sharpCanvas.pixelRatio, 0, 0, sharpCanvas.pixelRatio, 0, 0);
      drawLayer(pen, 0);
      pen.save();
      // Everything up to `restore` is clipped to the tank's outline. The front layer comes after
      // that, so it isn't cut off.
      traceTankOutline(pen);
      pen.clip();
      traceSurface(pen, water);
      pen.lineTo(706, 474);
      pen.lineTo(14, 474);
      pen.fillStyle = waterGradient ?? 'transparent';
      pen.fill();
      drawLight(pen, now);
      drawLayer(pen, 1);
      drawWeeds(pen, isMotionReduced ? 0.3 * now : now);
      const chest = hasChest && sprites.get('chest');
      if (chest) drawChest(pen, chest, effects.chest);
      for (const creature of creatures) {
        const sprite = sprites.get(creature.species.id);
        if (sprite) drawCreature(pen, creature, sprite, now);
      }
      // Tags are moved before they are drawn, so they match the creatures of this frame.
      nameTags?.updatePositions(creatures, now, dt);
      nameTags?.draw(pen, creatures);
      drawBubbles(pen, water.bubbles());
      drawEffects(pen, effects.items(), now);
      // The surface must be traced again, because the drawing in between has replaced the current
      // path. It is stroked twice, as a thin bright line and a wide faint one.
      traceSurface(pen, water);
      pen.lineJoin = 'round';
      for (const [width, alpha] of [
        [3, 0.85],
        [9, 0.22],
      ] as const) {
        pen.lineWidth = width;
        pen.strokeStyle = `rgba(255,255,255,${alpha})`;
        pen.stroke();
      }
      drawBigWaveBeamAndFlash(pen, light, water.swell(), accentRgb);
      pen.restore();
      drawLayer(pen, 2);
    },
  };
};
