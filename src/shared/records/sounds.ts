import type { TriggerType } from '../actions/triggerTypes.ts';
import type { UnknownRecord } from '../fields.ts';

/**
 * A volume as it is stored and set: 100 is full volume. TypeScript refuses it where a `PlaybackVolume` is
 * expected, and the other way round. Plain numbers can be used as either.
 */
export type VolumeInPercent = number & { unit?: 'percent' };
/** A volume as browsers use it: 1 is full volume. */
export type PlaybackVolume = number & { unit?: 'share' };

/** A sound file that the streamer has added. */
export interface SoundLibraryItem {
  id: string;
  /** At most 60 characters. */
  name: string;
  /** The file's name in the sounds folder. */
  file: string;
}

/** What plays a sound. */
export interface SoundTrigger {
  /** "anygift" is any gift. The other triggers also fire actions. */
  type: 'anygift' | TriggerType['type'];
  giftId?: number;
  /** With "anygift": how many coins the gifts must be worth together, 0 to 1,000,000. */
  minCoins?: number;
  /** How many events, such as likes, play the sound once. 1 to 1,000,000. */
  threshold?: number;
}

/** When to play which sound. */
export interface SoundRule {
  /** "r_", the current time in ms in base 36, "_" and 4 random characters, for instance "r_lz3k9x1a_7f2q". */
  id: string;
  /** The game in which the rule applies, or "*" for all games. */
  gameId: string;
  /** The action with which the sound is played. Missing if the sound has its own trigger. */
  actionId?: string;
  /**
   * One of these:
   * - "pack:" and the id of a sound of the built-in sound pack
   * - "builtin:" and the id of a synthesized sound
   * - the id of a `SoundLibraryItem`
   * - "" for no sound, in rules without an action
   */
  soundId: string;
  volume: VolumeInPercent;
  /** The shortest time between two plays of this rule on one surface, in ms. Default 400. */
  cooldownMs: number;
  trigger: SoundTrigger;
  /**
   * The name to show if the rule's action no longer exists. The launcher shows this name, but never sets it.
   */
  label?: string;
}

export interface SoundsState {
  library: SoundLibraryItem[];
  rules: SoundRule[];
}

/**
 * `SoundsState` as it is saved, before it was validated. The entries may have fields that a later version of
 * the launcher has added.
 */
export interface UnvalidatedSounds {
  library: readonly UnknownRecord[];
  rules: readonly UnknownRecord[];
}

/** The id of a sound that the overlay pages synthesize themselves. */
type SynthesizedSoundId = string;
/** The id of a sound of the built-in sound pack. */
type SoundPackSoundId = string;
/** The URL of a sound file: a file URL, or "/sfx/" and the encoded file name. */
type SoundFileUrl = string;

/** Tells overlay pages to play a sound. Exactly one of `synth`, `pack` and `url` is set. */
export interface SoundPlayRequest {
  synth?: SynthesizedSoundId;
  pack?: SoundPackSoundId;
  url?: SoundFileUrl;
  volume: PlaybackVolume;
}

/** A `SoundRule` in the form that overlay pages get. These pages play its sound at each trigger. */
export interface SoundEngineRule extends SoundPlayRequest {
  /** The id of the `SoundRule`. */
  id: string;
  trigger: SoundTrigger;
  cooldownMs: number;
}

export interface SoundConfig {
  rules: SoundEngineRule[];
}
