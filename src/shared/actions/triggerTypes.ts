/** The events of the stream that triggers count, by the channel on which pages get them. */
export type CountedEvent = 'tiktok:like' | 'tiktok:follow';

/** Events that the launcher has received at once, such as 15 likes of a viewer. */
export interface EventsOfViewer {
  /** Default 1. */
  count?: number;
  /** The viewer's unique TikTok name, without "@". */
  sender: string;
}

interface TriggerTypeDefinition {
  type: string;
  /** The name in Studio's list. `label`, `unit` and `hint` are shown in English in all languages. */
  label: string;
  /**
   * The unit of the threshold, which is how many events fire the action. Missing if there is no threshold:
   * every event fires it.
   */
  unit?: string;
  hint: string;
  /** The threshold before the streamer enters another. Default 1. */
  initialThreshold?: number;
  /** Missing for gifts, which games match to their actions by themselves. */
  countedEvent?: CountedEvent;
  /** The events of each viewer are counted separately. Otherwise, those of all viewers are added up. */
  isPerViewer?: true;
  /** Tells AI assistants when the trigger fires. */
  textForAssistants?: string;
}

const giftTriggerType = {
  type: 'gift',
  label: 'Gift',
  hint: 'Fires when this gift is sent.',
} as const satisfies TriggerTypeDefinition;

/** All triggers but gifts. The launcher counts their events and fires the actions. */
export const countedTriggerTypes = [
  {
    type: 'likes',
    label: 'Likes',
    unit: 'likes',
    hint: 'Fires every N likes from everyone combined.',
    countedEvent: 'tiktok:like',
    // The number applies at once. A low one would fire the action while the streamer is still entering another.
    initialThreshold: 100,
    textForAssistants: 'every N likes from everyone',
  },
  {
    type: 'likesUser',
    label: 'Likes/viewer',
    unit: 'likes',
    hint: 'Fires every N likes from the same viewer.',
    countedEvent: 'tiktok:like',
    isPerViewer: true,
    initialThreshold: 100,
    textForAssistants: 'every N likes from one viewer',
  },
  {
    type: 'follow',
    label: 'Follow',
    hint: 'Fires on every new follower.',
    countedEvent: 'tiktok:follow',
    textForAssistants: 'every new follower',
  },
  {
    type: 'followGoal',
    label: 'Follow goal',
    unit: 'follows',
    hint: 'Fires every N new followers.',
    countedEvent: 'tiktok:follow',
    textForAssistants: 'every N new followers',
  },
] as const satisfies readonly (TriggerTypeDefinition & { countedEvent: string; textForAssistants: string })[];

export const countedEvents: readonly CountedEvent[] = countedTriggerTypes.map(
  ({ countedEvent }) => countedEvent,
);

type CountedTriggerType = (typeof countedTriggerTypes)[number];
type ThresholdType = Extract<CountedTriggerType, { unit: string }>['type'];

/**
 * A trigger whose events the launcher counts. Examples: `{ type: 'likes', threshold: 100 }` fires the action
 * every 100 likes, `{ type: 'follow' }` at every follow.
 */
export type CountedTrigger =
  | { type: ThresholdType; /** 1 to 1,000,000. */ threshold: number }
  | { type: Exclude<CountedTriggerType['type'], ThresholdType> };

export interface TriggerType extends TriggerTypeDefinition {
  type: 'gift' | CountedTrigger['type'];
}

/** What can fire an action, in the order in which Studio lists it. */
export const triggerTypes: readonly TriggerType[] = [giftTriggerType, ...countedTriggerTypes];

/** Returns the gift if the type is unknown. */
export const triggerTypeOf = (type: unknown): TriggerType =>
  triggerTypes.find((triggerType) => triggerType.type === type) ?? giftTriggerType;

export const isCountedTriggerType = (type: unknown): type is CountedTrigger['type'] =>
  triggerTypeOf(type).countedEvent !== undefined;

export const hasThreshold = (type: unknown): type is ThresholdType => triggerTypeOf(type).unit !== undefined;

export const createCountedTrigger = (type: CountedTrigger['type'], threshold: number): CountedTrigger =>
  hasThreshold(type) ? { type, threshold } : { type };
