import type { AnimationId, CustomAction } from '../records/actions.ts';
import type { ActionId, GiftId } from '../records/bindings.ts';
import type { CountedTrigger } from './triggerTypes.ts';

export type EffectKind = CustomAction['effect'];

/**
 * The name of an icon's drawing. It is the animation's id, unless another game has a different icon with the
 * same id.
 */
export type IconKey = string;

/** The name of a sticker's file, without ".png". */
export type StickerFile = string;

/** The actions of one game. For a new game, `builtIn` is usually enough: everything else follows from it. */
export interface GameActions {
  /**
   * The actions, by id, in the order in which Studio lists them within each group. The ids are lower-case words
   * with underscores, such as `soggy_ink`. Don't rename an action later: streamers' settings contain its id.
   */
  builtIn: Readonly<Record<ActionId, BuiltInActionDefinition>>;
  /**
   * The animations that the streamer can use for their own actions. By default, these are the animations of
   * all actions with an effect, except for those that add or remove a win.
   *
   * Null if the streamer can't create actions in this game. Then Studio's page "Actions" only lists what
   * fires each action, without icons and without amounts that can be adjusted.
   */
  customAnimations?: Readonly<Record<AnimationId, CustomAnimationOptions>> | null;
  /**
   * The icons of animations, by animation id. By default, the icon has the animation's id. So animations of
   * several games with the same id share an icon, unless it is named here.
   */
  iconKeys?: Readonly<Record<AnimationId, IconKey>>;
  /** The folder in `src/overlays/stickers` with the game's stickers, if it isn't the game's id. */
  stickerFolder?: string;
  /**
   * The stickers, by the id of an animation or action. By default, each animation has the sticker
   * `<animation id>.png`, so this only contains exceptions. A null stands for the star. A file in another
   * folder has the folder before its name: `kite-loop/fist`.
   */
  stickerFiles?: Readonly<Record<string, StickerFile | null>>;
  /**
   * The streamer can choose the stickers of `customAnimations` for the cards of a widget. These are further
   * stickers to choose from. If a sticker belongs to no action, its label is the text `stickers.<file>` in
   * `actions.json`.
   */
  extraStickers?: readonly StickerFile[];
}

export interface BuiltInActionDefinition {
  /** The id of the gift that fires the action before the streamer has chosen another. */
  defaultGiftId?: GiftId;
  /** Fires the action instead of a gift, such as `{ type: 'likes', threshold: 20 }` or `{ type: 'follow' }`. */
  defaultTrigger?: CountedTrigger;
  /**
   * What the action does to the number on the screen:
   * - `heal`, `damage`: adds to the number, subtracts from it
   * - `up`, `down`: the same, but Studio's texts speak of climbing platforms
   * - `build`, `destroy`: the same, but Studio's texts speak of blocks and dynamite
   * - `steal`: takes from one team and gives to the other
   * - `reset`, `rewind`: sets the number to 0, or to the last checkpoint
   * - `winplus`, `winminus`: adds or removes a win
   * - `trigger`: leaves the number as it is, and has no amount
   *
   * Missing for actions that the streamer can't adjust, mostly rescues.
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
