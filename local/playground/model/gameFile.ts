import type {
  ObjectBehaviors,
  PlaygroundObject,
  Vec3,
} from '../../../src/shared/playground/documentSchemas.ts';
import type { PlaygroundRule } from '../../../src/shared/playground/ruleSchemas.ts';
import type {
  HudSettings,
  MeterChange,
  PlayerSettings,
  ScoreSettings,
  WorldSettings,
} from '../../../src/shared/playground/settingsSchemas.ts';

export type Look = { shine?: 'matte' | 'glossy' | 'metal' | 'neon'; opacity?: number; glow?: number };
export type Shape = PlaygroundObject['shape'];

/** An object with all that its adding left out. */
export interface Placed {
  id: string;
  shape: Shape;
  model?: string;
  name: string;
  position: Vec3;
  rotation: number;
  size: Vec3;
  color: string;
  look: Look;
  tags: readonly string[];
  behaviors: ObjectBehaviors;
}

export type Rule = PlaygroundRule & { id: string };
export type Meter = Required<Omit<MeterChange, 'remove'>>;

/** A game as its editor holds it and the practice world keeps it. Never changed: each edit makes another. */
export interface GameFile {
  title: string;
  blurb: string;
  objects: readonly Placed[];
  rules: readonly Rule[];
  player: PlayerSettings;
  world: WorldSettings;
  score: ScoreSettings;
  hud: HudSettings;
  meters: readonly Meter[];
}

export const MOST_OBJECTS = 2_000;
export const MOST_RULES = 40;
export const MOST_METERS = 4;

export const emptyGame = (title = 'New game'): GameFile => ({
  title,
  blurb: '',
  objects: [],
  rules: [],
  player: { view: 'third', speed: 7, jump: 9, jumps: 1, spawn: [0, 0, 0] },
  world: { sky: 'day', ground: true, groundStyle: 'grass', killY: -12 },
  score: { mode: 'points', goal: 0, label: 'POINTS' },
  hud: { timer: false, gifters: true, pops: true },
  meters: [],
});
