import { Color } from 'three';

export type Pattern = 'plain' | 'rows' | 'columns' | 'layers' | 'rays' | 'dots' | 'checks';

/**
 * What a surface looks like. The numbers range from 0 to 1, except `glow` and `patternSize`. For `glow`, 1 is
 * as bright as white paper in the sun.
 */
export interface Paint {
  colour: string;
  /** 0 is a mirror, 1 is chalk. */
  roughness: number;
  /** How much clear lacquer covers the surface. */
  lacquer: number;
  metal: number;
  /** Short fur or felt: light shines through at the outline. */
  fuzz: number;
  glow: number;
  /** 1 is opaque. Lower values are transparent, like glass, water or mist, and throw no shadow. */
  opacity: number;
  pattern: Pattern;
  /** The pattern's second colour. */
  patternColour: string;
  /** The width of a stripe or check, in units. For `rays`, the number of stripe pairs around the axis. */
  patternSize: number;
}

/** A CSS colour or a paint. A CSS colour stands for lacquered vinyl in that colour. */
export type Colour = string | Paint;

const VINYL: Omit<Paint, 'colour'> = {
  roughness: 0.5,
  lacquer: 0.4,
  metal: 0,
  fuzz: 0,
  glow: 0,
  opacity: 1,
  pattern: 'plain',
  patternColour: '#ffffff',
  patternSize: 0.2,
};

export function paint(colour: Colour, changes: Partial<Paint> = {}): Paint {
  return typeof colour === 'string' ? { ...VINYL, colour, ...changes } : { ...colour, ...changes };
}

export const matte = (colour: Colour) => paint(colour, { roughness: 0.85, lacquer: 0 });
export const felt = (colour: Colour) => paint(colour, { roughness: 0.9, lacquer: 0, fuzz: 0.7 });
export const skin = (colour: Colour) => paint(colour, { roughness: 0.65, lacquer: 0.12, fuzz: 0.25 });
export const gloss = (colour: Colour) => paint(colour, { roughness: 0.25, lacquer: 1 });
export const metal = (colour: Colour = '#cfd6e4') =>
  paint(colour, { roughness: 0.28, metal: 0.9, lacquer: 0.3 });
export const gold = (colour: Colour = '#ffc926') =>
  paint(colour, { roughness: 0.3, metal: 0.3, lacquer: 0.6 });
export const glow = (colour: Colour, strength = 1) => paint(colour, { glow: strength, lacquer: 0 });
export const glass = (colour: Colour = '#dff6ff', opacity = 0.35) =>
  paint(colour, { opacity, roughness: 0.1, lacquer: 1 });

/**
 * A pattern of two colours: stripes along x (`columns`), y (`rows`) or z (`layers`), or around the y axis
 * (`rays`).
 */
export const striped = (
  colour: Colour,
  patternColour: string,
  pattern: Pattern = 'rows',
  patternSize = 0.2,
) => paint(colour, { pattern, patternColour, patternSize });

/** Mixes two colours. A `share` of 0 returns the first one, 1 the second. */
export function mix(firstColour: string, secondColour: string, share: number): string {
  return `#${new Color(firstColour).lerp(new Color(secondColour), share).getHexString()}`;
}
export const lighter = (colour: string, share = 0.3) => mix(colour, '#ffffff', share);
export const darker = (colour: string, share = 0.3) => mix(colour, '#1a0f2e', share);
