import type { Object3D } from 'three';
import type { GameHud } from './gameHud.ts';
import type { ModelFile } from './model.ts';
import type { Point } from './solids.ts';

/** The camera. */
export interface View {
  /** The camera's position. */
  from: Point;
  /** The point that the camera looks at. */
  at: Point;
  /**
   * The vertical field of view in degrees. Small values flatten the perspective, which looks like a photo of
   * a toy.
   */
  lens?: number;
  /** Rotates the picture, in degrees. */
  roll?: number;
  /** Depth of field: things as far away as the point `on` are sharp. `blur` is the lens's radius in units. */
  focus?: { on: Point; blur: number };
}

/**
 * The light of a scene: the sun, the sky, light reflected by the ground, and a coloured light from behind.
 */
export interface Light {
  /** The direction of the sun, seen from the middle of the scene. */
  sun: Point;
  sunColour: string;
  sunPower: number;
  /**
   * How soft the edges of shadows are. 0 gives sharp edges. The value is the sun's radius, as a share of its
   * distance.
   */
  softness: number;
  sky: string;
  ground: string;
  skyPower: number;
  /** The colour of the light from behind. It gives things a bright edge. */
  rim: string;
  rimFrom: Point;
  rimPower: number;
}

type MaxOpacity = number;

export interface Haze {
  colour: string;
  /** The haze begins at the distance `from` and is complete at `to`, measured from the camera. */
  from: number;
  to: number;
  /** The haze's maximum opacity from 0 to 1, by default 1. */
  most?: MaxOpacity;
}

/** A number from 0 to 1. */
type ShareOfPicture = number;
/** A part of the picture, as shares of its width and height. */
type PictureArea = readonly [left: number, top: number, right: number, bottom: number];
/** A part of the plane z = 0 in the scene, from its lower left to its upper right corner. */
interface SceneArea {
  from: readonly [left: number, bottom: number];
  to: readonly [right: number, top: number];
}

/**
 * A scene and how it is photographed. All field names are part of the pictures' fingerprints: renaming one
 * makes all pictures count as changed.
 */
export interface Shot {
  /** Everything in the scene: what `solids.ts`, `figure.ts`, `props/` and `places/` return. */
  things: readonly Object3D[];
  /** The camera. */
  view?: Partial<View>;
  light?: Partial<Light>;
  haze?: Haze;
  /** The colours of the background from top to bottom. Without them, the background is transparent. */
  sky?: readonly string[];
  /**
   * A glow on the background. `at` is its position as shares of the picture's width and height, counted from
   * the lower left.
   */
  halo?: { at: readonly [x: number, y: number]; colour: string; size: number };
  /**
   * Crops the picture to the things, so that they fill this share of it. Not needed if the picture's `size`
   * is a single number.
   */
  fill?: ShareOfPicture;
  /** Stretches the picture so that the things fill exactly this part of it. Replaces `fill`. */
  box?: PictureArea;
  /**
   * Shows exactly this part of the scene. Use it for parts that a page puts together, with a camera that
   * looks straight ahead. Replaces `fill` and `box`.
   */
  frame?: SceneArea;
  /** A counter and a viewer's bubble, drawn over the picture. */
  display?: GameHud;
}

type Pixels = number;
type Bytes = number;
type PaletteSize = number;
type RenderCount = number;
/** In pixels. */
type RimWidth = number;

/**
 * A picture file: where it is saved, how large it is, and what it shows. Its field names are part of the
 * fingerprints, too.
 */
export interface Picture {
  /**
   * The path from the project's root. Its ending decides the format. `page.html#name` writes the picture as
   * WebP into the HTML page, as the source of the image with the id `name`.
   */
  file: string;
  /** Returns the scene. `width` is the picture's width in pixels: small icons leave out details. */
  draw: (width: Pixels) => Shot;
  /**
   * Width and height. Or a single number: then the empty border is cut off, and this is the longer edge of
   * what remains.
   */
  size: readonly [width: Pixels, height: Pixels] | Pixels;
  /** For an .ico file: the edge length of each picture in it. */
  sizes?: readonly Pixels[];
  /** The width of the white rim around a sticker. */
  paper?: RimWidth;
  /** The quality of a WebP or JPG from 0 to 1, 0.82 by default. */
  quality?: number;
  /** The maximum file size. The quality is reduced until the file is small enough. */
  atMost?: Bytes;
  /** The maximum number of colours in a PNG's palette, 256 by default. */
  colours?: PaletteSize;
  /** How many renders are averaged. By default 16 for large pictures and 44 for small ones. */
  turns?: RenderCount;
}

/** The pictures of a `*.pictures.ts` file by name. Each of these files exports them as `pictures`. */
export type Pictures = Record<string, Picture | ModelFile>;

export const DEFAULT_LIGHT: Light = {
  sun: [0.6, 0.9, 0.95],
  sunColour: '#fff8ec',
  sunPower: 1.22,
  softness: 0.16,
  sky: '#f0f4ff',
  ground: '#ffeedd',
  skyPower: 0.5,
  rim: '#ff8fc0',
  rimFrom: [-0.9, 0.45, -0.7],
  rimPower: 0.9,
};

export const DEFAULT_VIEW: View = { from: [0, 0.9, 9], at: [0, 0, 0], lens: 24 };
