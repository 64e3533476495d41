import type { CustomAction } from '../records/actions.ts';

export type EffectKind = CustomAction['effect'];

/** The actions of one game, in the order in which Studio lists them. */
export interface GameActions {
  /** By action id. */
  builtIn: Readonly<Record<string, BuiltInActionRow>>;
  /**
   * The animations that the streamer can use for their own actions, by animation id (`anim`). Missing if the
   * streamer can't create actions in this game.
   */
  customAnimations?: Readonly<Record<string, CustomAnimationOptions>>;
  /**
   * The icon's key for each animation whose id isn't the key. This is needed if another game has a different
   * icon with the same id.
   */
  iconKeys?: Readonly<Record<string, string>>;
}

export interface BuiltInActionRow {
  /** The id of the gift that fires the action before the streamer has chosen another. */
  giftId?: number;
  /** Instead of a gift: how many likes of all viewers together fire the action. */
  likes?: number;
  /** Instead of a gift: every new follower fires the action. */
  follow?: true;
  /**
   * What the action does, such as "damage". Missing for actions that the streamer can't adjust, mostly
   * rescues.
   */
  effect?: EffectKind;
  /** How strong the effect is, in the game's unit, for instance in blocks. The streamer can change it. */
  amount?: number;
  /**
   * In Studio, the streamer can choose that the effect grows with the distance to the goal, instead of always
   * having the same amount.
   */
  dynamicOptional?: true;
  /** The id of the animation, if it isn't the action's id. Several actions can have the same animation. */
  animationId?: string;
  /** Studio marks the action as new. */
  isNew?: true;
  /** Widgets can't fire this action. It only works right after another action, for instance as a rescue. */
  isHiddenInStudio?: true;
}

export interface CustomAnimationOptions {
  /** The initial amount of an action with this animation, if it isn't the effect's default amount. */
  amount?: number;
}
