import { type CountedEvent, type EventsOfViewer, triggerTypeOf } from '../../shared/actions/triggerTypes.ts';
import { normaliseBindingValue } from '../../shared/bindingValues.ts';

/**
 * What fires each action, by action id, e.g. `{ cheer: { type: 'likes', threshold: 100 } }`. The values are
 * not validated.
 */
export type Bindings = Readonly<Record<string, unknown>>;

/**
 * An action whose threshold was reached, and how often. Example: 250 likes at once reach a threshold of 100
 * twice.
 */
export type ReachedThreshold = [actionId: string, times: number];

type StoredTrigger = NonNullable<ReturnType<typeof normaliseBindingValue>>;

const getThreshold = (trigger: StoredTrigger) => ('threshold' in trigger ? trigger.threshold : 1);

/**
 * Returns the key of an action's count, e.g. "likes 100 cheer". It contains the trigger and the threshold, so
 * that counting starts at 0 when the streamer changes one of them.
 */
const countKeyOf = (actionId: string, trigger: StoredTrigger) =>
  `${trigger.type} ${getThreshold(trigger)} ${actionId}`;

/** Counts the stream's events for actions with a counted trigger, e.g. one that fires for every 100 likes. */
export class BindingCounters {
  /** The counts, by `countKeyOf` and then by viewer. The viewer "" stands for all viewers together. */
  readonly #countsByKey = new Map<string, Map<string, number>>();

  reset(): void {
    this.#countsByKey.clear();
  }

  /**
   * Deletes the counts of actions whose trigger or threshold has changed. Without this, an old count would
   * continue when the streamer changes the trigger back.
   */
  deleteOutdatedCounts(bindings: Bindings): void {
    const currentKeys = new Set(
      Object.entries(bindings).map(([actionId, value]) => {
        const trigger = normaliseBindingValue(value);
        return trigger && countKeyOf(actionId, trigger);
      }),
    );
    for (const key of this.#countsByKey.keys()) if (!currentKeys.has(key)) this.#countsByKey.delete(key);
  }

  /** Adds the events to the counts of all actions whose trigger counts them. */
  countEvents(
    eventType: CountedEvent,
    { count, sender }: EventsOfViewer,
    bindings: Bindings,
  ): ReachedThreshold[] {
    const added = Math.max(1, Math.floor(Number(count)) || 1);
    const viewer = sender.trim() || 'anon';
    return Object.entries(bindings).flatMap(([actionId, value]): ReachedThreshold[] => {
      const trigger = normaliseBindingValue(value);
      const { countedEvent, isPerViewer } = triggerTypeOf(trigger?.type);
      if (!trigger || countedEvent !== eventType) return [];
      const times = this.#addToCount(actionId, trigger, isPerViewer ? viewer : '', added);
      return times > 0 ? [[actionId, times]] : [];
    });
  }

  /**
   * Adds to a viewer's count. Returns how often this reached the threshold. The remainder is kept for the
   * next time.
   */
  #addToCount(actionId: string, trigger: StoredTrigger, viewer: string, added: number): number {
    const key = countKeyOf(actionId, trigger);
    const threshold = getThreshold(trigger);
    const counts = this.#countsByKey.get(key) ?? new Map<string, number>();
    this.#countsByKey.set(key, counts);
    const sum = (counts.get(viewer) ?? 0) + added;
    const remainder = sum % threshold;
    // Delete counts of 0 to save memory: thousands of viewers may like a stream.
    if (remainder === 0) counts.delete(viewer);
    else counts.set(viewer, remainder);
    return (sum - remainder) / threshold;
  }
}
