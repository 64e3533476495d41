import { parseHexColor, hexHue } from '../../kit/kit.ts';
import { FIGURES, type FigureName, type Facing } from './figures.ts';

/** The three channels of a color, for example red, green and blue from 0 to 1. */
type ColorChannels = readonly [number, number, number];

/**
 * Gives the figure the team's color. It is never `none`, because the stylesheet adds a shadow to the same
 * list of filters.
 */
type CssTintFilter = string;

/** The picture that a team gets, and how it is changed to fit the team. */
export interface TintedFigure {
  figureName: FigureName;
  isMirrored: boolean;
  filter: CssTintFilter;
}

const NO_TINT = 'saturate(1)';

const clamp = (value: number, from = 0, to = 1): number => Math.min(to, Math.max(from, value));

const multiplyColor = (matrix: readonly number[], [r, g, b]: ColorChannels): ColorChannels => [
  clamp((matrix[0] ?? 0) * r + (matrix[1] ?? 0) * g + (matrix[2] ?? 0) * b),
  clamp((matrix[3] ?? 0) * r + (matrix[4] ?? 0) * g + (matrix[5] ?? 0) * b),
  clamp((matrix[6] ?? 0) * r + (matrix[7] ?? 0) * g + (matrix[8] ?? 0) * b),
];

/**
 * Browsers use these matrices for the CSS filters `hue-rotate` and `saturate`. So the colors calculated here
 * are the ones that viewers see.
 */
const createHueMatrix = (degrees: number): number[] => {
  const cos = Math.cos((degrees * Math.PI) / 180);
  const sin = Math.sin((degrees * Math.PI) / 180);
  return [
    0.213 + 0.787 * cos - 0.213 * sin,
    0.715 - 0.715 * cos - 0.715 * sin,
    0.072 - 0.072 * cos + 0.928 * sin,
    0.213 - 0.213 * cos + 0.143 * sin,
    0.715 + 0.285 * cos + 0.14 * sin,
    0.072 - 0.072 * cos - 0.283 * sin,
    0.213 - 0.213 * cos - 0.787 * sin,
    0.715 - 0.715 * cos + 0.715 * sin,
    0.072 + 0.928 * cos + 0.072 * sin,
  ];
};
const createSaturationMatrix = (s: number): number[] => [
  0.213 + 0.787 * s,
  0.715 - 0.715 * s,
  0.072 - 0.072 * s,
  0.213 - 0.213 * s,
  0.715 + 0.285 * s,
  0.072 - 0.072 * s,
  0.213 - 0.213 * s,
  0.715 - 0.715 * s,
  0.072 + 0.928 * s,
];

const toLinear = (value: number): number =>
  value <= 0.04045 ? value / 12.92 : ((value + 0.055) / 1.055) ** 2.4;
const labCurve = (t: number): number => (t > 0.008856 ? Math.cbrt(t) : 7.787 * t + 16 / 116);

/**
 * Converts a color to CIELAB. In this color space, the distance between two colors shows how different they
 * look.
 */
const toLab = (teamColor: ColorChannels): ColorChannels => {
  const [r, g, b] = teamColor.map(toLinear) as unknown as ColorChannels;
  const x = labCurve((0.4124 * r + 0.3576 * g + 0.1805 * b) / 0.95047);
  const y = labCurve(0.2126 * r + 0.7152 * g + 0.0722 * b);
  const z = labCurve((0.0193 * r + 0.1192 * g + 0.9505 * b) / 1.08883);
  return [116 * y - 16, 500 * (x - y), 200 * (y - z)];
};
const getColorDifference = (a: ColorChannels, b: ColorChannels): number =>
  Math.hypot(a[0] - b[0], a[1] - b[1], a[2] - b[2]);

const getSaturationAndValue = (teamColor: ColorChannels): [saturation: number, value: number] => {
  const value = Math.max(...teamColor);
  return [value === 0 ? 0 : (value - Math.min(...teamColor)) / value, value];
};
const fromHsv = (hue: number, s: number, v: number): ColorChannels => {
  const channel = (n: number): number => {
    const k = (n + hue / 60) % 6;
    return v - v * s * clamp(Math.min(k, 4 - k));
  };
  return [channel(5), channel(3), channel(1)];
};

const getHueDistance = (a: number, b: number): number => Math.abs(((a - b + 540) % 360) - 180);
const toShares = (channels: ColorChannels): ColorChannels => [
  channels[0] / 255,
  channels[1] / 255,
  channels[2] / 255,
];

/**
 * Chooses the figure whose color is closest to the team's, and a CSS filter that moves its color further
 * towards it. The filter stops half-way: in very pale colors, the figure's shape would be hard to see.
 */
export const tintFor = (teamColor: string, facing: Facing): TintedFigure => {
  const targetColor = toShares(parseHexColor(teamColor) ?? [0, 0, 0]);
  const hue = hexHue(teamColor);
  const figureName: FigureName =
    getHueDistance(hue, FIGURES.red.bodyHue) <= getHueDistance(hue, FIGURES.blue.bodyHue) ? 'red' : 'blue';
  const figureData = FIGURES[figureName];
  const figureColor = toShares(figureData.bodyColor);
  const isMirrored = figureData.facing !== facing;
  const [saturation, value] = getSaturationAndValue(targetColor);
  if (saturation < 0.18) {
    const brightness = clamp(2.6 * value, 0.45, 2.8).toFixed(2);
    return { figureName, isMirrored, filter: `grayscale(1) brightness(${brightness})` };
  }

  const [figureSaturation, figureValue] = getSaturationAndValue(figureColor);
  const targetLab = toLab(
    fromHsv(hue, 0.5 * saturation + 0.5 * figureSaturation, 0.6 * figureValue + 0.4 * value),
  );
  if (getHueDistance(hue, figureData.bodyHue) < 12 && getColorDifference(targetLab, toLab(figureColor)) < 9)
    return { figureName, isMirrored, filter: NO_TINT };

  const hueTurn = ((hue - figureData.bodyHue + 540) % 360) - 180;
  let lowestCost = Infinity;
  let filter = NO_TINT;
  for (let extraTurn = -24; extraTurn <= 24; extraTurn += 3) {
    const turnedColor = multiplyColor(createHueMatrix(hueTurn + extraTurn), figureColor);
    for (let tenths = 2; tenths <= 22; tenths++) {
      const [r, g, b] = multiplyColor(createSaturationMatrix(tenths / 10), turnedColor);
      for (let steps = 12; steps <= 44; steps++) {
        const brightness = steps / 20;
        const resultLab = toLab([clamp(r * brightness), clamp(g * brightness), clamp(b * brightness)]);
        const cost =
          getColorDifference(resultLab, targetLab) +
          0.04 * Math.abs(extraTurn) +
          6 * Math.max(0, brightness - 1.6);
        if (cost >= lowestCost) continue;
        lowestCost = cost;
        filter = `hue-rotate(${(hueTurn + extraTurn).toFixed(1)}deg) saturate(${(tenths / 10).toFixed(2)}) brightness(${brightness.toFixed(2)})`;
      }
    }
  }
  return { figureName, isMirrored, filter };
};
