import { loadImage, createSharpCanvas } from '../../kit/kit.ts';
import { causticTile } from './caustics.ts';
import { type Rgb, cssOf, rgbOf, waterColors } from './colors.ts';
import { drawCreature } from './drawCreature.ts';
import { CHEST_HEIGHT, type Light, drawChest, drawWave, drawWeeds } from './drawDecor.ts';
import { drawBubbles, drawEffects } from './drawEffects.ts';
import type { Effects } from './effects.ts';
import type { NameTags } from './nameTags.ts';
import { downward, drawBack, drawFront, drawMiddle, tankOutline } from './scenery.ts';
import type { School } from './school.ts';
import { CHEST_BB, SPECIES } from './species.ts';
import { CHEST, HEIGHT, SAND, SURFACE, WIDTH } from './tank.ts';
import { type Water, surfX } from './water.ts';

type Pen = CanvasRenderingContext2D;

const RAYS = [
  [120, 46, 0],
  [250, 84, 1.4],
  [395, 54, 2.6],
  [520, 92, 3.7],
  [640, 40, 5.1],
] as const;

export interface Shown {
  water: Water;
  school: School;
  effects: Effects;
  light: Light;
}

export interface PictureOptions {
  k: () => number;
  accent: string;
  tags: NameTags | undefined;
  hasChest: boolean;
  isCalm: boolean;
  /** Names are drawn anew at another scale */
  rebuilt: (scale: number) => void;
}

/** Scenery and animals are drawn once for each scale; a frame copies them. */
export const tankPicture = (
  canvas: HTMLCanvasElement,
  { k, accent, tags, hasChest, isCalm, rebuilt }: PictureOptions,
) => {
  const box = createSharpCanvas(canvas, { scale: k, onResize: () => build() });
  const { pen } = box;
  const accentRgb: Rgb = rgbOf(pen, accent);
  const [high, middle, deep] = waterColors(accentRgb);
  const pictures = new Map<string, HTMLImageElement>();
  const sprites = new Map<string, HTMLCanvasElement>();
  const tile = causticTile();
  let layers: readonly HTMLCanvasElement[] = [];
  let waterShade: CanvasGradient | undefined;
  let rayShade: CanvasGradient | undefined;
  let net: CanvasPattern | null = null;

  const bitmap = (width: number, height: number, draw: (pen: Pen) => void): HTMLCanvasElement => {
    const drawn = document.createElement('canvas');
    drawn.width = Math.max(1, Math.round(width * box.pixelRatio));
    drawn.height = Math.max(1, Math.round(height * box.pixelRatio));
    const own = drawn.getContext('2d');
    if (own) draw(own);
    return drawn;
  };

  const buildSprites = (): void => {
    const cut = (
      id: string,
      [left, top, right, bottom]: readonly [number, number, number, number],
      width: number,
      height: number,
    ): void => {
      const picture = pictures.get(id);
      if (!picture) return;
      const drawn = bitmap(width, height, (own) => {
        own.imageSmoothingQuality = 'high';
        const { width: w, height: h } = own.canvas;
        own.drawImage(picture, left, top, right - left, bottom - top, 0, 0, w, h);
      });
      sprites.set(id, drawn);
    };
    for (const { id, bb, w, h } of SPECIES) cut(id, bb, 1.15 * w, 1.15 * h);
    cut('chest', CHEST_BB, 1.1 * CHEST.width, 1.1 * CHEST_HEIGHT);
  };

  const build = (): void => {
    const layer = (draw: (own: Pen) => void) =>
      bitmap(WIDTH, HEIGHT, (own) => {
        own.scale(box.pixelRatio, box.pixelRatio);
        draw(own);
      });
    layers = [
      layer((own) => drawBack(own, box.pixelRatio)),
      layer((own) => drawMiddle(own, deep)),
      layer(drawFront),
    ];
    if (pen) {
      const colors = [
        [0, cssOf(high, 0.84)],
        [0.45, cssOf(middle, 0.88)],
        [1, cssOf(deep, 0.93)],
      ] as const;
      waterShade = downward(pen, 36, 472, ...colors);
      rayShade = downward(pen, SURFACE, SAND, [0, 'rgba(255,255,255,.20)'], [1, 'rgba(255,255,255,0)']);
      net = pen.createPattern(tile, 'repeat');
    }
    buildSprites();
    rebuilt(box.pixelRatio);
  };

  const drawLayer = (to: Pen, i: number): void => {
    const layer = layers[i];
    if (layer) to.drawImage(layer, 0, 0, WIDTH, HEIGHT);
  };

  const traceSurface = (to: Pen, { surfYs }: Water): void => {
    to.beginPath();
    for (const [i, x] of surfX.entries()) to.lineTo(x, surfYs[i] ?? SURFACE);
  };

  const drawLight = (to: Pen, now: number): void => {
    to.globalCompositeOperation = 'lighter';
    to.fillStyle = rayShade ?? 'transparent';
    for (const [x, w, a] of RAYS) {
      to.globalAlpha = isCalm ? 0.5 : 0.65 + 0.35 * Math.sin(0.45 * now + a) * Math.sin(0.27 * now + 2 * a);
      to.beginPath();
      to.moveTo(x, 62);
      to.lineTo(x + w, 62);
      to.lineTo(x + 1.6 * w - 120, 430);
      to.lineTo(x - 0.6 * w - 120, 430);
      to.fill();
    }
    if (net && 'setTransform' in net) {
      const c = isCalm ? 0 : now;
      to.fillStyle = net;
      for (const [x, y, size, alpha] of [
        [9 * c, 5 * c, 2.4, 0.16],
        [40 - 7 * c, 17 + 3 * c, 3.3, 0.11],
      ] as const) {
        net.setTransform(new DOMMatrix([size, 0, 0, size, x, y]));
        to.globalAlpha = alpha;
        to.fillRect(20, 66, 680, 406);
      }
    }
    to.globalAlpha = 1;
    to.globalCompositeOperation = 'source-over';
  };

  build();
  void Promise.all(
    [...SPECIES.map(({ id }) => id), 'chest'].map(async (id) => {
      const picture = await loadImage(`art/sea/${id}.webp`);
      if (picture) pictures.set(id, picture);
    }),
  ).then(buildSprites);

  return {
    scale: () => box.pixelRatio,
    draw({ water, school, effects, light }: Shown, dt: number) {
      if (!pen) return;
      const now = school.now();
      const creatures = school.all();
      pen.setTransform(1, 0, 0, 1, 0, 0);
      pen.clearRect(0, 0, canvas.width, canvas.height);
      pen.setTransform(box.pixelRatio, 0, 0, box.pixelRatio, 0, 0);
      drawLayer(pen, 0);
      pen.save();
      tankOutline(pen);
      pen.clip();
      traceSurface(pen, water);
      pen.lineTo(706, 474);
      pen.lineTo(14, 474);
      pen.fillStyle = waterShade ?? 'transparent';
      pen.fill();
      drawLight(pen, now);
      drawLayer(pen, 1);
      drawWeeds(pen, isCalm ? 0.3 * now : now);
      const chest = hasChest && sprites.get('chest');
      if (chest) drawChest(pen, chest, effects.chest);
      for (const creature of creatures) {
        const sprite = sprites.get(creature.species.id);
        if (sprite) drawCreature(pen, creature, sprite, now);
      }
      tags?.place(creatures, now, dt);
      tags?.draw(pen, creatures);
      drawBubbles(pen, water.bubbles());
      drawEffects(pen, effects.all(), now);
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
      drawWave(pen, light, water.swell(), accentRgb);
      pen.restore();
      drawLayer(pen, 2);
    },
  };
};
