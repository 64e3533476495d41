import type { Fields } from '../fields.ts';

export interface SoundLibraryItem {
  id: string;
  /** At most 60 characters */
  name: string;
  /** In the sounds folder */
  file: string;
}

export interface SoundTrigger {
  type: 'gift' | 'anygift' | 'likes' | 'likesUser' | 'follow' | 'followGoal';
  giftId?: number;
  /** Of one gift event, 0 to 1,000,000 */
  minCoins?: number;
  /** Every so many likes or followers, 1 to 1,000,000 */
  threshold?: number;
}

export interface SoundRule {
  /** "r_" + the current time in milliseconds in base 36 + "_" + 4 random base-36 characters; unique in the list */
  id: string;
  /** "*" (applies whatever game runs) or one game id, including "playground" */
  gameId: string;
  /** Missing when the sound belongs to no action */
  actionId?: string;
  /** "pack:" + a pack id, "builtin:" + a synth recipe id, the id of a SoundLibraryItem, or "" for no sound (extra rules only) */
  soundId: string;
  /** Percent */
  volume: number;
  /** Shortest gap in milliseconds between two plays of this rule on one surface; new rules 400; at least 0; default 400 */
  cooldownMs: number;
  trigger: SoundTrigger;
  /** Never written by the panel; shown for an unavailable rule whose action cannot be named */
  label?: string;
}

export interface SoundsState {
  library: SoundLibraryItem[];
  rules: SoundRule[];
}

/** As it is kept: a file and the account's copy may hold anything, also what a later version has added. */
export interface StoredSounds {
  library: readonly Fields[];
  rules: readonly Fields[];
}

export interface SoundEngineRule {
  /** Of its `SoundRule` */
  id: string;
  trigger: SoundTrigger;
  /** A ZLSynth recipe id (the soundId after "builtin:") */
  synth?: string;
  /** A ZLPack id (the soundId after "pack:") */
  pack?: string;
  /** Where the library file is fetched: a file URL, or "/sfx/" + the URI-encoded file name */
  url?: string;
  /** 0 to 1 */
  volume: number;
  cooldownMs: number;
}

export interface SoundConfig {
  rules: SoundEngineRule[];
}

export interface SoundPlayRequest {
  synth?: string;
  pack?: string;
  url?: string;
  /** 0 to 1 */
  volume: number;
}
