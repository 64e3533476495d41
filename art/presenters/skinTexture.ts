import { bellCurve, clamp, mix, smoothstep } from './body.ts';
import { getEyelidEdgeHeights, getEyelidRimDepth } from './features.ts';
import type { Quad, PointValues, Points } from './human.ts';
import { splitQuad } from './mesh.ts';
import { getLipColourStrength } from './muscles.ts';
import { noise, type Rgb, samplePicture } from './paint.ts';
import type { PresenterAppearance } from './people.ts';

const TEXTURE_SIZE = 1024;
/** The share of the texture's height that belongs to the chest. */
const CHEST_SHARE = 0.12;

/**
 * Returns a function that maps a place on the base model's photo (0 to 1) to a place on the texture (0 to 1).
 * Important places, for which `getDensity` returns more, get more pixels.
 */
function createStretch(getDensity: (share: number) => number) {
  const PARTS = 2048;
  const sums = [0];
  for (let i = 0; i < PARTS; i++) sums.push(sums[i] + getDensity((i + 0.5) / PARTS));
  return (share: number) => {
    const position = clamp(share) * PARTS;
    const part = Math.min(PARTS - 1, Math.floor(position));
    return mix(sums[part], sums[part + 1], position - part) / sums[PARTS];
  };
}
const stretchAcross = createStretch((at) => 0.35 + 1.6 * bellCurve(at - 0.5, 0.2));
const stretchAlong = createStretch((at) => 0.25 + 1.2 * smoothstep(0.2, 0.42, at));

type TexturePoint = readonly [number, number];
/**
 * The base model's photo is 512 pixels wide. The head lies on its side there, at x 328 to 509 and y 93 to
 * 436. Everything else is chest.
 */
const isChest = ([u, v]: TexturePoint) => u * 512 <= 327.9 || (1 - v) * 512 <= 90;
/** Converts texture coordinates of the base model into those of the presenter's texture. */
export function convertToSkinTexturePoint(
  baseModelTexturePoint: TexturePoint,
  isOnChest: boolean,
): TexturePoint {
  const [x, y] = [baseModelTexturePoint[0] * 512, (1 - baseModelTexturePoint[1]) * 512];
  if (isOnChest)
    return [
      0.01 + (0.98 * (x - 60)) / 270,
      1 - CHEST_SHARE + 0.004 + ((CHEST_SHARE - 0.008) * (y - 12)) / 160,
    ];
  return [
    0.004 + 0.992 * stretchAcross((y - 92) / 345),
    (1 - CHEST_SHARE - 0.006) * stretchAlong((x - 327) / 183),
  ];
}
export const isChestQuad = ({ uv }: Quad) => uv.some(isChest);

export interface SkinToPaint {
  quads: readonly Quad[];
  /** The position of each point on the base model, where every person's nose is at the same place. */
  baseModelPoints: Points;
  /** How much light reaches each point, from 0 to 1. */
  receivedLight: PointValues;
  /** How far above the hairline each point lies, in decimetres. Negative values are bare skin. */
  heightsAboveHairline: PointValues;
}

/**
 * Paints the skin's texture: the base model's photo in the person's colours, with cheeks, lips, beard,
 * hairline and shadows.
 */
