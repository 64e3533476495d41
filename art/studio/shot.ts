import type { Object3D } from 'three';
import type { Display } from './display.ts';
import type { Model } from './model.ts';
import type { Point } from './solids.ts';

export interface View {
  from: Point;
  at: Point;
  /** Field of view from top to bottom, in degrees. Small is calm and toy-like. */
  lens?: number;
  /** Tilts the picture, in degrees. */
  roll?: number;
  /** A sharp distance with a soft near and far: what lies at `on` stays sharp. */
  focus?: { on: Point; blur: number };
}

export interface Light {
  /** Where the sun stands, seen from the middle of the scene. */
  sun: Point;
  sunColour: string;
  sunPower: number;
  /** How far the sun's edge wanders: soft shadows. */
  softness: number;
  sky: string;
  ground: string;
  skyPower: number;
  /** The coloured light from behind. */
  rim: string;
  rimFrom: Point;
  rimPower: number;
}

export interface Haze {
  colour: string;
  /** Distances from the camera at which the haze begins and is complete. */
  from: number;
  to: number;
  most?: number;
}

export interface Shot {
  things: readonly Object3D[];
  /** Colours of the painted ground from top to bottom. Without it the ground is transparent. */
  sky?: readonly string[];
  /** A glow painted on the sky: its place as shares of the picture from the lower left. */
  halo?: { at: readonly [number, number]; colour: string; size: number };
  view?: Partial<View>;
  /** Crops to what is there, so that it fills this share of the frame. A picture of its own shape does so anyway. */
  fill?: number;
  /** Or stretches it to exactly this part of the frame: left, top, right and bottom as shares of the frame. */
  box?: readonly [number, number, number, number];
  /** Or shows exactly this window on the plane z = 0, seen from straight ahead: for parts that are put together. */
  frame?: { from: readonly [number, number]; to: readonly [number, number] };
  light?: Partial<Light>;
  haze?: Haze;
  display?: Display;
}

export interface Picture {
  /**
   * Where the result is committed, from the root of the project. The ending picks the format; `page.html#name` puts
   * a WebP into the page itself, at the image with that id.
   */
  file: string;
  /** Width and height in pixels. One number is the longest edge of a picture cropped to the shape of the thing itself. */
  size: readonly [number, number] | number;
  /** Pixels of white paper left round a thing on transparent ground: a sticker stands out on any stream. */
  paper?: number;
  /** Called with the width, for icons that leave details out when they are small. */
  draw: (width: number) => Shot;
  /** Every size in an .ico file. */
  sizes?: readonly number[];
  /** Most colours of a PNG's palette; 256 by default. */
  colours?: number;
  /** WebP or JPG quality from 0 to 1; 0.82 by default. */
  quality?: number;
  /** Bytes: a busy picture gives up quality until it fits. */
  atMost?: number;
  /** How many renders are averaged, where it isn't the usual number. */
  turns?: number;
}

/** What a `*.pictures.ts` file exports as `pictures`, by name. */
export type Pictures = Record<string, Picture | Model>;

export const DAY: Light = {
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

export const VIEW: View = { from: [0, 0.9, 9], at: [0, 0, 0], lens: 24 };
