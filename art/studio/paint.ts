import { Color } from 'three';

export type Pattern = 'plain' | 'rows' | 'columns' | 'layers' | 'rays' | 'dots' | 'checks';

/** What a surface is made of. Everything but the colour is 0 to 1, except `glow` (1 is as bright as paper in the sun). */
export interface Paint {
  color: string;
  /** 0 is a mirror, 1 is chalk. */
  rough: number;
  /** A thin layer of clear lacquer. */
  coat: number;
  metal: number;
  /** Short fur or felt: light caught on the outline. */
  fuzz: number;
  glow: number;
  /** Below 1 the surface is glass, water or mist, and throws no shadow. */
  solid: number;
  pattern: Pattern;
  second: string;
  /** Width of one stripe or check in units; for rays, how many pairs go round. */
  step: number;
}

/** Wherever a paint is asked for, a plain CSS colour gives lacquered vinyl. */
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

/** Two colours in turn: `columns` along x, `rows` along y, `layers` along z, `rays` round the y axis. */
export const striped = (color: Colour, second: string, pattern: Pattern = 'rows', step = 0.2) =>
  paint(color, { pattern, second, step });

/** A colour between two others; 0 gives the first. */
export function mix(a: string, b: string, share: number): string {
  return `#${new Color(a).lerp(new Color(b), share).getHexString()}`;
}
export const lighter = (color: string, share = 0.3) => mix(color, '#ffffff', share);
export const darker = (color: string, share = 0.3) => mix(color, '#1a0f2e', share);
