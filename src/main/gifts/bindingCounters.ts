import { normaliseBindingValue } from '../../shared/bindingValue.ts';
import type { CountBinding } from '../../shared/records/bindings.ts';

/** Any stored values by action id. */
export type Bindings = Readonly<Record<string, unknown>>;

/** An action whose threshold was reached, and how many times. */
export type Reached = [actionId: string, times: number];

/** What an action counts is another count under another trigger or threshold. */
const keyOf = (actionId: string, { type, threshold }: CountBinding) => `${type} ${threshold} ${actionId}`;

/** Likes and follows on their way to the next firing of each action. */
export class BindingCounters {
  /** Under `keyOf`, then by viewer; "" for all of them together. */
  readonly #counts = new Map<string, Map<string, number>>();

  reset(): void {
    this.#counts.clear();
  }

  /** An action that has got another trigger or threshold begins anew: what it had counted could fire it many times. */
  settle(bindings: Bindings): void {
    const current = new Set(
      Object.entries(bindings).map(([actionId, value]) => {
        const binding = normaliseBindingValue(value);
        return binding && 'threshold' in binding ? keyOf(actionId, binding) : '';
      }),
    );
    for (const key of this.#counts.keys()) if (!current.has(key)) this.#counts.delete(key);
  }

  onLike(bindings: Bindings, count: unknown, sender: string): Reached[] {
    const likes = Math.max(1, Math.floor(Number(count)) || 1);
    const viewer = sender.trim() || 'anon';
    return reached(bindings, (actionId, binding) => {
      if (binding?.type === 'likes') return this.#step(actionId, binding, '', likes);
      return binding?.type === 'likesUser' ? this.#step(actionId, binding, viewer, likes) : 0;
    });
  }

  onFollow(bindings: Bindings): Reached[] {
    return reached(bindings, (actionId, binding) => {
      if (binding?.type === 'follow') return 1;
      return binding?.type === 'followGoal' ? this.#step(actionId, binding, '', 1) : 0;
    });
  }

  /** Adds to what a viewer has counted, and takes out the thresholds that this makes full. */
  #step(actionId: string, binding: CountBinding, viewer: string, added: number): number {
    const key = keyOf(actionId, binding);
    const counts = this.#counts.get(key) ?? new Map<string, number>();
    this.#counts.set(key, counts);
    const sum = (counts.get(viewer) ?? 0) + added;
    const left = sum % binding.threshold;
    // Nobody who has just been counted in full takes up room.
    if (left === 0) counts.delete(viewer);
    else counts.set(viewer, left);
    return (sum - left) / binding.threshold;
  }
}

function reached(
  bindings: Bindings,
  count: (actionId: string, binding: ReturnType<typeof normaliseBindingValue>) => number,
): Reached[] {
  return Object.entries(bindings)
    .map(([actionId, value]): Reached => [actionId, count(actionId, normaliseBindingValue(value))])
    .filter(([, times]) => times > 0);
}
