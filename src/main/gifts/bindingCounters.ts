import { normaliseBindingValue } from '../../shared/bindingValue.ts';

/** Any stored values by action id. */
export type Bindings = Readonly<Record<string, unknown>>;

/** An action whose threshold was reached, and how many times. */
export type Reached = [actionId: string, times: number];

/** Adds to what is counted under a key, and takes out the thresholds that this makes full. */
function step(progress: Map<string, number>, key: string, added: number, threshold: number): number {
  const sum = (progress.get(key) ?? 0) + added;
  const left = sum % threshold;
  // Nobody who has just been counted in full takes up room.
  if (left === 0) progress.delete(key);
  else progress.set(key, left);
  return (sum - left) / threshold;
}

/** Likes and follows on their way to the next firing of each action. */
export class BindingCounters {
  readonly #likes = new Map<string, number>();
  /** By action, then by viewer. */
  readonly #likesOfViewers = new Map<string, Map<string, number>>();
  readonly #follows = new Map<string, number>();

  reset(): void {
    this.#likes.clear();
    this.#likesOfViewers.clear();
    this.#follows.clear();
  }

  onLike(bindings: Bindings, count: unknown, sender: string): Reached[] {
    const likes = Math.max(1, Math.floor(Number(count)) || 1);
    const viewer = sender.trim() || 'anon';
    return reached(bindings, (actionId, binding) => {
      if (binding?.type === 'likes') return step(this.#likes, actionId, likes, binding.threshold);
      if (binding?.type !== 'likesUser') return 0;
      const progress = this.#likesOfViewers.get(actionId) ?? new Map<string, number>();
      this.#likesOfViewers.set(actionId, progress);
      return step(progress, viewer, likes, binding.threshold);
    });
  }

  onFollow(bindings: Bindings): Reached[] {
    return reached(bindings, (actionId, binding) => {
      if (binding?.type === 'follow') return 1;
      return binding?.type === 'followGoal' ? step(this.#follows, actionId, 1, binding.threshold) : 0;
    });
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
