/** Shares of a picture's width and height, from its upper left corner */
export type Point = readonly [x: number, y: number];
export type Facing = 'left' | 'right';

export interface Figure {
  /** The mean color of its body, 0 to 255, and that color's hue */
  color: readonly [number, number, number];
  hue: number;
  faces: Facing;
  /** Width to height, while it pulls and when it has won */
  aspect: number;
  winAspect: number;
  /** Where the rope goes through */
  fist: Point;
  /** The heel about which it leans back */
  pivot: Point;
  /** Its middle */
  body: number;
  /** Where it stands on the ground */
  feet: number;
  /** The top of its head */
  head: Point;
  /** An outline without hollows: what of it is lowest lies on the ground when it has fallen */
  hull: readonly Point[];
}

/** The pictures in `art/tug/`, measured. Their test measures them again. */
export const FIGURES = {
  red: {
    color: [222, 28, 24],
    hue: 1.2,
    faces: 'right',
    aspect: 419 / 448,
    winAspect: 380 / 448,
    fist: [0.926, 0.57],
    pivot: [0.57, 0.94],
    body: 0.47,
    feet: 0.978,
    head: [0.33, 0.1],
    hull: [
      [0.008, 0.307],
      [0.054, 0.032],
      [0.075, 0.008],
      [0.526, 0.021],
      [0.545, 0.037],
      [0.98, 0.521],
      [0.994, 0.577],
      [0.93, 0.885],
      [0.87, 0.968],
      [0.822, 0.992],
      [0.784, 0.992],
      [0.51, 0.95],
      [0.374, 0.881],
      [0.288, 0.789],
      [0.044, 0.463],
      [0.006, 0.365],
    ],
  },
  blue: {
    color: [22, 104, 221],
    hue: 215.3,
    faces: 'left',
    aspect: 448 / 436,
    winAspect: 397 / 448,
    fist: [0.08, 0.555],
    pivot: [0.54, 0.94],
    body: 0.56,
    feet: 0.978,
    head: [0.68, 0.08],
    hull: [
      [0.028, 0.499],
      [0.479, 0.04],
      [0.535, 0.015],
      [0.863, 0.006],
      [0.912, 0.013],
      [0.954, 0.052],
      [0.97, 0.102],
      [0.994, 0.302],
      [0.959, 0.442],
      [0.624, 0.953],
      [0.575, 0.978],
      [0.155, 0.994],
      [0.11, 0.985],
      [0.046, 0.921],
      [0.026, 0.861],
      [0.006, 0.561],
    ],
  },
} as const satisfies Record<string, Figure>;

export type FigureName = keyof typeof FIGURES;

/** A figure as it stands there, turned around when it faces the other way. */
export const getFigure = (name: FigureName, isMirrored: boolean): Figure => {
  const figure: Figure = FIGURES[name];
  if (!isMirrored) return figure;
  const mirrorPoint = ([x, y]: Point): Point => [1 - x, y];
  return {
    ...figure,
    fist: mirrorPoint(figure.fist),
    pivot: mirrorPoint(figure.pivot),
    body: 1 - figure.body,
    head: mirrorPoint(figure.head),
    hull: figure.hull.map(mirrorPoint),
  };
};
