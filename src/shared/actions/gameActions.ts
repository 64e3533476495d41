import type { AnimationId, CustomAction } from '../records/actions.ts';
import type { ActionId, GiftId } from '../records/bindings.ts';

export type EffectKind = CustomAction['effect'];

/**
 * The name of an icon's drawing. It is the animation's id, unless another game has a different icon with the
 * same id.
 */
export type IconKey = string;

/** The actions of one game, in the order in which Studio lists them. */
export interface GameActions {
  builtIn: Readonly<Record<ActionId, BuiltInActionDefinition>>;
  /**
   * The animations that the streamer can use for their own actions. Missing if the streamer can't create
   * actions in this game.
   */
  customAnimations?: Readonly<Record<AnimationId, CustomAnimationOptions>>;
  /**
   * The icons of animations, by animation id. Only contains animations whose icon has another name than the
   * animation.
   */
  iconKeys?: Readonly<Record<AnimationId, IconKey>>;
}

export interface BuiltInActionDefinition {
  /** The id of the gift that fires the action before the streamer has chosen another. */
  defaultGiftId?: GiftId;
  /** Instead of a gift: how many likes of all viewers together fire the action. */
  defaultLikes?: number;
  /** Instead of a gift: every new follower fires the action. */
  firesOnFollow?: true;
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
  animationId?: AnimationId;
  /** Studio marks the action as new. */
  isNew?: true;
  /** Widgets can't fire this action. It only works right after another action, for instance as a rescue. */
  isHiddenInStudio?: true;
}

export interface CustomAnimationOptions {
  /** The initial amount of an action with this animation, if it isn't the effect's default amount. */
  amount?: number;
}
