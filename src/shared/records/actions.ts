import type { CountBinding, FollowBinding } from './bindings.ts';

export interface CustomAction {
  /** required, kept unchanged (no pattern, no length limit; duplicates are not removed) */
  id: string;
  /** The given label cut to 60 characters; the id when the label is not a text; at most 60 characters */
  label: string;
  /** required, kept unchanged: the animation the game plays */
  anim: string;
  /** required, one of damage, heal, reset, rewind, up, down, winplus, winminus, build, destroy, steal, trigger */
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
  /** rounded, clamped to 0 … 99,000,000,000; missing or not a number gives 0; 0 to 99,000,000,000; default 0 */
  amount: number;
  /** Kept only when exactly 0 or 1 (the side of a team game) */
  side?: 0 | 1;
  /** The gift that fires it: a positive whole number read from the value, else null */
  giftId: number | null;
  /** Read with normaliseBindingValue and kept only when it is a non-gift binding value: {type: "follow"} or {type: "likes" | "likesUser" | "followGoal", threshold 1 … 1,000,000}; a gift trigger or an invalid one is left out */
  trigger?: CountBinding | FollowBinding;
  /** True only when effect is heal or up and the given value is exactly true */
  dynamic: boolean;
  /** Only when dynamic: rounded and clamped to 1 … 50; missing, not a number, or rounding to zero gives 10; 1 to 50; default 10 */
  dynamicStrength?: number;
}

export interface ActionOverride {
  /** rounded, clamped to 0 … 99,000,000,000; missing or not a number gives 0; 1 to 99,000,000,000 */
  amount: number;
  /** True only when effect is heal or up and the given value is exactly true */
  dynamic?: boolean;
  /** Only when dynamic: rounded and clamped to 1 … 50; missing, not a number, or rounding to zero gives 10; 1 to 50 */
  dynamicStrength?: number;
}

export interface GameActionsRecord {
  /** In order; not limited in number; default [] */
  customs: CustomAction[];
  /** By built-in action id; default {} */
  overrides: Record<string, ActionOverride>;
}

export interface WidgetFireRequest {
  /** The game the widget fires for; at most 64 characters */
  gameId: string;
  /** The action to fire; at most 96 characters */
  actionId: string;
  /** The widget's kind; at most 32 characters */
  src: string;
  /** The fire key: widget kind, widget instance id and event key joined by colons; optional; at most 256 characters */
  key?: string;
  /** The viewer whose gift won the outcome; optional; at most 64 characters */
  sender?: string;
  /** The widget's cool-down in ms: a finite number, else 0, clamped to 0..15,000; 0 to 15,000 */
  cool?: number;
}

export interface WidgetFireReply {
  key: string;
  /** True when the action fired or the request was a duplicate of one that did */
  ok: boolean;
  /** "" when ok */
  reason: '' | 'bad-request' | 'no-game' | 'other-game';
}

export interface WidgetFireNotice {
  ok: boolean;
  /** "" when ok */
  reason: '' | 'bad-request' | 'no-game' | 'other-game';
  gameId: string;
  actionId: string;
  runningGameId: string | null;
  src: string;
}

export interface ActionTestRequest {
  /** Nothing happens unless it is the running game */
  gameId: string;
  /** Fires that action */
  actionId?: string;
  /** Without an action id: injects a test gift; at least 1 */
  giftId?: number;
  /** 1 to 100; default 1 */
  count?: number;
}

export interface ActionFire {
  actionId: string;
  /** Widget fires only */
  source?: 'widget';
  /** Widget fires with a sender only */
  sender?: string;
  /** Panel tests only */
  test?: true;
}

export interface DynamicTrigger {
  type: 'gift' | 'likes' | 'likesUser' | 'followGoal' | 'follow';
  /** Type "gift": required; 1 to 9,007,199,254,740,991 */
  giftId?: number;
  /** Type "gift": present when not empty; at most 48 characters */
  giftName?: string;
  /** "likes" and "likesUser": 1 to 1,000,000, default 100; "followGoal": 1 to 100,000, default 10 */
  count?: number;
}

export interface DynamicAction {
  /** "pg.", the set's docId, ".", and a local id of 1 to 40 characters from A-Z, a-z, 0-9, "_" and "-"; unique within the set */
  id: string;
  /** Clean text (below), at most 48 characters; may be "" */
  label: string;
  /** "help", "hurt" or "special"; anything else becomes "special"; default "special" */
  kind: 'help' | 'hurt' | 'special';
  /** One of the 21 verbs below, or "" */
  does:
    | ''
    | 'score'
    | 'move'
    | 'reset'
    | 'respawn'
    | 'freeze'
    | 'spawn'
    | 'message'
    | 'sound'
    | 'win'
    | 'shake'
    | 'grow'
    | 'emote'
    | 'speed'
    | 'gravity'
    | 'weather'
    | 'sky'
    | 'rescue'
    | 'meter'
    | 'show'
    | 'hide'
    | 'toggle';
  /** A DynamicTrigger */
  trigger: DynamicTrigger;
  /** 1 to 3 further effects; present only when above 0 */
  more?: number;
  /** true; present only when more is present and the declaration's mystery was exactly true */
  mystery?: true;
}

export interface DynamicActionSet {
  gameId: 'playground';
  /** 1 to 40 characters from a-z, 0-9 and "-" */
  docId: string;
  /** The docId when empty; at most 48 characters */
  title: string;
  /** At most 40 entries */
  actions: DynamicAction[];
}

export interface BindingsChanged {
  gameId: string;
}
