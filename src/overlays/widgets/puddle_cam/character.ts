import type { Object3D } from 'three';
import type { HostLine } from '../../../shared/records/cohost.ts';

/** A character of the co-host: Puddle or a person. All of them are controlled in the same way. */
export interface HostCharacter {
  /** The 3D object to add to a scene. */
  group: Object3D;
  /** Moves the character. Call it for every frame. */
  update(seconds: number): void;
  /**
   * Speaks a line. The promise resolves when the line ends, when another line starts, or when the character
   * is removed. It never rejects.
   */
  speak(line: HostLine, audio: AudioContext | null): Promise<void>;
  emote(name: string): void;
  gesture(name: string): void;
  /** Both values are from -1 to 1: `x` to the viewer's right, `y` up. */
  lookAt(x: number, y: number): void;
  dispose(): void;
  readonly speaking: boolean;
  /** How loud the voice is, from 0 to 1. */
  readonly level: number;
}

export interface CharacterOptions {
  /** `low` uses fewer polygons. That is enough for a small picture. */
  quality?: 'high' | 'low';
  /** The audio node that plays the voice. It is read again for each line. */
  output?: AudioNode | null;
  random?: () => number;
  /** Whether the system asks for reduced motion. If so, an idle character stands still. */
  isMotionReduced?: boolean;
}

/** Moves a value towards `to`. The speed doesn't depend on the frame rate. */
export const damp = (from: number, to: number, rate: number, seconds: number): number =>
  from + (to - from) * (1 - Math.exp(-rate * seconds));
export const clamp = (value: number, min: number, max: number): number => Math.min(max, Math.max(min, value));
export const smoothstep = (from: number, to: number, value: number): number => {
  const share = clamp((value - from) / (to - from), 0, 1);
  return share * share * (3 - 2 * share);
};
