/**
 * The facts about a game that its pictures and texts need: hero, place, goal and actions. Covers, stickers
 * and store texts are all made from this fact sheet, so that they tell the same story.
 */
export interface GameFactSheet {
  readonly hero: string;
  /** What the player does: a sentence that starts with the hero. */
  readonly gameplay: string;
  readonly place: string;
  readonly goal: string;
  /** How the streamer plays. In games that the viewers play by themselves, what the streamer can still do. */
  readonly controls: string;
  /** What the number on the screen counts, in the form that follows a number. */
  readonly countedThing?: string;
  /**
   * The game's own settings. The keys are the names that texts mention; the values say what a setting does,
   * or its default.
   */
  readonly settings: Readonly<Record<string, string>>;
  /**
   * The actions that help the player, by action id. In a game of two teams, the ids are written without the
   * team's ending, `_a` or `_b`. In a cleaning game, all actions that remove dirt help.
   */
  readonly helpfulActions?: Readonly<Record<string, string>>;
  /** The actions that make the game harder. */
  readonly harmfulActions?: Readonly<Record<string, string>>;
  /** The actions that destroy the player's progress. */
  readonly resetActions?: Readonly<Record<string, string>>;
  /** Actions that are neither good nor bad. */
  readonly neutralActions?: Readonly<Record<string, string>>;
  /** Actions that undo a reset, by action id. */
  readonly rescueActions?: Readonly<Record<string, Rescue>>;
  /** The colours of the sky, from the top down to the horizon. */
  readonly skyColours: readonly [string, string, string];
  readonly groundColour: string;
  /** The picture's main colours. The first one is the hero's. */
  readonly mainColours: readonly string[];
  /** What the wide and the tall cover show. */
  readonly landscapeCoverIdea: string;
  readonly portraitCoverIdea: string;
}

/** An action that undoes a reset if it arrives in time. */
export interface Rescue {
  /**
   * The action id of the reset that this rescue undoes, or `fuse` if the rescue stops a burning fuse (the
   * countdown to a reset).
   */
  readonly undoes: string;
  /** The time in which the action must arrive, in seconds. The streamer can change it. */
  readonly seconds: number;
  /** What the action does if nothing has been lost. By default, nothing. */
  readonly otherwise?: string;
}
