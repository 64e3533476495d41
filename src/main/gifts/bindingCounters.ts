import { normaliseBindingValue } from '../../shared/bindingValues.ts';
import type { ThresholdTrigger } from '../../shared/records/bindings.ts';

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

/**
 * Returns the key of an action's count, e.g. "likes 100 cheer". It contains the trigger and the threshold, so
 * that counting starts at 0 when the streamer changes one of them.
 */
const countKeyOf = (actionId: string, { type, threshold }: ThresholdTrigger) =>
  `${type} ${threshold} ${actionId}`;

/**
 * Counts likes and follows for actions that need a certain number of them, e.g. an action that fires for
 * every 100 likes.
 */
export class BindingCounters {
  /** The counts, by `countKeyOf` and then by viewer. The viewer "" stands for all viewers together. */
  readonly #likeAndFollowCounts = new Map<string, Map<string, number>>();

  reset(): void {
    this.#likeAndFollowCounts.clear();
  }

  /**
   * Deletes the counts of actions whose trigger or threshold has changed. Without this, an old count would
   * continue when the streamer changes the trigger back.
   */
  deleteOutdatedCounts(bindings: Bindings): void {
    const currentKeys = new Set(
      Object.entries(bindings).map(([actionId, value]) => {
        const binding = normaliseBindingValue(value);
        return binding && 'threshold' in binding ? countKeyOf(actionId, binding) : '';
      }),
    );
    for (const key of this.#likeAndFollowCounts.keys())
      if (!currentKeys.has(key)) this.#likeAndFollowCounts.delete(key);
  }

  onLike(bindings: Bindings, likeCount: unknown, sender: string): ReachedThreshold[] {
    const likes = Math.max(1, Math.floor(Number(likeCount)) || 1);
    const viewer = sender.trim() || 'anon';
    return findReachedThresholds(bindings, (actionId, binding) => {
      if (binding?.type === 'likes') return this.#addToCount(actionId, binding, '', likes);
      return binding?.type === 'likesUser' ? this.#addToCount(actionId, binding, viewer, likes) : 0;
    });
  }

  onFollow(bindings: Bindings): ReachedThreshold[] {
    return findReachedThresholds(bindings, (actionId, binding) => {
      if (binding?.type === 'follow') return 1;
      return binding?.type === 'followGoal' ? this.#addToCount(actionId, binding, '', 1) : 0;
    });
  }

  /**
   * Adds to a viewer's count. Returns how often this reached the threshold. The remainder is kept for the
   * next time.
   */
  #addToCount(actionId: string, binding: ThresholdTrigger, viewer: string, added: number): number {
    const key = countKeyOf(actionId, binding);
    const counts = this.#likeAndFollowCounts.get(key) ?? new Map<string, number>();
    this.#likeAndFollowCounts.set(key, counts);
    const sum = (counts.get(viewer) ?? 0) + added;
    const remainder = sum % binding.threshold;
    // Delete counts of 0 to save memory: thousands of viewers may like a stream.
    if (remainder === 0) counts.delete(viewer);
    else counts.set(viewer, remainder);
    return (sum - remainder) / binding.threshold;
  }
}

/** Calls `addToCount` for each action, and returns the actions whose threshold was reached. */
function findReachedThresholds(
  bindings: Bindings,
  addToCount: (actionId: string, binding: ReturnType<typeof normaliseBindingValue>) => number,
): ReachedThreshold[] {
  return Object.entries(bindings)
    .map(([actionId, value]): ReachedThreshold => [
      actionId,
      addToCount(actionId, normaliseBindingValue(value)),
    ])
    .filter(([, times]) => times > 0);
}
