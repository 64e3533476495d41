/*
 * Describes the shape of a game and sets its limits and starting values. Objects and meters are
 * stored with their defaults filled in, so code that reads a game needn't know them. Rules and
 * objects refer to each other by id or tag, not by nesting.
 */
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

/** An object of a game, with the default values of everything that wasn't specified. */
export interface PlacedObject {
  id: string;
  shape: Shape;
  /**
   * Must name a known model if the shape is "model"; `addObjects` checks this.
   */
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

/**
 * The id is required here, as updates and deletions find a rule by it.
 */
export type Rule = PlaygroundRule & { id: string };
/**
 * All fields are present, because `changeMeters` puts the defaults beneath each change.
 */
export type Meter = Required<Omit<MeterChange, 'remove'>>;

/** A Playground game, as it is edited and saved. It is immutable: each edit creates another one. */
export interface GameFile {
  title: string;
  blurb: string;
  objects: readonly PlacedObject[];
  rules: readonly Rule[];
  player: PlayerSettings;
  world: WorldSettings;
  score: ScoreSettings;
  hud: HudSettings;
  meters: readonly Meter[];
}

export const MAX_OBJECTS = 2_000;
export const MAX_RULES = 40;
export const MAX_METERS = 4;

/**
 * Builds new lists and sections on each call, so two games never share them.
 */
export const createEmptyGame = (title = 'New game'): GameFile => ({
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