export function paintSkin(
  photo: ImageData,
  appearance: PresenterAppearance,
  skinToPaint: SkinToPaint,
): ImageData {
  const image = new ImageData(TEXTURE_SIZE, TEXTURE_SIZE);
  const { data } = image;
  const cheeks = getCheekColour(photo);
  for (const quad of skinToPaint.quads) {
    const isOnChest = isChestQuad(quad);
    const uvs = quad.uv.map((uv) => convertToSkinTexturePoint(uv, isOnChest));
    for (const corners of splitQuad(quad)) {
      const [a, b, c] = corners.map((k) => uvs[k].map((value) => value * TEXTURE_SIZE - 0.5));
      const area = (b[0] - a[0]) * (c[1] - a[1]) - (b[1] - a[1]) * (c[0] - a[0]);
      if (!area) continue;
      // Paint a little beyond the triangle's edges, so that pixels on an edge are covered.
      const edgeMargin = 0.6 / Math.sqrt(Math.abs(area));
      const getPixelRange = (k: 0 | 1) => [
        Math.max(0, Math.floor(Math.min(a[k], b[k], c[k]))),
        Math.min(TEXTURE_SIZE - 1, Math.ceil(Math.max(a[k], b[k], c[k]))),
      ];
      const [[left, right], [top, bottom]] = [getPixelRange(0), getPixelRange(1)];
      for (let y = top; y <= bottom; y++)
        for (let x = left; x <= right; x++) {
          const second = ((x - a[0]) * (c[1] - a[1]) - (y - a[1]) * (c[0] - a[0])) / area;
          const third = ((b[0] - a[0]) * (y - a[1]) - (b[1] - a[1]) * (x - a[0])) / area;
          const cornerWeights = [1 - second - third, second, third];
          const offset = 4 * (y * TEXTURE_SIZE + x);
          const isInside = cornerWeights.every((part) => part >= 0);
          if (!isInside && (data[offset + 3] || cornerWeights.some((part) => part < -edgeMargin))) continue;
          const innerWeights = cornerWeights.map((part) => Math.max(0, part));
          const innerSum = innerWeights[0] + innerWeights[1] + innerWeights[2];
          const interpolate = (values: ArrayLike<number>, k = 0, size = 1) =>
            corners.reduce(
              (total, corner, i) =>
                total + (innerWeights[i] / innerSum) * values[size * quad.corners[corner] + k],
              0,
            );
          const photoUv = ([0, 1] as const).map((k) =>
            corners.reduce(
              (total, corner, i) => total + (innerWeights[i] / innerSum) * quad.uv[corner][k],
              0,
            ),
          );
          const colour = getColour(appearance, {
            photo: samplePicture(photo, photoUv[0], photoUv[1]),
            cheeks,
            position: [
              interpolate(skinToPaint.baseModelPoints, 0, 3),
              interpolate(skinToPaint.baseModelPoints, 1, 3),
              interpolate(skinToPaint.baseModelPoints, 2, 3),
            ],
            light: clamp(interpolate(skinToPaint.receivedLight)),
            heightAboveHairline: interpolate(skinToPaint.heightsAboveHairline),
            isOnChest,
          });
          data.set([...colour, isInside ? 255 : 1], offset);
        }
    }
  }
  extendEdges(data, appearance.skin.tone);
  return image;
}

/** Returns the average colour of the photo's cheeks. */
function getCheekColour({ data }: ImageData): Rgb {
  const sum: Rgb = [0, 0, 0];
  let count = 0;
  for (let y = 215; y < 315; y += 2)
    for (let x = 425; x < 445; x += 2) {
      count++;
      for (let k = 0; k < 3; k++) sum[k] += data[4 * (y * 512 + x) + k];
    }
  return sum.map((value) => value / count) as Rgb;
}

interface SkinPoint {
  photo: Rgb;
  cheeks: Rgb;
  position: Rgb;
  light: number;
  heightAboveHairline: number;
  isOnChest: boolean;
}

