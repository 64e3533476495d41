import { Color } from 'three';

export type Pattern = 'plain' | 'rows' | 'columns' | 'layers' | 'rays' | 'dots' | 'checks';

/**
 * What a surface looks like. The numbers range from 0 to 1, except `glow` and `step`. For `glow`, 1 is as
 * bright as white paper in the sun.
 */
export interface Paint {
  color: string;
  /** 0 is a mirror, 1 is chalk. */
  rough: number;
  /** How much clear lacquer covers the surface. */
  coat: number;
  metal: number;
  /** Short fur or felt: light shines through at the outline. */
  fuzz: number;
  glow: number;
  /** 1 is opaque. Lower values are transparent, like glass, water or mist, and throw no shadow. */
  solid: number;
  pattern: Pattern;
  /** The pattern's second colour. */
  second: string;
  /** The width of a stripe or check, in units. For `rays`, the number of stripe pairs around the axis. */
  step: number;
}

/** A CSS colour or a paint. A CSS colour stands for lacquered vinyl in that colour. */
export type Colour = string | Paint;

const VINYL: Omit<Paint, 'color'> = {
  rough: 0.5,
  coat: 0.4,
  metal: 0,
  fuzz: 0,
  glow: 0,
  solid: 1,
  pattern: 'plain',
  second: '#ffffff',
  step: 0.2,
};

export function paint(color: Colour, change: Partial<Paint> = {}): Paint {
  return typeof color === 'string' ? { ...VINYL, color, ...change } : { ...color, ...change };
}

export const matte = (color: Colour) => paint(color, { rough: 0.85, coat: 0 });
export const felt = (color: Colour) => paint(color, { rough: 0.9, coat: 0, fuzz: 0.7 });
export const skin = (color: Colour) => paint(color, { rough: 0.65, coat: 0.12, fuzz: 0.25 });
export const gloss = (color: Colour) => paint(color, { rough: 0.25, coat: 1 });
export const metal = (color: Colour = '#cfd6e4') => paint(color, { rough: 0.28, metal: 0.9, coat: 0.3 });
export const gold = (color: Colour = '#ffc926') => paint(color, { rough: 0.3, metal: 0.3, coat: 0.6 });
export const glow = (color: Colour, strength = 1) => paint(color, { glow: strength, coat: 0 });
export const glass = (color: Colour = '#dff6ff', solid = 0.35) =>
  paint(color, { solid, rough: 0.1, coat: 1 });

/**
 * A pattern of two colours: stripes along x (`columns`), y (`rows`) or z (`layers`), or around the y axis
 * (`rays`).
 */
export const striped = (color: Colour, second: string, pattern: Pattern = 'rows', step = 0.2) =>
  paint(color, { pattern, second, step });

/** Mixes two colours. A `share` of 0 returns the first one, 1 the second. */
export function mix(a: string, b: string, share: number): string {
  return `#${new Color(a).lerp(new Color(b), share).getHexString()}`;
}
export const lighter = (color: string, share = 0.3) => mix(color, '#ffffff', share);
export const darker = (color: string, share = 0.3) => mix(color, '#1a0f2e', share);
