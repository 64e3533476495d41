import type { CountedTrigger } from '../actions/triggerTypes.ts';

/** The id of one of a game's animations, such as "dragon". */
export type AnimationId = string;

/** An action that the streamer has created. It plays one of the game's animations. */
export interface CustomAction {
  id: string;
  /** At most 60 characters. */
  label: string;
  /** The id of the animation that the game plays. */
  anim: AnimationId;
  /** How strong the effect is, for instance how many points the game takes away. 0 to 99,000,000,000. */
  amount: number;
  /** The gift that fires the action. Null if there is none. */
  giftId: number | null;
  /** If set, this trigger fires the action instead of the gift. */
  trigger?: CountedTrigger;
  /** The team that the action is for. Only in games with two teams. */
  side?: 0 | 1;
  /**
   * The effect grows with the distance to the game's goal, instead of always having the same amount. Only for
   * the effects "heal" and "up".
   */
  dynamic: boolean;
  /** With `dynamic`: how strongly the effect grows with the distance to the goal, 1 to 50. 10 is normal. */
  dynamicStrength?: number;
  effect:
    | 'damage'
    | 'heal'
    | 'reset'
    | 'rewind'
    | 'up'
    | 'down'
    | 'winplus'
    | 'winminus'
    | 'build'
    | 'destroy'
    | 'steal'
    | 'trigger';
}

/** The streamer's changes to the amount of a built-in action. */
export interface ActionOverride {
  /** Replaces the action's amount. 1 to 99,000,000,000. */
  amount: number;
  /** The effect grows with the distance to the goal, see `CustomAction`. */
  dynamic?: boolean;
  /** With `dynamic`: how strongly the effect grows with the distance to the goal, 1 to 50. 10 is normal. */
  dynamicStrength?: number;
}

/** The streamer's own actions in one game, and their changes to the built-in ones. */
export interface GameActionsRecord {
  customs: CustomAction[];
  /** By the id of the built-in action. */
  overrides: Record<string, ActionOverride>;
}

/** The kind of a widget, such as "wheel". */
type WidgetKind = string;
/**
 * Identifies what a widget has decided, such as one prize of a wheel: the widget's kind, its instance id and
 * an event key, joined by colons.
 */
type OutcomeKey = string;
/** The id of one of the open pages that show the same widget. */
type WidgetCopyId = string;
/** The id of a `WidgetFireRequest`. */
type FireRequestId = string;
/** The time during which another request counts as a duplicate, in ms. */
type CooldownMs = number;
/** The id of a widget in a scene. */
type SceneElementId = string;

/**
 * A widget's request to run an action of the game, for instance when a wheel stops at a prize. The same
 * widget may be open on several pages, its copies. All copies request the same outcome, but the game must run
 * it only once: `src/main/gifts/duplicateWidgetActionFilter.ts` explains how.
 */
export interface WidgetFireRequest {
  /**
   * The action to run. At most 96 characters. Missing if this copy of the widget requests no action, and only
   * reports that it is open.
   */
  actionId?: string;
  /** The game that the widget was set up for. At most 64 characters. */
  gameId: string;
  /** The name of the viewer who has caused the action, for instance with a gift. At most 64 characters. */
  sender?: string;
  /** The widget's kind, such as "wheel". At most 32 characters. */
  src: WidgetKind;
  /**
   * Identifies the outcome: the widget's kind, its instance id and an event key, joined by colons. Requests
   * with the same key are for the same outcome, so the action runs only once. At most 256 characters.
   */
  key?: OutcomeKey;
  /**
   * The id of the widget's element in the scene, and what the widget counts. `key` changes with every setting
   * of the widget, this id doesn't.
   */
  element?: SceneElementId;
  /**
   * The cool-down of the outcome in ms, 0 to 15,000. Another request within this time counts as a duplicate.
   */
  cool?: CooldownMs;
  /**
   * The id of the copy that sends this request. Only set if the outcome depends on what the copy itself has
   * counted, such as likes. Copies may have counted different numbers, so the launcher lets only one of them
   * run the action.
   */
  copy?: WidgetCopyId;
  /** How long this copy of the widget has been counting, in ms. 0 while its page is hidden. */
  countedMs?: number;
  /** A random id for this request. The reply repeats it in `to`. */
  ask?: FireRequestId;
  /**
   * The outcome follows from one event, such as the prize that a gift has won, and can't happen again. So the
   * launcher remembers the key for longer.
   */
  once?: true;
}

