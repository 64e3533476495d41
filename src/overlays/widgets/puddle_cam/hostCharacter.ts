import type { Object3D } from 'three';
import type { HostLine } from '../../../shared/records/cohost.ts';

/** Whoever can be the co-host: all are driven alike. */
export interface HostCharacter {
  /** To be added to a scene */
  group: Object3D;
  /** Call it every frame. */
  update(seconds: number): void;
  /** Ends when the line does, when another begins, or with the character. It never fails. */
  speak(line: HostLine, audio: AudioContext | null): Promise<void>;
  emote(name: string): void;
  gesture(name: string): void;
  /** -1 to 1, to the viewer's right and up */
  lookAt(x: number, y: number): void;
  dispose(): void;
  readonly speaking: boolean;
  /** How loud the voice is, 0 to 1 */
  readonly level: number;
}

export interface HostOptions {
  /** Fewer pieces for a small picture */
  quality?: 'high' | 'low';
  /** Where the voice goes; read whenever one begins */
  output?: AudioNode | null;
  random?: () => number;
  /** Idle it stands still, as the system asks */
  isMotionReduced?: boolean;
}

/** The rest of the way after so many seconds, alike at any frame rate. */
export const damp = (from: number, to: number, rate: number, seconds: number): number =>
  from + (to - from) * (1 - Math.exp(-rate * seconds));
export const clamp = (value: number, min: number, max: number): number =>
  Math.min(max, Math.max(min, value));
export const smoothstep = (from: number, to: number, value: number): number => {
  const share = clamp((value - from) / (to - from), 0, 1);
  return share * share * (3 - 2 * share);
};
