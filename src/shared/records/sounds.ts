export interface SoundLibraryItem {
  id: string;
  /** The shown name; at most 60 characters */
  name: string;
  /** Name of the audio file in the sounds folder of the user-data folder */
  file: string;
}

export interface SoundTrigger {
  /** One of soundTriggerTypes, in this picker order: gift, anygift, likes, likesUser, follow, followGoal */
  type: 'gift' | 'anygift' | 'likes' | 'likesUser' | 'follow' | 'followGoal';
  /** TikTok gift id; a new extra rule starts with 5655 */
  giftId?: number;
  /** Coin minimum of one gift event, 0..1,000,000; default 0; 0 to 1,000,000 */
  minCoins?: number;
  /** Every N likes (of everyone / of one viewer) or every N new followers, 1..1,000,000; default 100; 1 to 1,000,000 */
  threshold?: number;
}

export interface SoundRule {
  /** "r_" + the current time in milliseconds in base 36 + "_" + 4 random base-36 characters; unique in the list */
  id: string;
  /** "*" (applies whatever game runs) or one game id, including "playground" */
  gameId: string;
  /** present: an action sound of action actionId of game gameId (a built-in action, a custom action, or a Playground action id of the form pg.docId.id); absent: an extra rule */
  actionId?: string;
  /** "pack:" + a pack id, "builtin:" + a synth recipe id, the id of a SoundLibraryItem, or "" for no sound (extra rules only) */
  soundId: string;
  /** Percent of full loudness; new rules 100; 0 to 100; default 100 */
  volume: number;
  /** Shortest gap in milliseconds between two plays of this rule on one surface; new rules 400; at least 0; default 400 */
  cooldownMs: number;
  /** What fires the rule (for an action sound: the action's trigger when the rule was made) */
  trigger: SoundTrigger;
  /** Never written by the panel; shown for an unavailable rule whose action cannot be named */
  label?: string;
}

export interface SoundsState {
  /** Sound files that the user owns */
  library: SoundLibraryItem[];
  /** Stored as the page sends them */
  rules: SoundRule[];
}

export interface SoundEngineRule {
  /** The SoundRule id (the engine's cooldown runs per id) */
  id: string;
  /** {type, giftId?, threshold?, minCoins?}: a SoundTrigger; for an action sound, the action's current binding in that form */
  trigger: SoundTrigger;
  /** A ZLSynth recipe id (the soundId after "builtin:") */
  synth?: string;
  /** A ZLPack id (the soundId after "pack:") */
  pack?: string;
  /** Where the library file is fetched: a file URL, or "/sfx/" + the URI-encoded file name */
  url?: string;
  /** The rule's volume divided by 100; 0 to 1 */
  volume: number;
  /** The rule's cooldown; at least 0 */
  cooldownMs: number;
}

export interface SoundConfig {
  /** The compiled rules in stored order */
  rules: SoundEngineRule[];
}

export interface SoundPlayRequest {
  synth?: string;
  pack?: string;
  url?: string;
  volume: 1;
}