/** The launcher's reply to a `WidgetFireRequest`. All copies of the widget receive it. */
export interface WidgetFireReply {
  /** The game has run the action, now or for an earlier request with the same key. */
  ok: boolean;
  /** Empty if `ok` is true. */
  reason: '' | 'bad-request' | 'no-game' | 'other-game';
  /**
   * The `key` of the request. If it ends after the widget's instance id, without an event key, the launcher
   * asks which copies of this widget are open.
   */
  key: OutcomeKey;
  /**
   * The `element` of the request. If the streamer has changed the widget's settings meanwhile, its keys have
   * changed, too, but not this id. So the widget still recognizes the reply.
   */
  element?: SceneElementId;
  /**
   * The `ask` of the request. If this is set, only the copy that has sent the request accepts the reply. If
   * `ok` is also false and `reason` is empty, the game runs the action for another copy.
   */
  to?: FireRequestId;
}

/** Tells Studio whether the game has run an action that a widget requested. */
export interface WidgetActionResult {
  actionId: string;
  gameId: string;
  src: WidgetKind;
  ok: boolean;
  /** Empty if `ok` is true. */
  reason: '' | 'bad-request' | 'no-game' | 'other-game';
  runningGameId: string | null;
}

/** The streamer has clicked a test button in Studio. */
export interface ActionTestRequest {
  /** The launcher ignores the test if another game is running. */
  gameId: string;
  /** The action to run. */
  actionId?: string;
  /** Without an `actionId`: the id of a gift that the game and the widgets get as a test. At least 1. */
  giftId?: number;
  /** How many gifts to send, 1 to 100. Default 1. */
  count?: number;
}

/** Tells the game to run an action. */
export interface ActionFire {
  actionId: string;
  /** Set if a widget has requested the action. */
  source?: 'widget';
  /** The viewer who caused the action in a widget, if there is one. */
  sender?: string;
  /** Set for a test from Studio. */
  test?: true;
}

/** The id of a game that was built in Playground: 1 to 40 characters of a-z, 0-9 and "-". */
export type PlaygroundGameId = string;

/** What fires an action of a Playground game before the streamer has changed it. */
export interface DynamicTrigger {
  type: 'gift' | 'likes' | 'likesUser' | 'followGoal' | 'follow';
  /** Only with type "gift". */
  giftId?: number;
  /** Only with type "gift". At most 48 characters. */
  giftName?: string;
  /**
   * How many likes or follows fire the action. For likes 1 to 1,000,000, default 100. For "followGoal" 1 to
   * 100,000, default 10.
   */
  count?: number;
}

/** Everything that a rule of a Playground game can do. */
export const PLAYGROUND_RULE_COMMANDS = [
  'score',
  'move',
  'reset',
  'respawn',
  'freeze',
  'spawn',
  'message',
  'sound',
  'win',
  'shake',
  'grow',
  'emote',
  'speed',
  'gravity',
  'weather',
  'sky',
  'rescue',
  'meter',
  'show',
  'hide',
  'toggle',
] as const;
type PlaygroundRuleCommand = (typeof PLAYGROUND_RULE_COMMANDS)[number];

/**
 * An action of a Playground game. The launcher doesn't know these actions beforehand: the running game
 * reports them.
 */
export interface DynamicAction {
  /**
   * "pg.", the `docId` of the set, "." and the rule's id, for instance "pg.my-game.rule-1". The rule's id has
   * 1 to 40 characters of A-Z, a-z, 0-9, "_" and "-".
   */
  id: string;
  /** At most 48 characters. May be empty. */
  label: string;
  kind: 'help' | 'hurt' | 'special';
  /** What the rule does. Empty if this launcher doesn't know it. */
  does: '' | PlaygroundRuleCommand;
  trigger: DynamicTrigger;
  /** How many more things the rule does after the first, 1 to 3. */
  more?: FurtherCommandCount;
  /** The game chooses one of the rule's effects at random, so Studio doesn't list them. */
  mystery?: PicksOneCommandAtRandom;
}

type FurtherCommandCount = number;
type PicksOneCommandAtRandom = true;

/** All actions of the Playground game that is running. */
export interface DynamicActionSet {
  /** The game's title, or else its `docId`. At most 48 characters. */
  title: string;
  /** The id of the game's document. */
  docId: PlaygroundGameId;
  gameId: 'playground';
  /** At most 40. */
  actions: DynamicAction[];
}

export interface BindingsChanged {
  gameId: string;
}
