import type { CustomAction } from '../records/actions.ts';

export type EffectKind = CustomAction['effect'];

/** What viewers can set off in one game, in the order in which panels list it. */
export interface GameActions {
  builtIn: Readonly<Record<string, ActionRow>>;
  /** The animations that a streamer's own actions can play, by the `anim` of the actions above. */
  custom?: Readonly<Record<string, CustomRow>>;
  /** Animations whose icon has another key, because other games draw theirs under the same name. */
  icons?: Readonly<Record<string, string>>;
}

export interface ActionRow {
  /** The gift that fires it until the streamer binds another. */
  gift?: number;
  /** In place of a gift: every so many likes of all viewers together. */
  likes?: number;
  /** In place of a gift: every new follower. */
  follow?: true;
  /** Without one the action is an event of its own, mostly a rescue, with nothing to set. */
  effect?: EffectKind;
  /** In the game's own unit; the streamer may change it. */
  amount?: number;
  /** The streamer may let it grow with the distance to the goal. */
  dynamicOptional?: true;
  /** Where it differs from the action's id: actions that look alike share one. */
  anim?: string;
  isNew?: true;
  /** Not offered to widgets: it answers another action and does nothing at any other time. */
  studioHidden?: true;
}

export interface CustomRow {
  /** What a new action starts with, where the usual amount of its effect would not do. */
  amount?: number;
}
