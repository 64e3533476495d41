/**
 * A point. In a `Figure`, its coordinates are shares of the picture's width and height, from the upper left
 * corner.
 */
export type Point = readonly [x: number, y: number];
export type Facing = 'left' | 'right';
/** From 0 at the left or upper edge of the picture to 1 at the opposite edge. */
type BodyCenterX = number;
type FeetY = number;
type HeelPoint = Point;
/** The width of a picture, divided by its height. */
type WidthToHeight = number;

/** Where the parts of a figure are in its picture. */
export interface Figure {
  /**
   * The average color of the body, as red, green and blue from 0 to 255, and the hue of that color in
   * degrees.
   */
  bodyColor: readonly [number, number, number];
  bodyHue: number;
  facing: Facing;
  /** Of the picture that pulls, and of the one that cheers. */
  aspect: WidthToHeight;
  winAspect: WidthToHeight;
  /** Where the rope goes through the hand. */
  fist: Point;
  /** The figure leans back around this point. */
  pivot: HeelPoint;
  body: BodyCenterX;
  feet: FeetY;
  /** The top of the head. */
  headTop: Point;
  /** The corners of a convex outline. When the figure has fallen, the lowest corner lies on the ground. */
  outline: readonly Point[];
}

/**
 * Measured in the pictures in `art/tug/`. If you change a picture, the test of this widget reports wrong
 * values.
 */
export const FIGURES = {
  red: {
    bodyColor: [222, 28, 24],
    bodyHue: 1.2,
    facing: 'right',
    aspect: 419 / 448,
    winAspect: 380 / 448,
    fist: [0.926, 0.57],
    pivot: [0.57, 0.94],
    body: 0.47,
    feet: 0.978,
    headTop: [0.33, 0.1],
    outline: [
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
    bodyColor: [22, 104, 221],
    bodyHue: 215.3,
    facing: 'left',
    aspect: 448 / 436,
    winAspect: 397 / 448,
    fist: [0.08, 0.555],
    pivot: [0.54, 0.94],
    body: 0.56,
    feet: 0.978,
    headTop: [0.68, 0.08],
    outline: [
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

/** Returns the data of a figure. If its picture is shown mirrored, all points are mirrored, too. */
export const getFigure = (name: FigureName, isMirrored: boolean): Figure => {
  const figure: Figure = FIGURES[name];
  if (!isMirrored) return figure;
  const mirrorPoint = ([x, y]: Point): Point => [1 - x, y];
  return {
    ...figure,
    fist: mirrorPoint(figure.fist),
    pivot: mirrorPoint(figure.pivot),
    body: 1 - figure.body,
    headTop: mirrorPoint(figure.headTop),
    outline: figure.outline.map(mirrorPoint),
  };
};
