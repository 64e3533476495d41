/**
 * What a game is, in pictures: its covers are drawn from this, and its store
 * texts, actions and stickers are worded from it, so that all tell one story.
 */
export interface GameSheet {
  readonly hero: string;
  /** What the player does, as a sentence that begins with the hero. */
  readonly does: string;
  readonly place: string;
  readonly goal: string;
  /** What the streamer does; where the viewers run the game, what is left to do beside it. */
  readonly controls: string;
  /** What the number on screen counts, as it reads after a number. */
  readonly counts?: string;
  /** The game's own settings by the names that texts quote, with what each decides or its first value. */
  readonly settings: Readonly<Record<string, string>>;
  /**
   * What viewers set off, by action id. In a game of two teams the id stands
   * without its ending. In a cleaning game whatever makes the mess smaller helps.
   */
  readonly helps?: Readonly<Record<string, string>>;
  readonly hurts?: Readonly<Record<string, string>>;
  readonly resets?: Readonly<Record<string, string>>;
  /** Neither good nor bad by themselves. */
  readonly twists?: Readonly<Record<string, string>>;
  /** By the action id of the rescue. */
  readonly rescues?: Readonly<Record<string, Rescue>>;
  /** From the top of the sky down to the horizon. */
  readonly sky: readonly [string, string, string];
  readonly ground: string;
  /** The hero's color first. */
  readonly colors: readonly string[];
  /** The idea of the 16:9 cover and of the 3:4 cover. */
  readonly landscape: string;
  readonly portrait: string;
}

/** Sent in time, it brings back exactly what was lost. */
export interface Rescue {
  /** The action id of the reset; `fuse` when it is the end of the fuse. */
  readonly undoes: string;
  /** How long it may take, unless the streamer sets another time. */
  readonly seconds: number;
  /** What it does while nothing is lost; without this, nothing. */
  readonly otherwise?: string;
}