function getColour(appearance: PresenterAppearance, point: SkinPoint): Rgb {
  const { tone, contrast, blush, beard, lips, isEven, noseContour = 0 } = appearance.skin;
  /** How much colours vary from place to place. */
  const variation = isEven ? 0.15 : 1;
  const { photo, cheeks, isOnChest } = point;
  const [x, y, z] = point.position;
  // Coordinates for the patterns below, wrapped around the head. Otherwise patterns would be stretched at its
  // sides.
  const [px, py] = [1000 * Math.atan2(x, z + 0.2) * 1.1, 1000 * y];
  const aside = Math.abs(x);
  const faceShare = isOnChest ? 0 : 1;
  // The photo has a seam between face and neck, which rises from the throat to the corner of the jaw. Below
  // this seam, the skin fades into a single colour.
  const seam = Math.min(6.66, 6.98 - 0.72 * z);
  const neckShare = isOnChest ? 1 : smoothstep(0.28, 0.03, y - seam);
  // Limit the shadow of the collar: it would look like a stain.
  const light = Math.max(point.light, 0.8 * neckShare * smoothstep(6.05, 5.75, y));
  // Remove the photo's own shadows beside the nose and under the eyes, and its lips, which end higher than
  // the model's.
  const beside = 0.8 * bellCurve(aside - 0.16, 0.08) * bellCurve(y - 7.08, 0.2) * faceShare;
  const bags = 0.9 * bellCurve(aside - 0.33, 0.18) * bellCurve(y - 7.17, 0.07) * faceShare;
  const rim = clamp(1.7 * bellCurve(x, 0.34) * bellCurve(y - 6.67, 0.11)) * faceShare;
  let colour = tone.map((value, k) => {
    const share = mix(photo[k], cheeks[k] * 0.97, Math.max(neckShare, rim, beside, bags)) / cheeks[k] - 1;
    return value * (1 + share * contrast);
  }) as Rgb;
  const tint = (red: number, green: number, blue: number, share: number) => {
    colour = [
      colour[0] * mix(1, red, share),
      colour[1] * mix(1, green, share),
      colour[2] * mix(1, blue, share),
    ];
  };
  // Redden cheeks, nose, chin and ears unevenly, as blood does. The forehead is paler and more yellow.
  const uneven = 1 + 0.4 * variation * (noise(px / 130, py / 110) + noise(px / 45, py / 45));
  const flush = (share: number) => tint(1.03, 0.83, isEven ? 0.87 : 0.8, blush * uneven * share * faceShare);
  flush(
    0.85 *
      bellCurve(aside - 0.42, 0.2) *
      bellCurve(y - 6.95 - 0.12 * (aside - 0.42), 0.17) *
      smoothstep(0.8, 1.2, z),
  );
  flush(0.8 * bellCurve(x, 0.13) * bellCurve(y - 6.93, 0.12) * smoothstep(1.4, 1.6, z));
  flush(0.35 * bellCurve(x, 0.16) * bellCurve(y - 6.36, 0.1) * smoothstep(1.2, 1.4, z));
  flush(0.25 * bellCurve(aside - 0.33, 0.17) * bellCurve(y - 7.36, 0.06));
  flush(0.7 * smoothstep(0.7, 0.78, aside) * smoothstep(7.6, 7.4, y));
  tint(
    0.95,
    0.92,
    0.88,
    smoothstep(7.42, 7.75, y) * (0.8 + 0.6 * variation * noise(px / 200, py / 90)) * faceShare,
  );
  // Brighten the fold under the eyes. Otherwise the person would look tired.
  tint(1.13, 1.13, 1.12, bellCurve(aside - 0.31, 0.12) * bellCurve(y - 7.19, 0.016) * faceShare);
  // On pale skin, a flat nose would be invisible. Brighten its bridge and darken its sides.
  const bridge = noseContour * smoothstep(1.1, 1.3, z) * faceShare;
  tint(1.07, 1.07, 1.06, bridge * bellCurve(x, 0.045) * bellCurve(y - 7.08, 0.24));
  tint(0.86, 0.76, 0.73, bridge * bellCurve(aside - 0.125, 0.045) * bellCurve(y - 7.1, 0.2));
  const mouth = getLipColourStrength(x, y) * faceShare;
  if (mouth > 0) {
    // Lips have fine creases, and the lower one shines in its middle.
    const crease =
      1 +
      0.12 * noise(x * 70, y * 9) +
      0.06 * noise(x * 30, y * 30) +
      0.1 * bellCurve(x, 0.12) * bellCurve(y - 6.55, 0.03);
    colour = colour.map((value, k) => mix(value, mix(lips[k], value, 0.3) * crease, 0.8 * mouth)) as Rgb;
  }
  // Brighten the neck, which lies in the shadow. Otherwise its skin would look different from the face.
  const dim = 0.3 + 0.7 * light;
  tint(dim ** -0.1, dim ** -0.16, dim ** -0.05, neckShare);
  // Remove some blue beside the neck. The page's lamp from behind is blue, and would make these places look
  // bruised.
  tint(1, 0.98, 0.94, smoothstep(0.6, 0.15, z) * smoothstep(6.3, 5.9, y));
  // The neck's part of the texture is stretched. Pores would look like stripes there.
  const fine = 1 - 0.85 * neckShare;
  const mottle =
    variation *
    fine *
    (0.05 * noise(px / 160, py / 120) + 0.08 * noise(px / 70, py / 70) + 0.06 * noise(px / 28, py / 28));
  const pores = fine * (0.05 * noise(px / 5, py / 5) + 0.04 * noise(px / 11, py / 11));
  colour = [
    colour[0] * (1 + pores + 0.3 * mottle),
    colour[1] * (1 + pores - mottle),
    colour[2] * (1 + pores - mottle),
  ];
  if (beard) {
    // A beard of short hairs: it leaves out the lips' edges and fades on the throat.
    const cheek =
      smoothstep(7.02, 6.68, y + 0.32 * (aside - 0.35)) *
      smoothstep(0.15, 0.75, z + 0.5 * smoothstep(6.5, 6.1, y));
    const throat = smoothstep(5.6, 6.2, y + 0.2 * (z - 0.7));
    const rim = Math.max(...[-0.012, 0, 0.012].map((by) => getLipColourStrength(x, y + by)));
    // Make the beard thinner around the mouth, where it would be stretched by every word.
    const moustache = 1 - 0.3 * bellCurve(x, 0.42) * smoothstep(6.52, 6.64, y);
    const smiling = 1 - 0.4 * bellCurve(aside - 0.32, 0.1) * bellCurve(y - 6.62, 0.13);
    const grain = 0.55 + fine * 0.9 * noise(px / 3, py / 4);
    tint(0.755, 0.755, 0.775, beard * cheek * throat * (1 - rim) * moustache * smiling * grain);
  }
  // The eyelids' rims are pink as far as the lashes, which grow in a fine dark line.
  const depth = z - getEyelidRimDepth(aside);
  const [upper, lower] = getEyelidEdgeHeights(aside);
  const along = smoothstep(0.185, 0.2, aside) * smoothstep(0.46, 0.44, aside) * faceShare;
  const corner =
    smoothstep(0.225, 0.208, aside) * smoothstep(0.178, 0.186, aside) * bellCurve(y - 7.274, 0.011);
  const rimmed =
    faceShare *
    Math.max(along * smoothstep(0.014, 0.006, depth), corner * smoothstep(0.036, 0.026, depth)) *
    smoothstep(lower - 0.03, lower - 0.02, y) *
    smoothstep(upper + 0.03, upper + 0.02, y);
  tint(1.03, 0.88, 0.9, rimmed);
  tint(0.82, 0.76, 0.78, rimmed * corner);
  // The rim of the upper eyelid lies in the eyelid's own shadow.
  tint(0.5, 0.38, 0.37, rimmed * smoothstep(7.28, 7.31, y) * smoothstep(0.23, 0.29, aside));
  const line = appearance.lashes.lidLine ?? 0.3;
  const rooted = along * smoothstep(0.21, 0.25, aside) * bellCurve(depth - 0.021, 0.008);
  tint(0.42, 0.32, 0.3, line * rooted * bellCurve(y - upper - 0.003, 0.012));
  tint(0.6, 0.5, 0.48, 0.6 * rooted * bellCurve(y - lower, 0.007));
  // Let the hairline start with single strands instead of a hard edge.
  const strands = 0.25 * noise(px / 9, py / 50) + 0.12 * noise(px / 40, py / 40);
  const { fadeHeight = 0 } = appearance.hair;
  const cropped = fadeHeight * smoothstep(0.4, 0.6, aside) * mix(0.25, 1, smoothstep(0.4, 0.8, z));
  const scalp =
    (fadeHeight ? 0.72 : 0.85) *
    smoothstep(-0.2 * cropped, 0.25 + 0.5 * cropped, point.heightAboveHairline + 0.25 * strands) *
    faceShare;
  const dark = fadeHeight ? 0.95 : 0.85;
  colour = colour.map((value, k) => mix(value, appearance.hair.colour[k] * dark * (1 + pores), scalp)) as Rgb;
  // A closed mouth has dark corners. Brighten them, because an open mouth would stretch them into stains.
  const mouthCorner = bellCurve(aside - 0.29, 0.07) * bellCurve(y - 6.61, 0.06) * faceShare;
  // Also brighten the upper eyelids. They are folded and dark while the eyes are open, and a blink would
  // stretch the dark folds into stains.
  const folded = 0.7 * bellCurve(aside - 0.325, 0.13) * bellCurve(y - 7.345, 0.04) * faceShare;
  // Brighten the nostrils: the cheeks and the upper lip reflect light to them.
  const nostrils =
    0.8 * bellCurve(x, 0.22) * bellCurve(y - 6.82, 0.07) * smoothstep(1.15, 1.35, z) * faceShare;
  // Make shadows on skin reddish: light that passes through skin is red.
  const shade =
    0.3 +
    0.7 *
      mix(
        light,
        Math.max(light, 0.85),
        Math.max(mouthCorner, folded, nostrils, beside, bags, 0.8 * mouth, rimmed),
      );
  const red = isEven ? 0.9 : 0.84;
  return [colour[0] * shade ** red, colour[1] * shade ** 1.04, colour[2] * shade ** 1.05];
}

/**
 * Extends the colours beyond the edges of the painted area. Otherwise seams would be visible when the picture
 * is shown smaller.
 */
function extendEdges(data: Uint8ClampedArray, tone: readonly number[]) {
  for (let round = 0; round < 6; round++) {
    const previousData = data.slice();
    for (let y = 1; y < TEXTURE_SIZE - 1; y++)
      for (let x = 1; x < TEXTURE_SIZE - 1; x++) {
        const offset = 4 * (y * TEXTURE_SIZE + x);
        if (previousData[offset + 3]) continue;
        const neighbourOffset = [-4, 4, -4 * TEXTURE_SIZE, 4 * TEXTURE_SIZE].find(
          (by) => previousData[offset + by + 3],
        );
        if (neighbourOffset !== undefined)
          data.set(
            [...previousData.subarray(offset + neighbourOffset, offset + neighbourOffset + 3), 1],
            offset,
          );
      }
  }
  for (let offset = 0; offset < data.length; offset += 4) {
    if (!data[offset + 3]) data.set(tone, offset);
    data[offset + 3] = 255;
  }
}
